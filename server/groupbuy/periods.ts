import { GWPeriodStatus, isDrawnAtOnce, OrderStatus } from '@/services/terms'
import { commanderLevels } from '../data/commanders'
import type { ProductRow } from '../data/products'
import { book } from '../wallet/ledger'
import { type Asked, refuse } from '../operation'
import type { GiftRow, PeriodOrder, PrizeRow } from '../rows/places'
import type { State } from '../state'
import { endOfPeriod, timeText } from '../time'

type Outcome = Partial<PeriodOrder>
/** As long as a place waits for its draw. */
const undrawn = { win_date: '', checked: 0, win: 0, isbc: 0, redmoney: 0, redmoneysm: 0, retmoney: 0, isrdsm: 0, prizes: [] as PrizeRow[] }

const giftRow = (
  id: number,
  { orderId, create_date }: PeriodOrder,
  { gid, productName, photos, companyId, write_off_day }: ProductRow,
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
export function spellTypeOf({ type, mbfg }: ProductRow): number {
  const ofCase: Record<number, number> = { 0: 9, 1: 9, 3: 9, 4: 8 }
  return { 8: 10, 9: 11 }[type] ?? (mbfg === 1 ? ofCase[type] : undefined) ?? type
}

/** How a type of group buy ends. The lucky ones are known by the field that is named. */
interface Draw {
  lucky: 'win' | 'isbc'
  count: (period: ProductRow) => number
  forLucky: (period: ProductRow) => Outcome
  forOthers: (period: ProductRow) => Outcome
}
const smallPrize = ({ small_red_money, smallPrizeName: prizeName, productId, photos }: ProductRow): Outcome =>
  prizeName
    ? { win: 1, prizes: [{ id: 0, type: 3, money: 0, prizeCount: 1, productId, prizeName, prizePhotos: photos, isHx: 0 }] }
    : { win: 1, redmoneysm: small_red_money }

const bigPrize: Draw = {
  lucky: 'isbc',
  count: ({ lotteryNum }) => lotteryNum,
  forLucky: ({ big_red_money }) => ({ win: 1, isbc: 1, redmoney: big_red_money }),
  forOthers: smallPrize,
}
const moneyBack: Draw = { ...bigPrize, forLucky: ({ spellprice }) => ({ win: 1, isbc: 1, retmoney: spellprice }) }
const firstGrade: Draw = { ...bigPrize, forLucky: ({ gradeRedPacket }) => ({ win: 1, isbc: 1, redmoney: gradeRedPacket / 100 }) }
const goodsForSome: Draw = {
  lucky: 'win',
  count: ({ successNum }) => successNum,
  forLucky: () => ({ win: 1 }),
  forOthers: ({ spellprice, couponMoney }) => ({ ostatus: OrderStatus.refunded, retmoney: spellprice, redmoneysm: couponMoney }),
}
const draws: Record<number, Draw> = {
  4: moneyBack,
  6: moneyBack,
  12: bigPrize,
  13: bigPrize,
  14: bigPrize,
  15: bigPrize,
  18: firstGrade,
  19: bigPrize,
}
/** Real draws take a moment. Whoever asks for it sees a period and its places as they are until then. */
export const stateOf = (period: ProductRow, { isDrawing }: Asked) =>
  isDrawing && isDrawnAtOnce(period.type) ? GWPeriodStatus.open : period.pstatus
export const asItIs = (place: PeriodOrder, { isDrawing }: Asked, state: State): PeriodOrder =>
  isDrawing && isDrawnAtOnce(periodOf(place.periodsid, state).type) ? { ...place, ...undrawn } : place

export const placesOf = (sid: number, { periodOrders }: State) => periodOrders.filter(({ periodsid }) => periodsid === sid)
export const allPeriods = ({ products, periods }: State) => [...products, ...periods]
export const periodOf = (sid: unknown, state: State) =>
  allPeriods(state).find(period => period.sid === Number(sid)) ?? refuse('没有这一期抽奖')
const newSid = (state: State) => Math.max(...allPeriods(state).map(({ sid }) => sid)) + 1

/** Draws for one place of `size`. All have the same chance, and in the end there are as many lucky ones as promised. */
function settle(place: PeriodOrder, period: ProductRow, size: number, state: State, now: Date) {
  const draw = draws[period.type] ?? goodsForSome
  const settled = placesOf(period.sid, state).filter(({ win_date }) => win_date)
  const left = draw.count(period) - settled.filter(other => other[draw.lucky] === 1).length
  const isLucky = state.luck() * (size - settled.length) < left
  Object.assign(place, { win_date: timeText(now) }, isLucky ? draw.forLucky(period) : draw.forOthers(period))
  for (const prize of place.prizes) prize.id = place.id
  if (place.redmoney && period.mark !== 3) announce(place, period, state, now)
}

/** The last big prizes run over the home page. */
function announce({ userId, redmoney }: PeriodOrder, { type, productName }: ProductRow, { users, results }: State, now: Date) {
  results.unshift({
    gid: `${timeText(now).slice(0, 10).replaceAll('-', '')}${String(results.length + 1).padStart(3, '0')}`,
    userId,
    contact: users.find(({ id }) => id === userId)?.contact ?? '',
    type,
    pstatus: 2,
    productName,
    anum: 1,
    owcnt: 1,
    bigred: redmoney,
    smallred: 0,
    retmoney: 0,
  })
}

type Buyer = Pick<PeriodOrder, 'userId' | 'orderId' | 'payNo'>

/** Keeps a place in an open period until it is paid. */
export function reserve(period: ProductRow, buyer: Buyer, state: State, now = new Date()): PeriodOrder {
  if (period.pstatus !== GWPeriodStatus.open || period.cnt >= period.totalNum || isOver(period, now)) refuse('本期已结束，请参加下一期')
  const place: PeriodOrder = {
    ...buyer,
    id: (state.periodOrders.at(-1)?.id ?? 0) + 1,
    periodsid: period.sid,
    create_date: timeText(now),
    ostatus: OrderStatus.unpaid,
    printed: 0,
    restOrderId: '',
    ...undrawn,
  }
  state.periodOrders.push(place)
  period.cnt++
  period.ccnt++
  return place
}

/** Gives a place that was not paid to somebody else. */
export function release(place: PeriodOrder, state: State) {
  const period = periodOf(place.periodsid, state)
  state.periodOrders.splice(state.periodOrders.indexOf(place), 1)
  period.cnt--
  period.ccnt--
}

/** Takes part from now on. When all places are paid they are drawn, and the next period opens. */
export function confirm(place: PeriodOrder, state: State, now = new Date()) {
  const period = periodOf(place.periodsid, state)
  place.ostatus = 1
  ;[period.spell_gift_id, period.spell_product_gift_id].forEach((id, kind) => {
    const gift = state.products.find(({ gid }) => gid === id)
    if (gift) state.gifts.push(giftRow(state.gifts.length + 1, place, gift, kind as 0 | 1))
  })
  if (isDrawnAtOnce(period.type)) settle(place, period, period.totalNum, state, now)
  if (isFull(period, state)) draw(period, state, now)
  payPrizes(place.periodsid, state, now)
}

/** Sells a place in an open period. */
export function join(period: ProductRow, buyer: Buyer, state: State, now = new Date()): PeriodOrder {
  const place = reserve(period, buyer, state, now)
  confirm(place, state, now)
  return place
}

/** A commander's own period of a product. */
export function openCase(product: ProductRow, userId: number, state: State, now: Date): ProductRow {
  const rank = state.commanders.find(commander => commander.userId === userId)?.hrank
  const share = commanderLevels.find(level => level.rank === rank)?.headPercentage ?? 0
  const profit = Math.round(product.regimental_profit * share) / 100
  const ofCommander = { sid: newSid(state), psid: 0, cnt: 0, mbfg: 1, mbId: userId, profit, endDate: endOfPeriod(now, 7) }
  state.periods.unshift({ ...product, ...ofCommander })
  return state.periods[0]
}

const isOver = ({ endDate }: ProductRow, now: Date) => new Date(endDate) < now
const isFull = ({ sid, cnt, totalNum }: ProductRow, state: State) =>
  cnt >= totalNum && placesOf(sid, state).every(({ ostatus }) => ostatus !== OrderStatus.unpaid)
export const isDue = (period: ProductRow, state: State, now = new Date()) =>
  period.pstatus === GWPeriodStatus.open && period.totalNum > 0 && (isFull(period, state) || isOver(period, now))

/**
 * Ends a period for those who have paid. One without buyers is dissolved.
 * That of a commander is the last of its kind, any other makes room for the next.
 */
export function draw(period: ProductRow, state: State, now = new Date()) {
  for (const place of placesOf(period.sid, state).filter(({ ostatus }) => ostatus === OrderStatus.unpaid)) release(place, state)
  const places = placesOf(period.sid, state)
  for (const place of places.filter(({ win_date }) => !win_date)) settle(place, period, places.length, state, now)
  const wincnt = places.filter(({ win }) => win === 1).length
  const ended = { ...period, wincnt, pstatus: places.length ? GWPeriodStatus.drawn : GWPeriodStatus.dissolved, maxdate: timeText(now) }
  if (period.mbfg) {
    if (places.length) shareProfit(period, places[0], state, now)
    return Object.assign(period, ended)
  }

  const sid = newSid(state)
  state.periods.unshift(ended)
  return Object.assign(period, { sid, psid: period.sid, periods: period.periods + 1, cnt: 0, endDate: endOfPeriod(now, 3) })
}

/** What a commander gets for a case waits until its buyers can't return the goods any more. */
function shareProfit(
  { sid: periodsid, mbId: userId, profit: money, productName: remark }: ProductRow,
  { orderId }: PeriodOrder,
  state: State,
  now: Date,
) {
  book('purse', { userId, type: 29, status: 201, money, remark, periodsid, partner_trade_no: orderId }, state, now)
}
/** That time is over. */
export function closeCase(period: ProductRow, state: State) {
  period.pstatus = 4
  for (const entry of state.purse) if (entry.periodsid === period.sid) entry.status = 1
}

/** Pays what a draw has brought and is still owed. */
export function payPrizes(sid: number, state: State, now = new Date()) {
  const { mark, productName, periods_switch } = periodOf(sid, state)
  for (const place of placesOf(sid, state).filter(({ win_date, isrdsm }) => win_date && isrdsm !== 2)) {
    const { userId, payNo: partner_trade_no, redmoney, redmoneysm, retmoney } = place
    const money = redmoney + redmoneysm
    const entry = { userId, partner_trade_no, remark: productName }
    place.isrdsm = 2
    // Some shops look at whoever has won the big prize before they let him have it.
    const status = periods_switch === 1 && place.isbc === 1 ? 201 : 1
    if (money > 0) book(mark === 3 ? 'coins' : 'purse', { ...entry, type: 22, money, status }, state, now)
    if (retmoney > 0) book('purse', { ...entry, type: 32, money: retmoney }, state, now)
  }
}

/** Payments are known by the letter of a test deployment, the time and three digits. An order's number has digits alone and is shorter. */
export function orderNumbers(now: Date, state: State) {
  const [digits, count] = [timeText(now).replace(/\D/g, ''), String(state.numbered++ % 1000).padStart(3, '0')]
  return { payNo: `T${digits}${count}`, orderId: `${digits.slice(2, 12)}${count}` }
}
