/*
 * Gathers the order rows of a shop into payments, one for each payNo, and answers the merchant's
 * order list and his unread marks. Rows are picked by ordersAt, grouped by paymentsOf and added up
 * by paymentOf; paymentsAt joins these steps and serves the shop's statistics too. The list then
 * filters the payments, with standingOf giving both the state that is filtered by and the words
 * that are shown. What has been read is shared through state.seenOrders, a set of payNos.
 */
import { sumOf } from '@/core/money'
import { getGMOrderType } from '@/services/order/orderType'
import { OrderStatus, OrderType, tableBill, Way } from '@/services/terms'
import { pagedShort } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import { giftsOf } from '../order/orderGifts'
import { isPaid, type OrderRow, paidFor, payerOf } from '../rows/orders'
import type { State } from '../state'
import { day, timeText } from '../time'
import { amountOf, failedRefund, goodsRows, neverBrought, prizeRows } from './sellerOrders'
import { piecesBought } from '../order/pieces'

/** What customers have paid with one payment, as the lists and the statistics of their shop count it. */
export type ShopPayment = ReturnType<typeof paymentOf>

/**
 * The values of redeemStatus that countIn compares with.
 */
const states = { waiting: 1, done: 2, late: 3 }

/**
 * The fields taken from the first order stand for the whole payment, so the rows must share one
 * payNo and there must be at least one: an empty list fails at the destructuring. Counts and
 * amounts run over all the rows.
 */
function paymentOf(orders: OrderRow[], state: State, now: Date) {
  const [{ payNo, companyId, way, odtype, table_num: tableNum, create_date: createTime, status, deliverytime, deliveryStatus, pay }] =
    orders
  const goods = orders.flatMap(order => goodsRows(order, state, now))
  const prizes = orders.flatMap(order => prizeRows(order, state, now))
  const gifts = giftsOf(orders, state)
  // Goods and prizes are counted together, by pieces and not by rows. Two goods rows with num 2
  // and 1 and a prize row with prizeCount 1, all in state 2, give a redeemedCount of 4.
  const countIn = (wanted: number) =>
    sumOf(goods, ({ redeemStatus, num }) => (redeemStatus === wanted ? num : 0)) +
    sumOf(prizes, ({ redeemStatus, prizeCount }) => (redeemStatus === wanted ? prizeCount : 0))
  const totalGoodsCount = sumOf(orders, piecesBought)
  const counts = {
    totalGoodsCount,
    totalPrizeCount: sumOf(prizes, ({ prizeCount }) => prizeCount),
    totalGiftNum: sumOf(gifts, ({ giftQuantity }) => giftQuantity),
    usedGiftNum: sumOf(gifts, ({ verNum }) => verNum),
    giftRefundNum: sumOf(gifts, ({ refundNum }) => refundNum),
    redeemedCount: countIn(states.done),
    invalidCount: countIn(states.late),
    refundNum: sumOf(orders, ({ refundNum }) => refundNum),
  }
  return {
    payNo,
    companyId,
    userId: payerOf(orders[0]),
    way,
    tableNum,
    createTime,
    status,
    deliverytime,
    deliveryStatus,
    pay,
    orders,
    counts,
    odType: odtype,
    orderType: getGMOrderType(odtype, way, Number(pay), tableNum),
    waiting: countIn(states.waiting),
    isSent: way === Way.sent,
    orderAmount: amountOf(orders),
    payAmount: sumOf(orders, paidFor),
  }
}

/** The bill of a table is there before it is paid. */
const ordersAt = (companyId: number | undefined, { orders }: State) =>
  orders.filter(order => order.companyId === companyId && (isPaid(order) || order.odtype === tableBill))

/**
 * A Map keeps the order in which its keys were first set, so a payment stands where its first row
 * stood: rows A, B, A give payment A with two rows, then B. The order of the payments therefore
 * rests on the order of state.orders.
 */
