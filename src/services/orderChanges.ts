import { callBack, clsCall, dataOf, failureText, sent, wholeBody } from '@/core/answer'
import { clsQuery, type Extra } from '@/core/query'
import { type OldApiResponse, postCommonClsDataAPI } from '@/core/requestApi'
import type { SMOrderInfo } from '@/core/store'
import type { OrderQueryRow } from './order'

// ---- A new order ----

export interface SavedOrder {
  data?: { orderId?: string | number; payNo?: string | number } | null
}
/** The server keeps the order (0), or wants the user to bind something first: his WeChat (-2) or a phone number (-3). */
type SaveOutcome = [body: SavedOrder, status: 1, code: number, message: ''] | [body: null, status: -1 | 0, code: number, message: string]
interface OrderingPage {
  dowithAddSMOrderInfo(...answer: [...SaveOutcome, tag: number]): unknown
}
const understood = [0, -2, -3]

export async function addSMOrderInfo(page: OrderingPage | null, orders: SMOrderInfo[], extra: Extra, tag: number) {
  callBack(page, 'dowithAddSMOrderInfo', ...(await saveOrders(orders, extra)), tag)
}
async function saveOrders(orders: SMOrderInfo[], extra: Extra): Promise<SaveOutcome> {
  try {
    const query = clsQuery('product_order', 'SaveOrders')
    const { data: body } = await postCommonClsDataAPI<OldApiResponse & SavedOrder>('提交订单', 'm', query, 'data', orders, extra)
    const code = Number(body.rspCode)
    if (Number.isNaN(code)) throw new Error('unreadable answer')
    return understood.includes(code) ? [body, 1, code, ''] : [null, -1, code, body.rspMsg ?? '']
  } catch (failure) {
    return [null, 0, 0, failureText(failure)]
  }
}

// ---- Changes ----

const removeOrders = clsCall('cancelOrderInfo', {
  cls: 'product_order',
  action: 'RemoveOrders',
  label: '取消订单',
  signed: ['orderId'],
  answer: wholeBody<object>(),
})
/** Cancels what the parameters name, by `payNo`. The signature covers an order id that stays empty. */
export const cancelOrderInfo = (page: Parameters<typeof removeOrders>[0], extra: Extra, tag: number) => removeOrders(page, '', extra, tag)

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
  synimage?: string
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
export const updateOrderList = clsCall('updateOrderList', {
  cls: 'product_order',
  action: 'UpdateOrdersNew',
  label: '批量更新订单',
  record: sent<OrderChange[] | OrderChange>(),
  answer: dataOf<unknown>(),
})

/** With `checked=1` the results of a user's draws count as seen: all of them, or those named by `id`. */
export const updateGWOrder = clsCall('updateGWOrder', {
  cls: 'product_goodtype',
  action: 'UpdateSpellOrder',
  label: '更新拼团订单',
  answer: wholeBody<object>(),
})
