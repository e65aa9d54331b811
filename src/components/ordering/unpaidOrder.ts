import type { Deed } from '@/components/frame/deed'
import { ask, takeFrom } from '@/core/ask'
import { getDBColDate } from '@/core/dates'
import { store } from '@/core/store'
import { getLockLPOrderResult } from '@/core/orderLock'
import * as AppCommon from '@/services/AppCommon'
import type { OrderQueryRow } from '@/services/order/order'
import { OrderStatus, restOfDeposit, tableBill } from '@/services/terms'

/**
 * Until when an order waits for its payment, in ms since 1970. The bill of a table waits for the end of the meal, and the rest after a
 * deposit for days: both have no such limit.
 */
export function payableUntil({ odtype, printed, create_date }: Pick<OrderQueryRow, 'odtype' | 'printed' | 'create_date'>) {
  if (odtype === tableBill || printed === restOfDeposit) return undefined
  return getDBColDate(create_date).getTime() + store.sidebar.orderExpireMins * 60_000
}

const all = { size: 500, index: 1 }
/** All orders of a payment, as they are now: whether they are paid (`status`), and no more of how far they have come. */
export const readPayment = (payNo: string) => ask(AppCommon.getOrderList, { payNo }, all)
/** The same with what has become of them since (`ostatus`). */
export const readPaidOrders = (payNo: string) => ask(AppCommon.getNewGWOrderSingleByNoList, { groupby: 'orderId', payNo }, all)

/** The server keeps what was cancelled, or not paid in time. Some delete it. */
export const isCancelled = ({ status }: Pick<OrderQueryRow, 'status'>) => status === OrderStatus.cancelled

const settled = [OrderStatus.cancelled, OrderStatus.refunded]
/** Those orders of a payment that can still change: what was paid back never comes. */
export const leftOf = (orders: readonly OrderQueryRow[]) => orders.filter(({ ostatus }) => !settled.includes(ostatus))

/** Whether another guest is paying the bill of the table right now. */
export const isPaidByOthers = (payNo: string) =>
  takeFrom(getLockLPOrderResult(payNo, store.sidebar.curUserId), ({ isLock }) => isLock === 1)

/** Cancels a payment for its buyer. If it is paid meanwhile, it stays. */
export const cancelling = (payNo: string): Deed<object, OrderQueryRow[]> => ({
  look: () => readPayment(payNo),
  obstacle: orders => (orders.some(({ status }) => status !== OrderStatus.unpaid && !isCancelled({ status })) ? '订单已支付！' : undefined),
  question: '您确定取消订单吗？',
  answers: { confirm: '取消订单', cancel: '再想想' },
  send: () => ask(AppCommon.cancelOrderInfo, { orderId: '', payNo }),
  isDone: orders => orders.every(isCancelled),
  failed: '取消订单失败！',
})
