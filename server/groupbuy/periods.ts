import { type Part, shareOf } from '@/core/money'
import { GWPeriodStatus, isDrawnAtOnce, LedgerStatus, LedgerType, OrderStatus, PayMeans } from '@/services/terms'
import { commanderLevels } from '../data/commanders'
import { prizeCoupon } from '../data/coupons'
import { longId } from '../lists'
import { type Asked, refuse } from '../operation'
import { type OrderRow, paidFor } from '../rows/orders'
import type { GiftRow, PeriodOrder } from '../rows/places'
import type { Period, SpellSetup } from '../rows/products'
import type { State } from '../state'
import { day, endOfPeriod, timeText } from '../time'
import { book, cents } from '../wallet/ledger'
import { piecesIn } from '../order/pieces'
import { giveBack, returnMoney } from '../wallet/payBack'
import { bookPrize } from '../wallet/shopLedger'
import { isInCoins, isReleasedByHand, outcomeOf, winnings } from './draws'
import { daysToReturn, offers, periodAt, type PeriodRow, periodRow, sizeOf, termsNow, termsOf } from './offers'

/** What is said of a place until its draw. */
const undrawn = {
  win_date: '',
  checked: 0,
  win: 0,
  isbc: 0,
  grade: 0,
  isrdsm: 0,
  redmoney: 0,
  redmoneysm: 0,
  retmoney: 0,
  prizes: [] as PeriodOrder['prizes'],
  coupon: 0,
}

const giftRow = (
  id: number,
  { orderId, create_date }: PeriodOrder,
  { gid, productName, photos, companyId, write_off_day }: PeriodRow,
  iszg: 0 | 1,
): GiftRow => ({
  id,
  order_id: orderId,
  iszg,
  spell_gift_id: gid,
  fdepict: productName,
  photos,
  cid_gift: companyId,
  spell_product_gift_id: gid,
  pdepict: productName,
  pphotos: photos,
  pcid_gift: companyId,
  hx_status: 0,
  hx_day: write_off_day,
  invalid: 0,
  qrcode: '',
  create_date,
  update_date: create_date,
})

/** Orders number some kinds of group buys differently, and those in a commander's case once more. */
export function spellTypeOf({ type, mbfg }: Pick<PeriodRow, 'type' | 'mbfg'>): number {
  const ofCase: Record<number, number> = { 0: 9, 1: 9, 3: 9, 4: 8 }
  return { 8: 10, 9: 11 }[type] ?? (mbfg === 1 ? ofCase[type] : undefined) ?? type
}

// ---- Periods ----

type Named = Pick<Period, 'sid'>

export const placesOf = (sid: number, { periodOrders }: State) => periodOrders.filter(({ periodsid }) => periodsid === sid)
export const periodOf = (sid: unknown, state: State) => periodRow(periodAt(sid, state), state)
/** Those on sale first, then those of commanders and the past ones. */
export function allPeriods(state: State): PeriodRow[] {
  const onSale = offers(state)
  const known = new Set(onSale.map(({ sid }) => sid))
  return [...onSale, ...state.periods.filter(({ sid }) => !known.has(sid)).map(period => periodRow(period, state))]
}

const newSid = ({ periods }: State) => Math.max(50000, ...periods.map(({ sid }) => sid)) + 1

/** Opens the first period of a setup, or the next one. */
export function openPeriod({ id: gid, postponeDay }: SpellSetup, state: State, now: Date, last?: Period): Period {
  const fresh = { cnt: 0, wincnt: 0, pstatus: GWPeriodStatus.open as number, maxdate: '', mbfg: 0, mbId: 0, profit: 0, gstatus: 0 }
  const number = { psid: last?.sid ?? 0, periods: (last?.periods ?? 0) + 1 }
  state.periods.unshift({ sid: newSid(state), gid, ...number, ...fresh, endDate: endOfPeriod(now, postponeDay) })
  return state.periods[0]
}

