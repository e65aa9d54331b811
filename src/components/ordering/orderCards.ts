import { getDateTimeStr, getDBColDate } from '@/core/dates'
import { getIsRealOpenPrize } from '@/services/groupbuy/drawState'
import { sumOf } from '@/core/money'
import { getOrderAmount, getOrderRealCounponAmount, isCashPayed } from '@/services/order/orderPay'
import { isTable } from '@/core/tables'
import { getDBColInt, getSourceType } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { getGMOrderType } from '@/services/order/orderType'
import { statusAt } from '@/services/order/fetching'
import type { OrderLineRow, OrderQueryRow } from '@/services/order/order'
import { firstPicture } from '@/services/rows'
import { drawsGoods, inDraw, OrderStatus, OrderType, tableBill, Way, WriteOffType } from '@/services/terms'
import { payableUntil } from './unpaidOrder'

const { expired, unpaid, paid, done, cancelled, refunded, underWay, shipped, refundFailed, partlyRefunded } = OrderStatus
const { sent, brought } = Way

// ---- One order ----

/** An order that was paid at the shop's till was handed over there, too. */
const stateOf = (row: OrderQueryRow, now: Date) => (row.ostatus === paid && isCashPayed([row.pay]) ? done : statusAt(now, row))

function orderOf(row: OrderQueryRow, now: Date) {
  const type = getSourceType(row.spellType)
  const ostatus = stateOf(row, now)
  const isCountedByWins = row.linkNo === inDraw && drawsGoods(type) && ostatus !== unpaid
  return {
    ...row,
    ostatus,
    isDrawn: getIsRealOpenPrize(type, row.linkNo, row.pstatus),
    /** Counted in pieces, where a package holds several. */
    count: (isCountedByWins ? row.owcnt : row.anum) * Math.max(1, getDBColInt(row.synid)),
    paid: sumOf([row.payamount, row.coinsAmount, row.otamount]),
    hasRefundFailed: row.ostatus === refundFailed,
  }
}
type Order = ReturnType<typeof orderOf>

// ---- The payment as a whole ----

/** The tab of a list that shows orders in any state. The other tabs are known by the state that they show. */
export const allOrders = -1

type Has = (...states: number[]) => boolean
/**
 * The state of a payment with several orders: the first one that fits. A payment with paid and unpaid orders counts as unpaid, except in
 * the lists of all and of paid orders.
 */
const states: [state: number, fits: (has: Has, tab: number) => boolean][] = [
  [paid, (has, tab) => has(unpaid) && has(paid) && [allOrders, paid].includes(tab)],
  [shipped, (has, tab) => has(unpaid) && has(shipped) && [allOrders, shipped].includes(tab)],
  [unpaid, has => has(unpaid)],
  [refunded, has => has(refunded, partlyRefunded) && !has(paid, underWay, shipped, done, expired)],
  [done, has => has(done, expired) && !has(paid, underWay, shipped)],
  [shipped, has => has(shipped) && !has(paid)],
  [underWay, has => has(underWay) && !has(paid)],
  [cancelled, has => has(cancelled)],
  [paid, has => has(paid)],
  [refundFailed, has => has(refundFailed)],
]
function stateOfAll(orders: readonly { ostatus: number }[], tab: number): number {
  const has: Has = (...wanted) => orders.some(({ ostatus }) => wanted.includes(ostatus))
  return states.find(([, fits]) => fits(has, tab))?.[0] ?? orders[0].ostatus
}

// ---- Its state in words ----

/** "due" asks the user to do something, "going" is under way, "past" is over. */
type Tone = 'due' | 'going' | 'plain' | 'past'
type Label = [text: string, tone: Tone]

