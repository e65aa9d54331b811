import { sumOf } from '@/core/money'
import type { DeliveryFeeQuote, OrderQueryRow } from '@/services/order/order'
import type { OrderChange } from '@/services/order/orderChanges'
import { atTill, inDraw, OrderStatus, restOfDeposit, tableBill, Way } from '@/services/terms'
import { isTooFar } from '../account/addresses'
import { isReleasedByHand, wonBy } from '../groupbuy/draws'
import type { PeriodRow } from '../groupbuy/offers'
import { giftsOf } from './orderGifts'
import { cents } from '../wallet/ledger'
import { matching, paged, sorted } from '../lists'
import { type Asked, maskedMobile, type Operations, refuse, Whole } from '../operation'
import { toldOfOrder, toldOfPaidOrder } from './answeredFields'
import { chargesOf, checkAmounts } from './orderCost'
import { owesRest, piecesOf, placesIn } from './pieces'
import { moveStock } from './stock'
import { asItIs, orderNumbers, periodOf, release, stateOf } from '../groupbuy/periods'
import { tableCharges } from '../data/samples'
import type { State } from '../state'
import { arrivalOf, hasRider, isCancelled, isPaid, type LineRow, numberOf, type OrderRow, paidFor, plainOrder } from '../rows/orders'
import { timeText } from '../time'

const amountOf = ({ lines }: OrderRow) => sumOf(lines, ({ amount }) => amount)

export const lineOf = ({ id, gid, productName, photos }: PeriodRow, number: number, price: number): LineRow => ({
  payNo: '',
  orderId: '',
  product_id: String(id),
  detail_id: '',
  attributeOne: '',
  lbl_ids: '',
  lblname: '',
  lblNa: String(gid),
  periods: 0,
  detail_price: price,
  number,
  price,
  amount: (cents(price) * number) / 100,
  productName,
  photos: '',
  productPhotos: photos,
})

/** Keeps an order with its lines. */
export function keep(order: Partial<OrderRow>, state: State, now: Date): OrderRow {
  const date = timeText(now)
  const { payNo, orderId } = { ...orderNumbers(now, state), ...order }
  const lines = (order.lines ?? []).map(line => ({ ...line, payNo, orderId }))
  state.orders.unshift({ ...plainOrder, create_date: date, update_date: date, ...order, payNo, orderId, lines })
  return state.orders[0]
}

// ---- What becomes of an order that is not paid ----

export function removeOrder(order: OrderRow, state: State) {
  moveStock(order, 1, state)
  for (const place of placesIn(order, state)) release(place, state)
  state.orders.splice(state.orders.indexOf(order), 1)
}
/** What it held is there for others again. Its buyer still finds it among his own orders. */
function cancelOrder(order: OrderRow, state: State, now: Date) {
  removeOrder(order, state)
  const { cancelled } = OrderStatus
  state.cancelled.unshift({ ...order, status: cancelled, ostatus: cancelled, update_date: timeText(now) })
}

/** A buyer who has won what he had paid a deposit for gets an order for the rest. */
export function orderRests(state: State, now = new Date()) {
  for (const place of state.periodOrders.filter(({ win, printed, restOrderId }) => win === 1 && !printed && !restOrderId)) {
    const period = periodOf(place.periodsid, state)
    if (period.earnestMark !== 1) continue
    const deposit = state.orders.find(({ orderId }) => orderId === place.orderId)!
    const { userId, companyId, way, wxtype, wxday, deliveryId } = deposit
    const [{ price, detail_price, detail_id, attributeOne }] = deposit.lines
    // The price of the day on which the deposit was paid.
    const rest = sumOf([detail_price > price ? detail_price : period.spellprice, -price])
    const lines = [{ ...lineOf(period, 1, rest), detail_id, attributeOne }]
    place.restOrderId = keep(
      { userId, companyId, way, wxtype, wxday, deliveryId, lines, mark: 1, printed: restOfDeposit },
      state,
      now,
    ).orderId
  }
}

/** What was paid after a deposit is done with the goods that it was for. */
export function closeRests({ orders, periodOrders }: State) {
  for (const rest of orders.filter(({ printed, ostatus }) => printed === restOfDeposit && ostatus === OrderStatus.paid)) {
    const place = periodOrders.find(({ restOrderId }) => restOrderId === rest.orderId)
    const deposit = orders.find(({ orderId }) => orderId === place?.orderId)
    if (deposit?.ostatus === OrderStatus.done) Object.assign(rest, { status: 2, ostatus: OrderStatus.done })
  }
}