function paymentsOf(orders: OrderRow[], state: State, now: Date): ShopPayment[] {
  const payments = new Map<string, OrderRow[]>()
  for (const order of orders) payments.set(order.payNo, [...(payments.get(order.payNo) ?? []), order])
  return [...payments.values()].map(orders => paymentOf(orders, state, now))
}
/** All payments of a shop, newest first. */
export const paymentsAt = (companyId: number | undefined, state: State, now = new Date()) =>
  paymentsOf(ordersAt(companyId, state), state, now)

// ---- The list of the shop ----

const till = [41, 42]
const brought = [31, 32]
const { handOver, reserved, atTable, tableBill: bill } = OrderType
/** What the merchant can choose, by the number that it is asked by. */
const categories: Record<string, number[]> = {
  1: [handOver, reserved],
  2: brought,
  3: till,
  4: [atTable, bill],
  5: [handOver],
  6: [reserved],
  7: [bill],
  8: [atTable],
}

/** The state of deliveries that were cancelled. They stand in no other list. */
const trouble = 11

/** How a payment stands: the number of the state, and its words. */
function standingOf(payment: ShopPayment, now: Date): [state: number, words: string] {
  // The first test that fits decides, so their order is a rule of its own. When 3 pieces were
  // bought and 3 refunded the answer is 13, whatever the delivery or the redeeming says.
  const { orderType, counts, waiting, orders, status, deliverytime, deliveryStatus, isSent } = payment
  if (counts.refundNum >= counts.totalGoodsCount) return [13, '已退款']
  const isDone = orders.every(({ ostatus }) => ostatus === OrderStatus.done)
  // One shipped order is enough for 10, while 12 needs all orders of the payment done.
  if (isSent)
    return isDone ? [12, '已完成'] : orders.some(({ ostatus }) => ostatus === OrderStatus.shipped) ? [10, '已发货'] : [9, '待发货']
  if (till.includes(orderType)) return [17, '已结账']
  if ([atTable, bill].includes(orderType)) return status === OrderStatus.unpaid ? [14, '待结账'] : [12, '已结账']
  if (brought.includes(orderType)) {
    // This stands before the look for cancelled orders, so a delivery that has reached 80 counts
    // as finished even if one of its orders was cancelled. Below that the steps are read from the
    // top: 45 gives 10, 12 gives 9 and 0 gives 8.
    if (isDone || deliveryStatus >= 80) return [12, '已完成']
    if (orders.some(({ ostatus }) => ostatus === OrderStatus.cancelled)) return [trouble, '异常订单']
    return deliveryStatus >= 30 ? [10, '配送中'] : deliveryStatus >= 10 ? [9, '待出餐'] : [8, '待接单']
  }
  if (orderType === reserved) {
    if (!waiting) return [7, '已完成']
    // The day is compared as the first ten characters of the text. States 5 and 6 carry the same
    // words, so they differ just for the filter by number.
    const tomorrow = timeText(new Date(now.getTime() + day)).slice(0, 10)
    return [deliverytime.startsWith(tomorrow) ? 6 : 5, '已预约']
  }
  // A buyer who has fetched his goods can still come for his gift.
  const hasGift = counts.redeemedCount > 0 && counts.usedGiftNum + counts.giftRefundNum < counts.totalGiftNum
  if (waiting || hasGift) return [2, '待核销']
  // Of bought coins there is nothing to fetch.
  return counts.redeemedCount ? [3, '已核销'] : counts.invalidCount ? [4, '已失效'] : [3, '已完成']
}

/**
 * A sortType without an entry here leaves the payments in the order in which they came.
 */
const sorts: Record<string, (a: ShopPayment, b: ShopPayment) => number> = {
  2: (a, b) => a.createTime.localeCompare(b.createTime),
  3: (a, b) => b.payAmount - a.payAmount,
  4: (a, b) => a.payAmount - b.payAmount,
}