/** Opens the period after one that is over or full, unless the shop wants no more of them. A commander's period has none after it. */
function openNext(period: Period, state: State, now: Date) {
  const { setup } = termsNow(period.gid, state)
  const isFollowed = state.periods.some(({ psid }) => psid === period.sid)
  if (!isFollowed && !period.mbfg && !setup.invalid && period.periods < setup.maxPeriods) openPeriod(setup, state, now, period)
}

/** The period in which a setup is sold, beside those of commanders. */
export const openOf = (gid: number, { periods }: State) =>
  periods.find(period => period.gid === gid && !period.mbfg && period.pstatus === GWPeriodStatus.open) ?? refuse('商品已下架')

/** A commander's own period of a product. */
export function openCase({ gid }: Pick<Period, 'gid'>, userId: number, state: State, now: Date): PeriodRow {
  const rank = state.commanders.find(commander => commander.userId === userId)?.hrank
  const share = commanderLevels.find(level => level.rank === rank)?.headPercentage ?? 0
  const open = openOf(gid, state)
  const { setup } = termsOf(open, state)
  const period = openPeriod(setup, state, now)
  const profit = Math.round(periodRow(period, state).regimental_profit * share) / 100
  Object.assign(period, { periods: open.periods, mbfg: 1, mbId: userId, profit, endDate: endOfPeriod(now, 7) })
  return periodRow(period, state)
}

// ---- Draws ----

/** Real draws take a moment. A test can ask to see a period and its places as they are until then (`isDrawing`). */
export const stateOf = (period: PeriodRow, { isDrawing }: Asked) =>
  isDrawing && isDrawnAtOnce(period.type) ? GWPeriodStatus.open : period.pstatus
export const asItIs = (place: PeriodOrder, { isDrawing }: Asked, state: State): PeriodOrder =>
  isDrawing && isDrawnAtOnce(periodOf(place.periodsid, state).type) ? { ...place, ...undrawn } : place

const orderOf = ({ orderId }: PeriodOrder, { orders }: State) => orders.find(order => order.orderId === orderId)!

/** Which part of its order a place is. */
function partOf(place: PeriodOrder, state: State): Part {
  const own = placesOf(place.periodsid, state).filter(({ orderId }) => orderId === place.orderId)
  const at = own.indexOf(place)
  return [at, at + 1, own.length]
}

/** Draws for one place of `size`. */
function decide(place: PeriodOrder, period: Period, size: number, state: State, now: Date) {
  const terms = termsOf(period, state)
  const drawn = placesOf(period.sid, state).filter(({ win_date }) => win_date)
  const paid = shareOf(cents(paidFor(orderOf(place, state))), partOf(place, state)) / 100
  Object.assign(place, outcomeOf({ terms, drawn, size, paid, luck: state.luck }), { win_date: timeText(now) })
  place.prizes.forEach((prize, at) => (prize.id = place.id * 10 + at))
  const isNews = place.redmoney > 0 || (!period.mbfg && isLost(place) && !drawn.some(isLost))
  if (isNews && !isInCoins(place, terms)) announce(place, paid, periodRow(period, state), state, now)
}
const isLost = ({ ostatus }: PeriodOrder) => ostatus === OrderStatus.refunded

/** The last big prizes run over the home page, and what one of those has got who have lost. */
function announce(place: PeriodOrder, paid: number, { type, productName }: PeriodRow, { users, results }: State, now: Date) {
  const { userId, win, redmoney, redmoneysm } = place
  results.unshift({
    gid: `${timeText(now).slice(0, 10).replaceAll('-', '')}${String(results.length + 1).padStart(3, '0')}`,
    userId,
    contact: users.find(({ id }) => id === userId)?.contact ?? '',
    type,
    pstatus: GWPeriodStatus.drawn,
    productName,
    anum: 1,
    owcnt: win,
    bigred: redmoney,
    smallred: redmoneysm,
    retmoney: isLost(place) ? paid : 0,
  })
}

type Buyer = Pick<PeriodOrder, 'userId' | 'orderId' | 'payNo'>