const minutesToPay = 10
/** Orders that nobody pays make room for others. Only the bill of a table waits for the end of the meal, and the rest of a deposit for days. */
export function removeExpired(state: State, now = new Date()) {
  const isOver = (since: number) => now.getTime() - since > minutesToPay * 60_000
  // An order whose money is on its way stays, so that the money finds it.
  const awaited = new Set([...state.prepared.values()].filter(({ since }) => !isOver(since)).map(({ number }) => number))
  const isExpired = ({ status, odtype, printed, payNo, create_date }: OrderRow) =>
    !isPaid({ status }) &&
    odtype !== tableBill &&
    printed !== restOfDeposit &&
    !awaited.has(payNo) &&
    isOver(new Date(create_date).getTime())
  for (const order of state.orders.filter(isExpired)) cancelOrder(order, state, now)
}

// ---- Questions ----

export function rowOf(order: OrderRow, asked: Asked, state: State): Partial<OrderQueryRow> {
  const { lines: _, ...facts } = order
  const payment = (isCancelled(order) ? state.cancelled : state.orders).filter(({ payNo }) => payNo === order.payNo)
  const places = placesIn(order, state).map(place => asItIs(place, asked, state))
  const buyer = state.users.find(({ id }) => id === order.userId)
  const period = order.periodsid ? periodOf(order.periodsid, state) : undefined
  const won = wonBy(places, state)
  return {
    ...facts,
    ...(order.failedRefund > 0 && { ostatus: OrderStatus.refundFailed, refundAmount: order.failedRefund }),
    companyName: state.shops.find(({ id }) => id === order.companyId)?.companyName,
    contact: buyer?.contact,
    headerImg: buyer?.headerImg,
    mobile: order.userId === asked.userId || order.companyId === asked.shopId ? buyer?.mobile : maskedMobile(buyer?.mobile),
    productName: order.lines[0]?.productName,
    zpall: state.gifts.filter(({ order_id }) => order_id === order.orderId).length,
    anum: numberOf(order),
    amount: amountOf(order),
    allanum: sumOf(payment, numberOf),
    allamt: sumOf(payment, amountOf),
    allpay: sumOf(payment, paidFor),
    gid: period?.gid ?? Number(order.lines[0]?.lblNa),
    type: period?.type ?? order.spellType,
    periods_switch: Number(places.some(place => isReleasedByHand(place, state))),
    ...(hasRider(order) && { expectedArriveTime: arrivalOf(order) }),
    ...(period && {
      pstatus: stateOf(period, asked),
      totalNum: period.totalNum,
      win_date: places[0]?.win_date,
      owcnt: places.filter(({ win }) => win === 1).length,
      checked: Number(places.every(({ checked }) => checked === 1)),
      isbc: Number(places.some(({ isbc }) => isbc === 1)),
      cmoney: won.redmoney,
      redmoneysm: won.redmoneysm,
      shoppingCoinMoney: sumOf([won.shoppingCoinMoney, won.shoppingCoinMoneySm]),
      isrdsm: Math.max(0, ...places.map(({ isrdsm }) => isrdsm)),
    }),
  }
}

/**
 * All guests of a table see its bill while it is open: they have scanned the table, or have got the number of the bill there. Once it is
 * paid it belongs to those who have ordered or paid.
 */
function seenBy({ userId, params }: Asked, { orders, cancelled }: State) {
  const { orderId, payNo = '', tablenum, companyId } = params
  const isAtTable = (order: OrderRow) => order.table_num === tablenum && String(order.companyId) === companyId
  const isNamed = (order: OrderRow) => order.orderId === orderId || payNo.split(',').includes(order.payNo)
  const shared = new Set(orders.filter(order => [order.userId, order.payerId].includes(userId)).map(order => order.payNo))
  const isOpenTo = (order: OrderRow) => (isPaid(order) ? isNamed(order) && shared.has(order.payNo) : isNamed(order) || isAtTable(order))
  const seen = orders.filter(order => order.userId === userId || (order.odtype === tableBill && isOpenTo(order)))
  return [...seen, ...cancelled.filter(order => order.userId === userId)]
}
/** The other guests hear that the bill is paid, and no more of it. */
const settledBill = ({ params }: Asked, { orders }: State) =>
  orders
    .filter(order => order.payNo === params.payNo && order.odtype === tableBill && isPaid(order))
    .map(({ payNo, companyId, odtype, status }) => ({ payNo, companyId, odtype, status }))

/** A merchant can look up any order whose number he was shown. Of another shop's order he learns only that it isn't his. */
export function lookedUp(asked: Asked, state: State): OrderRow[] {
  const { shopId, params, userId } = asked
  if (!shopId || !params.orderId) return seenBy(asked, state)
  return state.orders
    .filter(({ orderId }) => orderId === params.orderId)
    .map(order => {
      const { orderId, companyId } = order
      return companyId === shopId || order.userId === userId ? order : { ...plainOrder, orderId, companyId }
    })
}

