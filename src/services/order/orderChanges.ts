import { clsCall, dataOf, sent, wholeBody } from '@/core/answer'
import { byItself } from '@/core/requestClient'
import type { OrderQueryRow } from './order'

/** Cancels what the parameters name, by `payNo`. The signature covers an order id, which stays empty then. */
export const cancelOrderInfo = clsCall('cancelOrderInfo', {
  cls: 'product_order',
  action: 'RemoveOrders',
  label: '取消订单',
  signed: ['orderId'],
  answer: wholeBody<object>(),
})

/** What is changed of an order. Some fields are only for the server's checks. */
interface Changes extends Omit<Partial<OrderQueryRow>, 'orderId' | 'payNo'> {
  /** By whom: the user's id, and his name in square brackets. */
  update_by?: string
  remarks?: string
  sellerRemarks?: string
  damount?: number
  couponAmount?: number
  memberDiscountAmount?: number
  memberDiscountRate?: number
  priceToken?: string
  /** What the platform or the shop adds to the way, and which of them. */
  subfee?: number
  subfg?: number
  /** 1: it is handed over without a code. */
  wrQRCodeTag?: number
  /** Why an order leaves its draw: 2 for a free order, 3 for a coupon. */
  isflag?: number
  synimage?: string
  /** See `checkNumber`. */
  m1?: number
  m2?: number
}
export const updateOrderInfo = clsCall('updateOrderInfo', {
  cls: 'product_order',
  action: 'UpdateOrders',
  label: '更新订单',
  signed: ['orderId'],
  record: sent<Changes>(),
  answer: dataOf<unknown>(),
})

/** Each names the order, or the payment with all of its orders. */
export type OrderChange = Changes & ({ orderId: string } | { payNo: string })
const batch = {
  cls: 'product_order',
  action: 'UpdateOrdersNew',
  label: '批量更新订单',
  record: sent<OrderChange[] | OrderChange>(),
  answer: dataOf<unknown>(),
}
export const updateOrderList = clsCall('updateOrderList', batch)
/** For what is saved without the user's asking for it: he hears nothing, whatever comes of it. */
export const noteOrderList = clsCall('updateOrderList', { ...batch, role: byItself })