/** Keeps a place in an open period until it is paid. */
export function reserve({ sid }: Named, buyer: Buyer, state: State, now = new Date()): PeriodOrder {
  const period = periodAt(sid, state)
  const { setup } = termsOf(period, state)
  if (!isOnSale(period, now) || period.cnt >= setup.totalNum) refuse('本期已结束，请参加下一期')
  const id = (state.periodOrders.at(-1)?.id ?? 0) + 1
  const unpaid = { periodsid: sid, create_date: timeText(now), ostatus: OrderStatus.unpaid, printed: 0, restOrderId: '' }
  const place: PeriodOrder = { ...buyer, id, ...unpaid, ...undrawn, prizes: [] }
  state.periodOrders.push(place)
  if (!period.cnt++) keepTerms(period, state)
  termsNow(period.gid, state).setup.sold++
  // The next period opens before the last place is paid: nobody waits for a buyer who may never pay.
  if (period.cnt >= setup.totalNum) openNext(period, state, now)
  return place
}

/** From the first buyer on, the merchant's changes are for the next period. */
function keepTerms(period: Period, state: State) {
  const { product, setup } = termsNow(period.gid, state)
  period.soldWith = { mark: product.mark, setup: structuredClone(setup) }
}

/** Gives a place that was not paid to somebody else. */
export function release(place: PeriodOrder, state: State) {
  const period = periodAt(place.periodsid, state)
  state.periodOrders.splice(state.periodOrders.indexOf(place), 1)
  if (!--period.cnt) delete period.soldWith
  termsNow(period.gid, state).setup.sold--
}

/** A place was paid, and takes part from now on. When all places are paid they are drawn, and the next period opens. */
export function confirm(place: PeriodOrder, state: State, now = new Date()) {
  const period = periodAt(place.periodsid, state)
  const { product, setup } = termsOf(period, state)
  place.ostatus = OrderStatus.paid
  ;[setup.spell_gift_id, product.spell_product_gift_id].forEach((id, kind) => {
    const gift = id && offers(state).find(({ gid }) => gid === id)
    if (gift) state.gifts.push(giftRow(state.gifts.length + 1, place, gift, kind as 0 | 1))
  })
  if (isDrawnAtOnce(setup.type)) decide(place, period, setup.totalNum, state, now)
  if (isFull(period, state)) end(period, state, now)
  else payPrizes(period, state, now)
}

/** Sells a place in an open period. */
export function join(period: Named, buyer: Buyer, state: State, now = new Date()): PeriodOrder {
  const place = reserve(period, buyer, state, now)
  confirm(place, state, now)
  return place
}

const isOver = ({ endDate }: Pick<Period, 'endDate'>, now: Date) => new Date(endDate) < now
export const isOnSale = (period: Pick<Period, 'endDate' | 'pstatus'>, now: Date) =>
  period.pstatus === GWPeriodStatus.open && !isOver(period, now)
const isFull = (period: Period, state: State) =>
  period.cnt >= termsOf(period, state).setup.totalNum && placesOf(period.sid, state).every(({ ostatus }) => ostatus !== OrderStatus.unpaid)

/** Draws what is due: what is full, and what is over, also when its product isn't sold any more. */
export function drawDue(state: State, now = new Date()) {
  const isDue = (period: Period) =>
    period.pstatus === GWPeriodStatus.open && sizeOf(termsOf(period, state).setup) > 0 && (isOver(period, now) || isFull(period, state))
  for (const period of state.periods.filter(isDue)) end(period, state, now)
}

/**
 * Ends a period for those who have paid: it is drawn, and paid. A period without buyers is dissolved. The next one opens at once, unless a commander has opened
 * this one himself.
 */
