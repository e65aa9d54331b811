/*
 * Turns stored orders into what a shop reads of them: the full sheet of one payment, and the
 * counts of what was handed over at the shop. Orders that share a payNo make up one payment, and
 * the sheet takes what they have in common from the first of them. goodsRows and prizeRows give
 * each part a redeemStatus, grouped sorts the rows by it, and both the sheet and the counts are
 * built from those groups. Nothing here changes the state, so the rows are worked out anew for
 * each request.
 */
import { sumOf } from '@/core/money'
import type { Id } from '@/core/values'
import { GWType, HandedItem, OrderStatus, PayMeans, Way, WinType, WonPrize, WriteOffType } from '@/services/terms'
import { picked } from '../lists'
import { giftsOf } from '../order/orderGifts'
import { checkCounter, maskedMobile, type Operations } from '../operation'
import { gradeWon, isGoods, isReleasedByHand, wonBy } from '../groupbuy/draws'
import { periodAt, termsOf } from '../groupbuy/offers'
import { periodOf } from '../groupbuy/periods'
import type { State } from '../state'
import { lastDayOf, piecesBought, piecesOf, piecesReturned, placesIn } from '../order/pieces'
import type { PeriodOrder } from '../rows/places'
import { isGivenBack, isPaid, isServed, numberOf, type OrderRow, paidFor, payerOf } from '../rows/orders'
import { timeText } from '../time'

/** What becomes of goods and prizes: they wait, they were handed over, or nobody came for them in time. */
const states = { tobeWrittenOff: 1, redeemed: 2, expired: 3 }
type Row = { redeemStatus: number }

/**
 * The result has a key for each name in states, with an empty list where no row fits, so callers
 * can read redeemed or expired without a check. Rows keep their order within a group.
 */
const grouped = <Kept extends Row>(rows: Kept[]) =>
  Object.fromEntries(Object.entries(states).map(([name, wanted]) => [name, rows.filter(({ redeemStatus }) => redeemStatus === wanted)]))

/** The shop's own number for a dish. */
const codeOf = (productId: Id, { products }: State) => products.find(({ id }) => String(id) === String(productId))?.address ?? ''

function lineFacts(order: OrderRow, state: State) {
  const { orderId, spellType, way, wxtype, synid, ostatus, periodsid, create_date: createDate, lines } = order
  // The first line stands for the whole order, so an order has to have at least one.
  const [line] = lines
  // Where periodsid is 0 the spread below receives false and adds no fields.
  return {
    orderId,
    productId: line.product_id,
    name: line.productName,
    goodsImg: line.photos || line.productPhotos,
    goodsCode: codeOf(line.product_id, state),
    attributeOne: [line.attributeOne, line.lblname].filter(Boolean).join('/'),
    price: line.price,
    spellType,
    wxtype,
    ...(periodsid > 0 && picked(periodOf(periodsid, state), ['receiveUser', 'totalNum'])),
    way,
    synid,
    status: ostatus,
    createDate,
  }
}

/** How far its draws are, and what they have brought. */
function drawFacts(order: OrderRow, state: State) {
  const places = placesIn(order, state)
  // A place without a win_date is still waiting. periodsNum counts different periods, not places:
  // two drawn places in one period and one in another give 2. goodsRows takes 0 to mean that no
  // draw has been held.
  const drawn = places.filter(({ win_date }) => win_date)
  return { periodsNum: new Set(drawn.map(({ periodsid }) => periodsid)).size, ...wonBy(places, state) }
}

/** Whoever buys coins in a draw has them at once. What he wins besides is all that there is to hand over. */
const isDrawOfCoins = ({ spellType }: OrderRow) => spellType === GWType.coins
function coinsRow(order: OrderRow, state: State) {
  const facts = drawFacts(order, state)
  // Money and coins are told as sums from the facts, so only the prizes that are goods are listed
  // one by one.
  const things = placesIn(order, state).flatMap(({ prizes }) => prizes.filter(isGoods))
  const money = sumOf([facts.redmoney, facts.redmoneysm])
  const coins = sumOf([facts.shoppingCoinMoney, facts.shoppingCoinMoneySm])
  // A sum of 0 stays a bare 0 here and is filtered out below. An envelope of 8, 6 coins and one
  // dish are joined with plus signs in that order; if nothing was won, the text is empty and has
  // no lead-in either.
  const won = [
    money && `红包${money}元`,
    coins && `购物币${coins}枚`,
    ...things.map(({ prizeName, prizeCount }) => `${prizeName}x${prizeCount}`),
  ]
  const prizeRecordStr = won.filter(Boolean).join('+')
  return { ...lineFacts(order, state), ...facts, goodsNum: numberOf(order), prizeRecordStr: prizeRecordStr && `，抽中${prizeRecordStr}` }
}

