import { isValidLocationInfo } from './location'
import { isShopOperationTime } from './startUp'
import { kept } from './storage'
import { store } from './store'

const shopStates: Record<number, string> = { 1: '暂停营业', 2: '已关闭', 3: '待开业' }
export const getShopOperateStatDescribe = (business: number) => shopStates[business] ?? '正常营业'

/** Why a shop takes no order now. Kind 1 asks for take-away, 0 for an order in the shop. */
function obstacle(kind: number, business: number, businessTime: string, takeOutSwitch: number, takeAwaySwitch: number): string {
  if (Number(business) !== 0) return `店铺${getShopOperateStatDescribe(business)}，暂时不能下单，请稍后再试！`
  if (kind !== 1) return ''
  if (Number(takeOutSwitch) === 0 || Number(takeAwaySwitch) === 0) return '外卖暂停营业,暂时不能下单,请稍后再试！'
  return isShopOperationTime(new Date(), businessTime) ? '' : '店铺已打烊，请在营业时间范围内下单，谢谢！'
}
/** `result` is true when the shop takes no order; `msg` says why. */
export function checkTAWBussinessStat(...shop: Parameters<typeof obstacle>) {
  const msg = obstacle(...shop)
  return { result: msg !== '', msg }
}

/** Whether an order waits for the login or the binding that its user was sent to. */
export const isInOrderProcess = () => kept.srcSMOrder.read() !== null

/** Whether payments can reach the shop: its account application (41) has to be complete. */
export const checkYSValidShop = (ysMerchantApplyStatus: number) => store.sidebar.YSAccountShareTag !== 1 || ysMerchantApplyStatus === 41

/** For which place shops are listed. */
export function getLTDescribeShopList(): string {
  const { curSelDeliveryInfo: chosen, curLocationInfo: located } = store.sidebar
  return (chosen.id > 0 ? chosen.name : isValidLocationInfo(located) && located.addr) || '请选择定位'
}
