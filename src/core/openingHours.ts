import { getDBColInt } from './values'

// Whether a shop takes orders now. The local server goes by this, too: so nobody is refused an order that a page has just let him choose.

const minutesOf = (time: string) => {
  const [hour, minute] = time.split(':').map(getDBColInt)
  return hour * 60 + (minute || 0)
}
/** Whether a shop is open. Hours like "20:00 - 02:00" end on the next day. */
export function isShopOperationTime(time: Date, hours: string | null | undefined): boolean {
  const [from, to] = (hours?.trim() || '08:00 - 23:00').split('-')
  if (to === undefined) return true
  const start = minutesOf(from)
  const end = minutesOf(to) > start ? minutesOf(to) : minutesOf(to) + 1440
  const now = time.getHours() * 60 + time.getMinutes() + time.getSeconds() / 60
  return [now, now + 1440].some(at => at >= start && at <= end)
}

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
