import { isValidLocationInfo } from './location'
import { kept } from './storage'
import { store } from './store'

/** Whether an order waits for the login or the binding that its user was sent to. */
export const isInOrderProcess = () => kept.srcSMOrder.read() !== null

/** Whether payments can reach the shop: its account application (41) has to be complete. */
export const checkYSValidShop = (ysMerchantApplyStatus: number) => store.sidebar.YSAccountShareTag !== 1 || ysMerchantApplyStatus === 41

/** For which place shops are listed. */
export function getLTDescribeShopList(): string {
  const { curSelDeliveryInfo: chosen, curLocationInfo: located } = store.sidebar
  return (chosen.id > 0 ? chosen.name : isValidLocationInfo(located) && located.addr) || '请选择定位'
}