/** A seller's view: an order has one line, which is there once for each state that a part of it is in. */
export function goodsRows(order: OrderRow, state: State, now: Date) {
  // The coins themselves are never waiting for anyone, and coinsRow tells of these orders instead.
  if (isDrawOfCoins(order)) return []
  const { orderId, synid, ostatus, update_date, periodsid } = order
  const returned = piecesReturned(order, state)
  const [draws, until] = [drawFacts(order, state), lastDayOf(order, state)]
  // Until the draw, the buyer may still win the goods.
  const pieces = piecesOf(order, state) || (periodsid && !draws.periodsNum ? piecesBought(order) : 0)
  // synid divides the pieces, and one that is empty, zero or no number counts as 1. So 6 pieces
  // with a synid of 3 give a goodsNum of 2, while num in the finished rows still counts pieces.
  const row = {
    ...lineFacts(order, state),
    goodsNum: pieces / Math.max(1, Number(synid) || 1),
    ...draws,
    expiryDate: until && timeText(until),
  }

  // Each write-off becomes a row of its own, so goods fetched on two days show both dates.
  const handed = state.writeOffs
    .filter(({ orderid, itemType }) => orderid === orderId && itemType === HandedItem.goods)
    .map(({ hxnum, create_date }) => ({ num: hxnum, hxDate: create_date }))
  // A finished or served order counts as handed over except for what was returned. With 5 pieces,
  // 1 returned and an hxcnt of 2, done is 4. The larger number is taken so that done never falls
  // below hxcnt.
  const done = ostatus === OrderStatus.done || isServed(order) ? Math.max(order.hxcnt, pieces - returned) : order.hxcnt
  // There is no record of goods that the buyer has confirmed himself, or that were served without a code.
  const unrecorded = done - sumOf(handed, ({ num }) => num)
  // If write-offs explain 2 of 4 pieces, the other 2 get one row, dated by the order's last
  // update.
  if (unrecorded > 0) handed.push({ num: unrecorded, hxDate: update_date })
  // With 5 pieces, 2 handed over and 1 returned, 2 are left. A refunded order has nothing left,
  // whatever the numbers say.
  const left = ostatus === OrderStatus.refunded ? 0 : pieces - done - returned
  // What is left counts as expired only if there is a last day and it has passed; without one it
  // goes on waiting.
  return [
    ...(left > 0 ? [{ ...row, num: left, hxDate: '', redeemStatus: until && until < now ? states.expired : states.tobeWrittenOff }] : []),
    ...handed.map(part => ({ ...row, ...part, redeemStatus: states.redeemed })),
  ]
}

/** A prize that is known by its grade. */
function gradeFacts(place: PeriodOrder, record: number, state: State) {
  // The caller asks only for places with a grade above 0, which is why the result is taken as
  // given.
  const { id, gradeValue, gradeType } = gradeWon(place, termsOf(periodAt(place.periodsid, state), state))!
  return { winType: WinType.grade, spellGradeId: id, spellGradeRecordId: String(record), gradeValue, gradeType }
}
/**
 * Unlike goods, a prize is never split between states. Its isHx flag decides for the whole count,
 * so 2 of a dish are either both redeemed or both not. A redeemed prize stays so after its last
 * day, because the flag is looked at before the date.
 */
export function prizeRows(order: OrderRow, state: State, now: Date) {
  const until = lastDayOf(order, state)
  return placesIn(order, state).flatMap(place =>
    place.prizes.filter(isGoods).map(({ id, type, productId, prizeCount, prizeName, prizePhotos, isHx }) => ({
      orderId: order.orderId,
      ...(place.grade > 0 ? gradeFacts(place, id, state) : { winType: WinType.prize, spellPrizeRecordId: id }),
      type,
      bigType: place.isbc === 1 ? 0 : 1,
      productName: prizeName,
      goodsCode: type === WonPrize.dish ? codeOf(productId, state) : '',
      productPhotos: prizePhotos.split(',')[0],
      prizeCount,
      redeemCount: isHx ? prizeCount : 0,
      hxDate: state.writeOffs.find(({ orderid, itemType }) => orderid === order.orderId && itemType === type)?.create_date,
      expiryDate: until && timeText(until),
      redeemStatus: isHx ? states.redeemed : until && until < now ? states.expired : states.tobeWrittenOff,
    })),
  )
}