function listed(asked: Asked, state: State) {
  // The defaults leave a bound open: no text is smaller than an empty one, and '~' sorts after all
  // digits.
  const { queryParam = '', orderCategory, orderStatus, sortType = '', orderCreateTimeFrom = '', orderCreateTimeTo = '~' } = asked.params
  // One moment serves the filter and the words, so both see the same state even when the day
  // changes in between.
  const now = new Date()
  // An unknown payer is searched as empty texts, and an empty query finds every payment, since
  // each text includes the empty one.
  const isFound = ({ payNo, userId, orders }: ShopPayment) => {
    const { contact = '', mobile = '' } = state.users.find(({ id }) => id === userId) ?? {}
    return [payNo, contact, mobile, ...orders.flatMap(({ lines }) => lines.map(({ productName }) => productName))].some(text =>
      text.toLowerCase().includes(queryParam.trim().toLowerCase()),
    )
  }
  const isForTrouble = Number(orderStatus) === trouble
  // State 11 draws its payments from neverBrought instead of paymentsAt. They still pass the
  // filters below, so standingOf must come to 11 for them as well.
  const undelivered = neverBrought(state).filter(({ companyId }) => companyId === asked.shopId)
  // Both bounds are days and count in full, as createTime is cut to its day first. A sent payment
  // fits no category, so it is listed just when none is asked for; an unknown category lists
  // nothing.
  const fitting = (isForTrouble ? paymentsOf(undelivered, state, now) : paymentsAt(asked.shopId, state, now))
    .filter(({ createTime }) => createTime.slice(0, 10) >= orderCreateTimeFrom && createTime.slice(0, 10) <= orderCreateTimeTo)
    .filter(({ orderType, isSent }) => !orderCategory || (!isSent && categories[orderCategory]?.includes(orderType)))
    .filter(payment => !orderStatus || standingOf(payment, now)[0] === Number(orderStatus))
    .filter(isFound)
  const companyName = state.shops.find(({ id }) => id === asked.shopId)?.companyName
  const rows = pagedShort(sorts[sortType] ? fitting.toSorted(sorts[sortType]) : fitting, asked)
  return rows.map(payment => {
    // A failed refund changes the words alone. The filter went by standingOf, so such a payment is
    // still found under its usual state.
    const { payNo, createTime, tableNum, way, odType, pay, status, payAmount, orderAmount, orders, counts } = payment
    return {
      payNo,
      createTime,
      tableNum,
      way,
      odType,
      pay,
      status,
      payAmount,
      orderAmount,
      ...counts,
      companyName,
      spellType: orders[0].spellType,
      orderStatusDesc: failedRefund(orders) ? '退款失败' : standingOf(payment, now)[1],
      hasRedDot: !isForTrouble && !state.seenOrders.has(payNo),
      orderDetailList: orders.flatMap(({ lines }) =>
        lines.map(({ productName, photos, productPhotos }) => ({ productName, photos: photos || productPhotos })),
      ),
    }
  })
}

/**
 * A set, because ordersAt gives rows: a payment of three orders counts as one unread.
 */
const unread = ({ shopId }: Asked, state: State) =>
  new Set(
    ordersAt(shopId, state)
      .map(({ payNo }) => payNo)
      .filter(payNo => !state.seenOrders.has(payNo)),
  )

export const shopOrderOperations: Operations = {
  'GET app/seller/order/list-by-page': { shop: 'companyId', answer: (asked, state) => ({ list: listed(asked, state) }) },
  'GET app/seller/order/updateUserRid': { answer: () => null },
  'GET app/seller/order/unreadCount': { shop: 'companyId', answer: (asked, state) => unread(asked, state).size },
  'GET app/seller/order/markAsRead': {
    shop: 'companyId',
    // The payNo must belong to an order of the shop that asks, or its mark would change what
    // another shop sees as unread. Marking twice does no harm in a set.
    answer(asked, state) {
      const { payNo = '' } = asked.params
      if (!state.orders.some(order => order.payNo === payNo && order.companyId === asked.shopId)) refuse('订单不存在')
      state.seenOrders.add(payNo)
    },
  },
  'GET app/seller/order/clearAllUnread': {
    shop: 'companyId',
    // The set is complete before the first mark is added, so the loop doesn't disturb what it runs
    // over.
    answer: (asked, state) => unread(asked, state).forEach(payNo => state.seenOrders.add(payNo)),
  },
}
