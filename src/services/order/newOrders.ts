import { clsCall, ownCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { getDBColDate } from '@/core/dates'
import type { Failure, Outcome } from '@/core/outcome'
import { kept } from '@/core/storage'
import { type SMOrderInfo, store } from '@/core/store'
import { getDBColInt, getDBColStr, type Id, idOf } from '@/core/values'
import { OrderStatus, tableBill } from '../terms'
import { getNewGWOrderSingleByNoList, getOrderDetailList } from './order'

/** The server keeps the order (code 0), or wants the user to bind something first: his WeChat (-2) or a phone number (-3). */
export interface SavedOrder {
  rspCode: number | string
  data?: { orderId?: string | number; payNo?: string | number } | null
}
const saveOrders = clsCall('saveOrders', {
  cls: 'product_order',
  action: 'SaveOrders',
  label: '提交订单',
  record: sent<SMOrderInfo[]>(),
  success: code => [0, -2, -3].includes(code),
  answer: (body: SavedOrder) => body,
})

/** The last order that the server has confirmed. A lost one came later. */
let confirmed = ''
const unansweredSince = () => getDBColInt(kept.unansweredOrder.read())
/** A refusal without a code can come from anybody on the way. */
const isLost = (failure?: Failure) => Boolean(failure && !(failure.refused && failure.code))

/** Neither made nor failed, as far as anybody can tell the user. */
const unknown = (failure: Failure) => ({ failure: { ...failure, message: failure.message || '暂时无法确认订单是否已提交，请稍后重试' } })

/**
 * Makes orders. The server can have taken them although its answer was lost: then it is asked for them, at once and before the next
 * ones are sent, also by the next run of the client. So whoever tries again never orders twice.
 */
export const addSMOrderInfo = ownCall('addSMOrderInfo', async (orders: SMOrderInfo[]): Promise<Outcome<SavedOrder>> => {
  const { data: taken, failure } = await findSentOrder(orders)
  if (failure) return unknown(failure)
  if (taken) return { data: taken }

  const since = unansweredSince() || Date.now()
  kept.unansweredOrder.write(String(since))
  const answer = await ask(saveOrders, orders)
  if (isLost(answer.failure)) {
    const { data: found, failure } = await findSentOrder(orders, since)
    return found ? { data: found } : failure ? unknown(failure) : answer
  }
  kept.unansweredOrder.remove()
  if (answer.data) confirmed = getDBColStr(answer.data.data?.orderId)
  return answer
})

/** Phones don't all have the same time as the server. */
const skew = 120_000

type Goods = { product_id: Id; detail_id: Id; lblname: string; number: number }
const wordsOf = (lines: Goods[]) =>
  lines.map(({ product_id, detail_id, lblname, number }) => [idOf(product_id), idOf(detail_id), lblname.trim(), number].join()).sort()

/**
 * The unpaid order of the same goods that the user has made since an answer was lost. Orders have no number of the client's own
 * that the server would give back.
 */
export async function findSentOrder(orders: SMOrderInfo[], since = unansweredSince()): Promise<Outcome<SavedOrder | undefined>> {
  const { curUserId: userId } = store.sidebar
  if (!since || userId <= 0) return { data: undefined }

  const unpaid = { groupby: 'orderId', userId, ostatus: OrderStatus.unpaid, sField: 'create_date', sOrder: 'desc' }
  const { data: rows, failure } = await ask(getNewGWOrderSingleByNoList, unpaid, { size: 50, index: 1 })
  if (failure) return { failure }
  const timeOf = (create_date: string) => getDBColDate(create_date).getTime()
  const last = rows.find(({ orderId }) => orderId === confirmed)
  const after = Math.max(since - skew, last ? timeOf(last.create_date) : 0)
  const recent = rows.filter(({ create_date }) => timeOf(create_date) > after)
  if (!recent.length) return { data: undefined }

  const payNo = [...new Set(recent.map(row => row.payNo))].join()
  const { data: lines, failure: unread } = await ask(getOrderDetailList, { payNo })
  if (unread) return { failure: unread }
  const goodsOf = (payNo: string) => {
    const ids = recent.filter(row => row.payNo === payNo).map(({ orderId }) => orderId)
    return wordsOf(lines.filter(({ orderId }) => ids.includes(orderId)))
  }
  const wanted = wordsOf(orders.flatMap(({ detail }) => detail))
  // The first dishes on the bill of a table bring its charges for tea and tissues along.
  const isOnBill = orders[0]?.odtype === tableBill
  const isWanted = (goods: string[]) => (isOnBill ? wanted.every(line => goods.includes(line)) : String(goods) === String(wanted))
  const found = recent.find(row => isWanted(goodsOf(row.payNo)))
  if (!found) return { data: undefined }
  kept.unansweredOrder.remove()
  confirmed = found.orderId
  return { data: { rspCode: 0, data: { orderId: found.orderId, payNo: found.payNo } } }
}