export const failedRefund = (orders: OrderRow[]) => sumOf(orders, order => order.failedRefund)

/** What holds for all orders of a payment. */
function stateOf(orders: OrderRow[]): number {
  // The order of these cases matters: a failed refund outranks whatever else is true, and goods
  // given back outrank goods served. Of two orders, one given back makes the payment partly
  // refunded, and both make it refunded.
  if (failedRefund(orders)) return OrderStatus.refundFailed
  const back = orders.filter(isGivenBack).length
  if (back) return back === orders.length ? OrderStatus.refunded : OrderStatus.partlyRefunded
  if (orders.every(isServed)) return OrderStatus.done
  // Orders that agree pass on their own status; if they differ, the payment is told as paid.
  return orders.every(({ ostatus }) => ostatus === orders[0].ostatus) ? orders[0].ostatus : OrderStatus.paid
}

/**
 * A means that isn't listed gets its name in sellerOrder, where a paid order with places in a draw
 * is called an online payment and others get an empty text.
 */
export const payNames: Record<string, string> = {
  [PayMeans.wechat]: '微信支付',
  [PayMeans.alipay]: '支付宝支付',
  [PayMeans.notes]: '现金支付',
  [PayMeans.purse]: '余额支付',
  [PayMeans.coins]: '购物币支付',
  [PayMeans.stored]: '会员储值',
  [PayMeans.nothing]: '零元支付',
}

/** What a payment comes to before anything is taken off it: as its buyer reads it, with packing and way. */
export function amountOf(orders: OrderRow[]): number {
  // The fees are read from the first order alone, so they count once for a payment of several
  // orders.
  const [{ way, bgfee, exfee, fgfee }] = orders
  const goods = orders.flatMap(({ lines }) => lines).map(({ amount }) => amount)
  // Goods of 30 and 20 with a bgfee of 2 and an exfee of 5 come to 57 if they are brought, to 52
  // if there is also an fgfee, and to 50 for any other way.
  return sumOf([...goods, ...(way === Way.brought ? [bgfee, fgfee ? 0 : exfee] : [])])
}

/**
 * The list must not be empty and should hold the whole payment. One value of now serves goods and
 * prizes, so both are judged expired by the same moment.
 */