function listed(asked: Asked, state: State) {
  const rows = lookedUp(asked, state).map(order => rowOf(order, asked, state))
  // A second pair of state and way adds to what the first one finds.
  const { ostatus1: ostatus, way1: way } = asked.params
  const alternatives = ostatus && way ? [asked, { ...asked, params: { ...asked.params, ostatus, way } }] : [asked]
  const found = alternatives.flatMap(wanted => matching(rows, wanted, { ostatus: 'ostatus', way: 'way' }))
  const fitting = matching(found, asked, {
    payNo: 'payNo',
    orderId: 'orderId',
    userId: 'userId',
    companyId: 'companyId',
    tablenum: 'table_num',
    odtype: 'odtype',
    status: 'status',
  })
  return paged(sorted(fitting, asked, 'create_date'), asked)
}

// ---- Changes ----

/** What the checkout writes onto an order. Amounts are the server's own. */
const changeable = [
  'few',
  'deliveryId',
  'deliveryflag',
  'deliverytime',
  'sourceId',
  'table_num',
  'way',
  'odtype',
  'couponids',
  'wrQRCodeTag',
] as const

/** An address as an order keeps it. */
export const receiverAt = ({ name: linkman, mobile: tele, area, address, lon, lat }: State['addresses'][number]) => ({
  linkman,
  tele,
  addr: `${area.replaceAll(',', '')} ${address}`,
  lon: Number(lon),
  lat: Number(lat),
})
/** Writes down where a paid order goes. */
export function keepReceiver(order: OrderRow, { addresses }: State) {
  const chosen = addresses.find(({ id, userId }) => id === order.deliveryId && userId === order.userId)
  if (chosen) Object.assign(order, receiverAt(chosen))
}

/** What is brought was cooked for that, and is enough to be brought. A bill stays one until it is paid. */
function checkChange(changes: Changes, order: OrderRow, { addresses }: State) {
  const { way, odtype, deliveryId = 0 } = changes
  const isStrange = changeable.some(name => changes[name] !== undefined && typeof changes[name] !== typeof plainOrder[name])
  const isOther = (given: number | undefined, known: number, kind: number) => given !== undefined && (given === kind) !== (known === kind)
  if (isStrange || isOther(odtype, order.odtype, tableBill) || odtype === atTill || isOther(way, order.way, Way.brought))
    refuse('订单信息有误，请重新下单')
  if (changes.couponids?.includes(',')) refuse('每单限用一张优惠券')
  if (deliveryId > 0 && !addresses.some(({ id, userId }) => id === deliveryId && userId === order.userId))
    refuse('收货地址不存在，请重新选择')
}

type Changes = Omit<OrderChange, 'anum' | 'status'>
function change({ anum, status, ...changes }: OrderChange, order: OrderRow, state: State, now: Date) {
  if (status === OrderStatus.done) {
    if (!isPaid(order)) refuse('订单未支付')
    if (order.ostatus === OrderStatus.done) return
    if (order.ostatus === OrderStatus.refunded || !piecesOf(order, state)) refuse('没有可以确认收货的商品')
    if (order.printed === restOfDeposit) refuse('商品随定金订单发放，请确认定金订单')
    if (owesRest(order, state)) refuse('尾款未支付，不能确认收货')
    return Object.assign(order, { status, ostatus: OrderStatus.done, update_date: timeText(now) })
  }
  // The picture of an order's code comes after the payment, and until the goods are on their way they can still go elsewhere.
  const open = !isPaid(order)
    ? changeable
    : (['synimage', ...(order.ostatus === OrderStatus.paid ? (['deliveryId', 'way'] as const) : [])] as const)
  // Who still says how many eat, or at which table, doesn't know that it is paid: his address comes too late as well.
  const isLate = changeable.some(name => changes[name] !== undefined && !(open as readonly string[]).includes(name))
  if (isLate || !open.some(name => changes[name] !== undefined)) refuse('订单已支付，不能修改')
  checkChange(changes, order, state)
  const given = open.filter(name => changes[name] !== undefined).map(name => [name, changes[name]])
  Object.assign(order, Object.fromEntries(given))
  // The days in which a paid order can be fetched count from `update_date`: later changes must not prolong them.
  // So does the text of the address: it is the one that was paid with.
  if (isPaid(order)) return
  Object.assign(order, chargesOf(order, state), { update_date: timeText(now) })
  // How many guests eat is known late: what is charged by heads is counted then, and guests who want no tissues go without.
  const [line] = order.lines
  if (anum === undefined || order.linkNo === inDraw || !tableCharges.some(([name]) => line.productName.includes(name))) return
  if (!Number.isInteger(anum) || anum < 0) refuse('数量有误')
  if (anum > 0) Object.assign(line, { number: anum, amount: (cents(line.price) * anum) / 100 })
  else removeOrder(order, state)
}

