import { getDateTimeAddDays } from '@/core/dates'
import type { FreeGift } from '@/services/order/order'
import { isForAll, OrderStatus, tableBill, Way, WriteOffType } from '@/services/terms'
import type { OrderGift } from './load'
import type { GWPayOrderData } from './order'

/** Where a gift stands, in the words that its row shows. Those that are brought or sent with the goods have nothing to say. */
export type FreeGiftState = '' | '待领取' | '已领取' | '开奖后可领' | '已退款' | '已过期' | '已取消'

const lost = (orderStatus: number): FreeGiftState | undefined =>
  (({ [OrderStatus.refunded]: '已退款', [OrderStatus.expired]: '已过期' }) as const)[orderStatus]

/** What came with the goods is fetched with them. */
export function freeGiftState(
  { giftNum, verNum, refundNum }: FreeGift,
  { orderStatus, isCancelled, wxtype, way, odtype }: GWPayOrderData,
): FreeGiftState {
  if (isCancelled) return '已取消'
  if (giftNum > 0 && refundNum >= giftNum) return '已退款'
  if (giftNum > 0 && verNum + refundNum >= giftNum) return '已领取'
  return lost(orderStatus) ?? (wxtype === WriteOffType.atShop && way !== Way.brought && odtype !== tableBill ? '待领取' : '')
}

/**
 * The gift of a draw is there once that is over, or at once where all buyers get the goods. It comes with goods that its shop sends, and is
 * fetched otherwise.
 */
export function giftState(
  { orderId, ostatus, hxStatus, hxDays, createDate, shopId }: OrderGift,
  { orderList }: GWPayOrderData,
  now = new Date(),
): FreeGiftState {
  if (ostatus === OrderStatus.cancelled) return '已取消'
  if (ostatus === OrderStatus.refunded) return '已退款'
  if (hxStatus === 1) return '已领取'
  const order = orderList.find(other => other.orderId === orderId)
  const isThere = order && (order.isOpenPrize || isForAll(order.spellType) || order.receiveUser === 1)
  const isBrought = order && (order.wxtype === WriteOffType.sent || order.way === Way.brought) && [0, order.companyId].includes(shopId)
  if (isBrought) return isThere ? '' : '开奖后可领'
  if (hxDays > 0 && getDateTimeAddDays(createDate, hxDays) < now) return '已过期'
  return isThere ? '待领取' : '开奖后可领'
}