function sellerOrder(orders: OrderRow[], state: State, now = new Date()) {
  const [first] = orders
  const userId = payerOf(first)
  const buyer = state.users.find(({ id }) => id === userId)
  // The cashier is found by name and only lends a mobile number where no buyer is known.
  const cashier = state.users.find(({ contact }) => contact === first.createBy)
  const places = orders.flatMap(order => placesIn(order, state))
  const won = wonBy(places, state)
  // These places alone decide periodsSwitch and totalBigRedmoney, while the other sums of winnings
  // cover all places.
  const released = places.filter(place => isReleasedByHand(place, state))
  const goods = orders.flatMap(order => goodsRows(order, state, now))
  const paid = sumOf(orders, paidFor)
  const amount = amountOf(orders)
  // The newest comes first, since refundTime is read from the first entry. toSorted makes a new
  // list and leaves the one in the state alone.
  const refunds = state.refunds.filter(refund => refund.payNo === first.payNo).toSorted((a, b) => b.createDate.localeCompare(a.createDate))
  const { payNo, companyId, wxtype, odtype, way, few, deliveryflag, deliverytime, create_date: createDate } = first
  // Both are subtracted again for preferential: an amount of 60 with 50 paid, a coupon of 4 and a
  // member's discount of 3 leaves 3 that the till took off.
  const { couponAmount, memberDiscountAmount } = first
  return {
    payNo,
    companyId,
    userId,
    wxtype,
    odtype,
    way,
    few,
    deliveryflag,
    deliverytime,
    createDate,
    contact: buyer?.contact,
    headerImg: buyer?.headerImg,
    mobile: maskedMobile((buyer ?? cashier)?.mobile),
    createBy: first.createBy,
    sellerRemarks: first.sellerRemarks,
    tableNum: first.table_num,
    orderStatus: stateOf(orders),
    anum: sumOf(orders, numberOf),
    amount,
    payamount: paid,
    ...picked(first, ['levelName', 'memberDiscountAmount', 'memberDiscountRate', 'freeOrderAmount', 'freeOrderCnt']),
    couponidMoney: couponAmount,
    // What the till has taken off. The bill of a table that isn't paid yet has no discount either.
    preferential: isPaid(first) ? Math.max(0, sumOf([amount, -paid, -couponAmount, -memberDiscountAmount])) : 0,
    payType: Number(first.pay),
    pay: payNames[first.pay] ?? (places.length && isPaid(first) ? '在线支付' : ''),
    bgfee: first.bgfee,
    exfee: first.exfee,
    refundAmount: failedRefund(orders) || sumOf(refunds, ({ amount }) => amount),
    redMoney: won.redmoney,
    redmoneysm: won.redmoneysm,
    shoppingCoinMoney: won.shoppingCoinMoney,
    shoppingCoinMoneySm: won.shoppingCoinMoneySm,
    periodsSwitch: Number(released.length > 0),
    totalBigRedmoney: wonBy(released, state).redmoney,
    goodsInfo: { ...grouped(goods), lotterys: orders.filter(isDrawOfCoins).map(order => coinsRow(order, state)) },
    prizeInfo: grouped(orders.flatMap(order => prizeRows(order, state, now))),
    giftInfo: {
      pendingWriteOffList: giftsOf(orders, state).map(({ giftSpec: _, giftQuantity: giftNum, ...gift }) => ({ ...gift, giftNum })),
    },
    refundTime: refunds[0]?.createDate,
    refundInfoList: refunds.map(({ orderId, num }) => {
      // A refund names its order by orderId, so the order has to be among those passed in.
      const order = orders.find(other => other.orderId === orderId)!
      const { refunded, partlyRefunded } = OrderStatus
      // The status is that of the order today. An early refund of one piece therefore reads as
      // refunded once the whole order has been given back.
      return { ...lineFacts(order, state), goodsNum: num, status: isGivenBack(order) ? refunded : partlyRefunded }
    }),
  }
}

/** Of all that was cancelled, a shop hears of its deliveries alone. */
export const neverBrought = ({ cancelled }: State) => cancelled.filter(({ way }) => way === Way.brought)

/**
 * Goods carry num and prizes carry prizeCount. Whichever a row lacks counts as 0, so one function
 * adds up both.
 */
const countOf = (rows: { num?: number; prizeCount?: number }[]) => sumOf(rows, ({ num = 0, prizeCount = 0 }) => num + prizeCount)

export const sellerOrderOperations: Operations = {
  'GET order/getByPayNo': {
    role: 'personal',
    forOperators: true,
    answer(asked, state) {
      const { params, shopId, userId, isOperator } = asked
      // Cancelled deliveries are kept apart from the orders, so they have to be added for their
      // sheet to be found.
      const orders = [...state.orders, ...neverBrought(state)].filter(({ payNo }) => payNo === params.payNo)
      if (!orders.length) return null
      const [{ payNo, companyId }] = orders
      // The buyer and the payer can be different users, and either may read the whole sheet.
      const isOwn = orders.some(order => [order.userId, payerOf(order)].includes(userId))
      if (isOperator || companyId === shopId || isOwn) return sellerOrder(orders, state)
      checkCounter(asked)
      // Another shop learns no more than that it is not its own.
      return { payNo, companyId }
    },
  },
  'GET app/seller/order/count': {
    shop: 'companyId',
    answer({ shopId }, state) {
      const now = new Date()
      // Unpaid orders and those not collected at the shop are left out, and so are cancelled ones,
      // which aren't in state.orders.
      const orders = state.orders.filter(order => order.companyId === shopId && isPaid(order) && order.wxtype === WriteOffType.atShop)
      const goods = grouped(orders.flatMap(order => goodsRows(order, state, now)))
      const prizes = grouped(orders.flatMap(order => prizeRows(order, state, now)))
      // The totals include what is still waiting: 10 in total with 6 redeemed and 1 expired means
      // that 3 wait.
      return {
        totalGoodsCountTotal: countOf(Object.values(goods).flat()),
        totalPrizeCountTotal: countOf(Object.values(prizes).flat()),
        redeemedGoodsCountTotal: countOf(goods.redeemed),
        redeemedPrizeCountTotal: countOf(prizes.redeemed),
        expiredGoodsCountTotal: countOf(goods.expired),
        expiredPrizeCountTotal: countOf(prizes.expired),
      }
    },
  },
}