function end(period: Period, state: State, now: Date) {
  for (const place of placesOf(period.sid, state).filter(({ ostatus }) => ostatus === OrderStatus.unpaid)) release(place, state)
  const places = placesOf(period.sid, state)
  for (const place of places.filter(({ win_date }) => !win_date)) decide(place, period, places.length, state, now)
  const { product, setup } = termsOf(period, state)
  const wincnt = places.filter(({ win }) => win === 1).length
  // What the merchant changes from now on is about the next one.
  const drawnFor = structuredClone({ product, setup })
  Object.assign(period, {
    wincnt,
    pstatus: places.length ? GWPeriodStatus.drawn : GWPeriodStatus.dissolved,
    maxdate: timeText(now),
    drawnFor,
  })
  openNext(period, state, now)
  if (period.mbfg && places.length) shareProfit(period, product.productName, places[0], state, now)
  payPrizes(period, state, now)
}

/** What a commander gets for a case waits until its buyers can't return the goods any more. */
function shareProfit(
  { sid: periodsid, mbId: userId, profit: money }: Period,
  remark: string,
  { orderId }: PeriodOrder,
  state: State,
  now: Date,
) {
  book(
    'purse',
    { userId, type: LedgerType.commission, status: LedgerStatus.waiting, money, remark, periodsid, partner_trade_no: orderId },
    state,
    now,
  )
}
/** Where the buyers of a case can't return the goods any more, its commander gets his share. */
export function closeCases(state: State, now = new Date()) {
  for (const period of state.periods) {
    if (!period.mbfg || period.pstatus !== GWPeriodStatus.drawn) continue
    const { setup } = termsOf(period, state)
    if (now.getTime() - Date.parse(period.maxdate) < daysToReturn(setup) * day) continue
    period.pstatus = GWPeriodStatus.closed
    for (const entry of state.purse) if (entry.periodsid === period.sid) entry.status = LedgerStatus.done
  }
}

/**
 * What a draw has cost the shop, in cents: all that a winner gets is its present, be it the price of his goods. Value that a member has stored only
 * goes back onto his card, and whoever hasn't won has his own money back.
 */
export function costOf(place: PeriodOrder, { pay }: OrderRow, state: State): number {
  const { money, coins } = winnings(place, termsOf(periodAt(place.periodsid, state), state))
  const isPresent = pay !== PayMeans.stored && !isLost(place)
  return cents(money) + cents(coins) + (isPresent ? cents(place.retmoney) : 0)
}

/** Pays what a draw has brought and is still owed. */
function payPrizes(period: Period, state: State, now: Date) {
  const terms = termsOf(period, state)
  for (const place of placesOf(period.sid, state).filter(({ win_date, isrdsm }) => win_date && isrdsm !== 2)) {
    const { userId, payNo: partner_trade_no, retmoney } = place
    const { money, coins } = winnings(place, terms)
    const order = orderOf(place, state)
    const entry = { userId, partner_trade_no, remark: terms.product.productName }
    place.isrdsm = 2
    const status = isReleasedByHand(place, state) ? LedgerStatus.waiting : LedgerStatus.done
    bookPrize(order, place.isbc === 1, costOf(place, order, state), state, now)
    if (money > 0) book('purse', { ...entry, type: LedgerType.won, money, status }, state, now)
    if (coins > 0) book('coins', { ...entry, type: LedgerType.won, money: coins }, state, now)
    if (retmoney > 0) returnMoney(order, partOf(place, state), 'purse', state, now)
    if (place.coupon) {
      const { companyId, payNo: awaypayno } = order
      state.coupons.push(prizeCoupon({ id: longId(8001 + state.coupons.length), userId, companyId, awaypayno }, now))
    }
    // A buyer who hasn't won the goods gets back what was paid for them.
    if (place.ostatus === OrderStatus.refunded) place.retmoney = giveBack(order, piecesIn(order, 1), state, now, 'purse')
  }
}

/** Payments are known by the letter of a test deployment, the time and three digits. An order's number has digits alone and is shorter. */
export function orderNumbers(now: Date, state: State) {
  const [digits, count] = [timeText(now).replace(/\D/g, ''), String(state.numbered++ % 1000).padStart(3, '0')]
  return { payNo: `T${digits}${count}`, orderId: `${digits.slice(2, 12)}${count}` }
}