const labels: Record<number, Label> = {
  [unpaid]: ['去支付', 'due'],
  [done]: ['已完成', 'past'],
  [cancelled]: ['已取消', 'past'],
  [refunded]: ['已退款', 'due'],
  [underWay]: ['团购中', 'plain'],
  [shipped]: ['待收货', 'plain'],
  [refundFailed]: ['退款失败', 'due'],
}
/** The steps of a delivery, by the server's number. */
const deliveries: Record<number, Label> = {
  0: ['待接单', 'plain'],
  10: ['商家已接单', 'plain'],
  20: ['备货中', 'plain'],
  30: ['骑手已接单', 'plain'],
  40: ['骑手已到店', 'plain'],
  50: ['骑手已取件', 'plain'],
  60: ['骑手到达目的地', 'plain'],
  70: ['骑手已送达', 'plain'],
  80: ['订单已完成', 'past'],
  90: ['订单已取消', 'plain'],
}
interface Facts {
  state: number
  count: number
  first: OrderQueryRow
  orders: Order[]
}
function labelOf({ state, count, first, orders }: Facts): Label {
  const { way, odtype, pay, deliveryStatus } = first
  const table = isTable(first.table_num) ? first.table_num : ''
  if (way === brought && [paid, done, underWay, shipped].includes(state)) {
    const label = deliveries[AppCommon.getTAWStatDefault(way, state, deliveryStatus)]
    if (label) return label
  }
  if (state === underWay && way === brought) return ['待出餐', 'plain']
  // No order was fetched in time.
  if (state === done && !orders.some(({ ostatus }) => ostatus === done)) return ['已过期', 'past']
  if (state !== paid) return labels[state] ?? ['', 'plain']
  // A table pays after the meal, so a paid bill is over.
  if (odtype === tableBill) return ['已结账', 'past']
  // Parcels have this order type, too, but are no reservations.
  if (way !== sent && getGMOrderType(odtype, way, getDBColInt(pay), table) === OrderType.reserved) return ['已预约', 'going']
  if (count <= 0) return [orders.every(({ isDrawn }) => isDrawn) ? '开奖未中' : '未开奖', 'past']
  if (orders.every(({ wxtype }) => wxtype !== WriteOffType.atShop)) return ['待发货', 'going']
  return [table ? '待结账' : '待核销', 'going']
}

// ---- The cards ----

const lineOf = ({ orderId, product_id, detail_id, productName, photos, productPhotos, attributeOne, lblname, number }: OrderLineRow) => ({
  key: [orderId, product_id, detail_id, attributeOne, lblname].join(),
  orderId,
  product_id,
  productName,
  photo: firstPicture(photos || productPhotos),
  specs: [attributeOne, lblname].filter(Boolean).join('/'),
  number,
})
export type CardLine = ReturnType<typeof lineOf>

/** A payment in a list, with all its orders. */
export type OrderCardRow = ReturnType<typeof cardOf>
function cardOf(rows: readonly OrderQueryRow[], lines: readonly OrderLineRow[], tab: number, now: Date) {
  const [first] = rows
  const { payNo, companyName, create_date, way, odtype, bgfee, exfee, fgfee, allanum, allpay } = first
  const all = rows.map(row => orderOf(row, now))
  const state = stateOfAll(all, tab)
  // Orders of the payment that are paid already must not be asked for again.
  const orders = state === unpaid ? all.filter(({ ostatus }) => ostatus === unpaid) : all
  const count = sumOf(orders, order => order.count)
  const amount = getOrderAmount(
    sumOf(orders, order => order.amount),
    way,
    bgfee,
    exfee,
    fgfee,
    2,
  )
  const paidAmount = sumOf(orders, order => order.paid)
  const until = state === unpaid ? payableUntil(orders[0]) : undefined
  const [label, tone] = labelOf({ state, count, first, orders })
  const own = lines.filter(line => line.number > 0 && orders.some(({ orderId }) => orderId === line.orderId)).map(lineOf)
  return {
    payNo,
    companyName,
    payableUntil: until,
    /** What is paid in part can't be taken back, nor what waits for its payment without an end. */
    canCancel: until !== undefined && all.every(({ ostatus }) => ostatus === unpaid),
    created: getDateTimeStr(getDBColDate(create_date), '-', true),
    way,
    odtype,
    state,
    label,
    tone,
    lines: [...new Map(own.map(line => [line.key, line])).values()],
    /** The orders that the buyer has received, and can review. */
    doneOrders: orders.filter(({ ostatus }) => ostatus === done).map(({ orderId }) => orderId),
    amount,
    count: state === unpaid ? count : Math.max(allanum, count),
    paid: Math.max(allpay, paidAmount),
    saved: state === cancelled && !paidAmount ? 0 : getOrderRealCounponAmount(amount, paidAmount, 2),
    returned: sumOf(orders, order => (order.hasRefundFailed ? 0 : order.refundAmount)),
    failedRefund: sumOf(orders, order => (order.hasRefundFailed ? order.refundAmount : 0)),
  }
}

/** Orders that were paid together share a card. The cards stand in the order of their first rows. */
export function cardsOf(rows: readonly OrderQueryRow[], lines: readonly OrderLineRow[], tab = allOrders, now = new Date()): OrderCardRow[] {
  const payments = new Map<string, OrderQueryRow[]>()
  for (const row of rows) payments.set(row.payNo, [...(payments.get(row.payNo) ?? []), row])
  return [...payments.values()].map(orders => cardOf(orders, lines, tab, now))
}