type Name = { orderId?: string; payNo?: string }
/** An order, or all of one or several payments. */
function known({ orderId, payNo = '' }: Name, asked: Asked, state: State) {
  const orders = seenBy({ ...asked, params: { orderId, payNo } }, state).filter(order =>
    orderId ? order.orderId === orderId : payNo.split(',').includes(order.payNo),
  )
  return orders.length ? orders : refuse('订单不存在')
}
/** The same, for whoever wants to do something with it: what was cancelled stays so. */
export function named(name: Name, asked: Asked, state: State) {
  const orders = known(name, asked, state).filter(order => !isCancelled(order))
  return orders.length ? orders : refuse('订单不存在或已取消')
}

function changeAll(changes: OrderChange[], asked: Asked, state: State) {
  for (const changed of changes) {
    const orders = named(changed, asked, state)
    for (const order of orders) change(changed, order, state, new Date())
    // The last change before a payment says what it is going to be.
    if (changed.m2 !== undefined) checkAmounts(changed, orders, asked, state)
  }
}

export const orderOperations: Operations = {
  'product_goodtype/QueryOnlyOrder_new': {
    owner: 'userId',
    answer: (asked, state) => listed(asked, state).map(toldOfPaidOrder),
  },
  'product_order/QueryOrdersNew': {
    owner: 'userId',
    answer(asked, state) {
      const list = listed(asked, state).map(toldOfOrder)
      return new Whole({ list: list.length ? list : settledBill(asked, state) })
    },
  },
  'product_order/QueryOrdersDetailNew': {
    role: 'personal',
    answer(asked, state) {
      const orders = asked.shopId && asked.params.orderId ? lookedUp(asked, state) : known(asked.params, asked, state)
      if (!orders.length) return []
      const lines = orders.flatMap(order => order.lines)
      // The first line of a payment also tells what comes free with it.
      return lines.map((line, at) => (at === 0 ? { ...line, giftActivityList: giftsOf(orders, state) } : line))
    },
  },
  'GET order/getGiftByPayNo': {
    role: 'personal',
    answer: (asked, state) => giftsOf(known({ payNo: asked.params.payNo }, asked, state), state),
  },
  'product_business/QueryUserOrders': {
    owner: 'userId',
    answer: ({ userId }, { orders }) => [{ cnt: orders.filter(order => order.userId === userId).length }],
  },

  'product_order/RemoveOrders': {
    role: 'personal',
    signed: ['appId', 'timestamp', 'orderId'],
    answer(asked, state) {
      const orders = named({ payNo: asked.params.payNo }, asked, state)
      if (orders.some(isPaid)) refuse('订单已支付，不能取消')
      if (orders.some(({ odtype }) => odtype === tableBill)) refuse('餐后付款的订单不能取消')
      // It would take the deposit and what was won along.
      if (orders.some(({ printed }) => printed === restOfDeposit)) refuse('商品已抽中，尾款订单不能取消')
      for (const order of orders) cancelOrder(order, state, new Date())
    },
  },
  'product_order/UpdateOrders': {
    role: 'personal',
    signed: ['appId', 'timestamp', 'orderId'],
    answer: (asked, state) => changeAll([{ ...(asked.body as OrderChange), orderId: asked.params.orderId ?? '' }], asked, state),
  },
  'product_order/UpdateOrdersNew': {
    role: 'personal',
    answer: (asked, state) => changeAll([asked.body].flat() as OrderChange[], asked, state),
  },

  'GET takeout/delivery/fee/get': {
    role: 'personal',
    answer(asked, state): DeliveryFeeQuote | null {
      const [{ companyId }] = named({ payNo: asked.params.orderId }, asked, state)
      const { shippingFree, coverCostUse, deliverySubsidy } = state.shops.find(({ id }) => id === companyId)!
      // Where the shop pays the way itself there is no price to tell. One below 0 says that no rider goes there.
      if (coverCostUse) return null
      const address = state.addresses.find(({ id }) => id === Number(asked.params.deliveryId))
      const needPayMoney = address && isTooFar(address, companyId, state) ? -100 : cents(shippingFree)
      return { needPayMoney, discountDeliveryFee: cents(deliverySubsidy), discountFrom: 1, priceToken: crypto.randomUUID() }
    },
  },
  'GET spellorderdtl/red': {
    role: 'personal',
    answer(asked, state) {
      const prizes = named({ payNo: asked.params.payno }, asked, state)
        .filter(({ periodsid }) => periodsid)
        .map(({ periodsid }) => periodOf(periodsid, state).small_red_money)
        .filter(prize => prize > 0)
      return { amtsmall: prizes.length ? Math.min(...prizes) : 0 }
    },
  },
}
