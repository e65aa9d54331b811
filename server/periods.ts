import { endOfPeriod, type ProductRow } from './data/products'
import { refuse } from './operation'
import type { State } from './state'

/** A place in a period of a group buy: who has bought it and what the draw has brought him. */
export interface PeriodOrder {
  id: number
  orderId: string
  payNo: string
  userId: number
  periodsid: number
  create_date: string
  /** Empty until the draw. */
  win_date: string
  /** 1 paid, 4 refunded. */
  ostatus: number
  /** 1 once the buyer has seen the result. */
  checked: number
  /** 1: he gets the goods. */
  win: number
  /** 1: he has the big prize. */
  isbc: number
  /** Yuan or shopping coins: the big prize, a small one, and what was paid back. */
  redmoney: number
  redmoneysm: number
  retmoney: number
  /** 2: the prize was paid. */
  isrdsm: number
}
type Outcome = Partial<PeriodOrder>

/** What comes with a place, to be fetched in the shop. */
const giftRow = (
  id: number,
  { orderId, create_date }: PeriodOrder,
  { gid, productName, photos, companyId, write_off_day }: ProductRow,
) => ({
  id,
  order_id: orderId,
  /** 0: it belongs to the group buy, not to the product. */
  iszg: 0,
  spell_gift_id: gid,
  fdepict: productName,
  photos,
  cid_gift: companyId,
  /** 1: it was fetched. */
  hx_status: 0,
  hx_day: write_off_day,
  invalid: 0,
  qrcode: '',
  create_date,
  update_date: create_date,
})
export type GiftRow = ReturnType<typeof giftRow>

/** How a type of group buy ends. The lucky ones are known by the field that is named. */
interface Draw {
  lucky: 'win' | 'isbc'
  count: (period: ProductRow) => number
  forLucky: (period: ProductRow) => Outcome
  forOthers: (period: ProductRow) => Outcome
}
const smallPrize = ({ small_red_money }: ProductRow) => ({ win: 1, redmoneysm: small_red_money })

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
  forOthers: ({ spellprice, couponMoney }) => ({ ostatus: 4, retmoney: spellprice, redmoneysm: couponMoney }),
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
/** Their buyers know at once what they have won. */
const isInstant = ({ type }: ProductRow) => [14, 15, 18, 19].includes(type)

const timeText = (date: Date) => date.toLocaleString('sv-SE')
export const placesOf = (sid: number, { periodOrders }: State) => periodOrders.filter(({ periodsid }) => periodsid === sid)
export const allPeriods = ({ products, periods }: State) => [...products, ...periods]
export const periodOf = (sid: unknown, state: State) =>
  allPeriods(state).find(period => period.sid === Number(sid)) ?? refuse('没有这一期抽奖')
export const newSid = (state: State) => Math.max(...allPeriods(state).map(({ sid }) => sid)) + 1

/** Draws for one place of `size`. All have the same chance, and in the end there are as many lucky ones as promised. */
function settle(place: PeriodOrder, period: ProductRow, size: number, state: State, now: Date) {
  const draw = draws[period.type] ?? goodsForSome
  const settled = placesOf(period.sid, state).filter(({ win_date }) => win_date)
  const left = draw.count(period) - settled.filter(other => other[draw.lucky] === 1).length
  const isLucky = Math.random() * (size - settled.length) < left
  Object.assign(place, { win_date: timeText(now) }, isLucky ? draw.forLucky(period) : draw.forOthers(period))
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

/** Sells a place in an open period. What is full is drawn, and the next period opens. */
export function join(period: ProductRow, order: Pick<PeriodOrder, 'userId' | 'orderId' | 'payNo'>, state: State, now = new Date()) {
  if (period.pstatus !== 0 || period.cnt >= period.totalNum || isOver(period, now)) refuse('本期已结束，请参加下一期')
  const { sid } = period
  const place: PeriodOrder = {
    ...order,
    id: state.periodOrders.length + 1,
    periodsid: sid,
    create_date: timeText(now),
    win_date: '',
    ostatus: 1,
    checked: 0,
    win: 0,
    isbc: 0,
    redmoney: 0,
    redmoneysm: 0,
    retmoney: 0,
    isrdsm: 0,
  }
  state.periodOrders.push(place)
  const gift = state.products.find(({ gid }) => gid === period.spell_gift_id)
  if (gift) state.gifts.push(giftRow(state.gifts.length + 1, place, gift))
  period.cnt++
  period.ccnt++
  if (isInstant(period)) settle(place, period, period.totalNum, state, now)
  if (period.cnt === period.totalNum) draw(period, state, now)
  payPrizes(sid, state, now)
  return place
}

const isOver = ({ endDate }: ProductRow, now: Date) => new Date(endDate) < now
export const isDue = (period: ProductRow, now = new Date()) =>
  period.pstatus === 0 && period.totalNum > 0 && (period.cnt >= period.totalNum || isOver(period, now))

/** Ends a period. One without buyers is dissolved. That of a commander is the last of its kind, any other makes room for the next. */
export function draw(period: ProductRow, state: State, now = new Date()) {
  const places = placesOf(period.sid, state)
  for (const place of places.filter(({ win_date }) => !win_date)) settle(place, period, places.length, state, now)
  const wincnt = places.filter(({ win }) => win === 1).length
  const ended = { ...period, wincnt, pstatus: places.length ? 2 : 3, maxdate: timeText(now) }
  if (period.mbfg) return Object.assign(period, ended)

  const sid = newSid(state)
  state.periods.unshift(ended)
  return Object.assign(period, { sid, psid: period.sid, periods: period.periods + 1, cnt: 0, endDate: endOfPeriod(now, 3) })
}

/** Pays what a draw has brought and is still owed. */
export function payPrizes(sid: number, state: State, now = new Date()) {
  const { mark, productName } = periodOf(sid, state)
  const purse = mark === 3 ? state.coins : state.purse
  for (const place of placesOf(sid, state).filter(({ win_date, isrdsm }) => win_date && isrdsm !== 2)) {
    const money = place.redmoney + place.redmoneysm
    place.isrdsm = 2
    if (money <= 0) continue
    purse.unshift({
      id: purse.length + 1,
      userId: place.userId,
      type: 22,
      status: 1,
      money,
      remarks: productName,
      createDate: timeText(now),
    })
  }
}

/** Orders and payments are known by a letter, the time and three digits. */
export const orderNumber = (letter: string, now: Date, count: number) =>
  letter + timeText(now).replace(/\D/g, '') + String(count % 1000).padStart(3, '0')

const hour = 3600_000
/** What happened before the server started: of each group buy one period is drawn, and the open one is three quarters full. */
export function fillPeriods(state: State, now: Date) {
  const { users, products, periodOrders } = state
  for (const product of products.filter(({ totalNum }) => totalNum > 0).reverse()) {
    for (let left = product.totalNum + Math.floor(product.totalNum * 0.75); left > 0; left--) {
      const time = new Date(now.getTime() - left * hour)
      const sold = periodOrders.length
      const order = { userId: users[sold % users.length].id, orderId: orderNumber('S', time, sold), payNo: orderNumber('P', time, sold) }
      join(product, order, state, time)
    }
  }
  for (const order of periodOrders) order.checked = 1
}
