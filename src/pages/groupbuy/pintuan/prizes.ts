import { sumOf } from '@/core/money'
import { checkIsRealOpenPrize, isListed, kindOfPrize } from '@/services/groupbuy/drawState'
import { numToChinese } from '@/core/numerals'
import {
  getOrderGWType,
  getUniqueOrderGWPrizeList,
  type PeriodPrize,
  type PrizePacketEntry,
  type RedPacketEntry,
  type SpellGrade,
} from '@/services/groupbuy/wonPrizes'
import type { OrderDraw } from '@/services/groupbuy/orderDraws'
import { money } from '@/services/rows'
import {
  drawsGoods,
  givesMoneyBack,
  GWPeriodStatus,
  GWPrizeKind,
  GWType,
  inDraw,
  isDrawn,
  isDrawnAtOnce,
  isDrawStarted,
  isWonGoods,
  kindOfWon,
  WonPrize,
} from '@/services/terms'

/** The places that a payment has in draws. The counts are prizes for the shop to hand out: still waiting, and already handed out. */
export interface Draws {
  remainAwardCount: number
  usedAwardCount: number
  list: OrderDraw[]
  /** The server has not answered yet. */
  isUnknown?: boolean
}
export const unknownDraws: Draws = { remainAwardCount: 0, usedAwardCount: 0, list: [], isUnknown: true }

// ---- One place ----

const noGoods = { productName: '', productPhotos: '', productId: 0, prizeCount: 0 }

/** The grade that a place has won in a draw of several grades. Only goods come with a description of their own. */
function gradeOf(draw: OrderDraw, amount: number) {
  if (draw.prizeType === GWPrizeKind.goods) return draw.grade
  const { gradeValue, prizeType: gradeType } = draw
  const own = { gradeValue, gradeStrValue: numToChinese(gradeValue), gradeType, gradeRedPacket: amount }
  return { ...noGoods, ...own, spellGradeId: 0, gradeHXstat: 1 } satisfies SpellGrade & Record<string, unknown>
}

/** The order that a place belongs to: when it was drawn, and how many of its places have won the goods. */
interface Drawn {
  orderId: string
  isbc: number
  won: Date
  owcnt: number
  productName: string
}

/** What was bought can be the prize itself: goods that only some get, or a meal that one of the guests has for nothing. */
function ownPrizeOf({ spellType, win, isbc, isrd }: OrderDraw, { productName }: Drawn, hasWonAll: boolean): PrizePacketEntry | undefined {
  // Newcomers draw for the goods, too, though nobody counts what they have won: each has one piece.
  const isBought = drawsGoods(spellType) ? win === 1 || hasWonAll : spellType === GWType.forNewUsers && win === 1
  const isFree = givesMoneyBack(spellType) && (isbc === 1 || isrd === 3)
  if (!isBought && !isFree) return undefined
  return { ...noGoods, productName: isFree ? `${productName}免单` : productName, prizeCount: 1, prizeType: GWPrizeKind.goods, isBought }
}

type GWPeriodResult = ReturnType<typeof resultOf>
function resultOf(draw: OrderDraw, isRecent: boolean, own: PrizePacketEntry | undefined) {
  const { spellType, isbc, orderId } = draw
  const kind = kindOfPrize(draw)
  // An instant draw is over before its period is.
  const isOver = isDrawStarted(draw.pstatus) || draw.pstatus === GWPeriodStatus.dissolved
  const pstatus = isDrawnAtOnce(spellType) && !isOver ? draw.issp : draw.pstatus
  const prizes = isListed(draw) ? draw.prizes : []
  const amount = isListed(draw) ? sumOf(prizes.map(prize => prize.money)) : money(draw.redmoney + draw.redmoneysm)
  const isPaidOut = draw.isrdsm === 2 || [2, 3].includes(draw.isrd) || prizes.some(prize => prize.money > 0 || Boolean(prize.productName))
  const isOpen = checkIsRealOpenPrize(spellType, inDraw, 0, pstatus, isPaidOut ? 2 : draw.isrdsm, isbc, amount, draw.grade)

  const isTold = isOpen && (isDrawStarted(pstatus) || (isDrawnAtOnce(spellType) && isPaidOut))
  const listed: PeriodPrize[] = isTold
    ? prizes.map(({ type, money: gradeRedPacket, ...goods }) => ({ ...noGoods, ...goods, sprizeType: type, gradeRedPacket }))
    : []
  const grade = isOpen && spellType === GWType.grades ? gradeOf(draw, amount) : null
  const plain: PeriodPrize = {
    ...noGoods,
    sprizeType: kind === GWPrizeKind.coins ? WonPrize.coins : WonPrize.money,
    gradeRedPacket: amount,
  }
  const prizeDetailList = isListed(draw) || !isOpen || spellType === GWType.grades ? listed : [plain]

  const isUnseen = isOpen && draw.checked === 0
  const isPromised = grade !== null || isListed(draw)
  const isWrittenDown = grade
    ? grade.gradeType === GWPrizeKind.goods
      ? grade.productName !== ''
      : grade.gradeRedPacket > 0
    : listed.length > 0
  const isAwaited = isRecent && isUnseen && isDrawn(pstatus)
  return {
    orderId,
    oid: draw.oid,
    sid: draw.periodsid,
    periods: draw.periods,
    spellType,
    pstatus,
    isbc: Number(isbc === 1),
    isByHand: isbc === 1 && draw.periodsSwitch > 0,
    isOpen,
    isUnseen,
    /** The place has won something that the server has not written down yet. */
    isMissing: isAwaited && isPromised && !isWrittenDown,
    /** Paid out without an amount: it can still come, or there was none. In draws for goods there was none, and a coupon has none. */
    isInDoubt: isAwaited && !isPromised && isPaidOut && amount === 0 && kind !== GWPrizeKind.coupon && !drawsGoods(spellType) && !own,
    kind,
    isListed: isListed(draw),
    amount: isOpen ? amount : 0,
    prizeDetailList,
    grade,
    own: isOpen ? own : undefined,
    back: isOpen && own && !own.isBought ? draw.retmoney : 0,
  }
}

/** The packets that a place puts on the wheel, one for each prize. */
function packetsOf({ kind, isListed, amount, spellType, isbc, isByHand, prizeDetailList, orderId }: GWPeriodResult) {
  const packet = (prizeType: number, orderAllCouponMoney: number): RedPacketEntry & { orderId: string; isByHand: boolean } => ({
    orderId,
    isbc,
    isByHand,
    prizeType,
    orderAllCouponMoney,
  })
  const packets =
    isListed && spellType !== GWType.grades
      ? prizeDetailList.map(({ sprizeType, gradeRedPacket }) => packet(kindOfWon(sprizeType), gradeRedPacket))
      : [packet(kind, amount)]
  return packets.filter(({ orderAllCouponMoney }) => orderAllCouponMoney > 0)
}
const goodsOf = ({ prizeDetailList, own }: GWPeriodResult): PrizePacketEntry[] => [
  ...(own ? [own] : []),
  ...prizeDetailList
    .filter(({ sprizeType }) => isWonGoods(sprizeType))
    .map(({ sprizeType, gradeRedPacket: _, ...goods }) => ({ ...goods, prizeType: kindOfWon(sprizeType) })),
]

// ---- One order ----

/** The places of an order that are drawn, or those that still wait. */
export interface GWResultGroup {
  isOpenPrize: boolean
  list: GWPeriodResult[]
  prizeDetailList: PeriodPrize[]
  spellGradeList: SpellGrade[]
}
const byGrade = (one: SpellGrade, other: SpellGrade) => one.gradeValue - other.gradeValue
const gradesOf = (results: GWPeriodResult[]) => results.flatMap(({ grade }) => grade ?? [])
const groupOf = (isOpenPrize: boolean, list: GWPeriodResult[]): GWResultGroup => ({
  isOpenPrize,
  list,
  prizeDetailList: isOpenPrize ? list.flatMap(({ prizeDetailList }) => prizeDetailList) : [],
  spellGradeList: gradesOf(list).sort(byGrade),
})

/** Money alone, coins alone, or anything else. */
function commonKind(prizes: PeriodPrize[]): number {
  const all = (kind: number) => prizes.length > 0 && prizes.every(({ sprizeType }) => sprizeType === kind)
  return all(WonPrize.money) ? GWPrizeKind.money : all(WonPrize.coins) ? GWPrizeKind.coins : GWPrizeKind.several
}

/** The server writes a prize down soon after the draw, or never. In ms. */
const soon = 10 * 60_000
const isSoonAfter = (won: Date, now: Date) => Math.abs(now.getTime() - won.getTime()) < soon

/** What the draws have brought an order, the last of them at the time `won`. */
export function foldPrizes(order: Drawn, draws: OrderDraw[], now: Date) {
  const { orderId, isbc, won, owcnt } = order
  const isRecent = isSoonAfter(won, now)
  const places = draws.filter(draw => draw.orderId === orderId)
  const hasWonAll = owcnt > 0 && owcnt >= places.length
  const results = places.map(draw => resultOf(draw, isRecent, ownPrizeOf(draw, order, hasWonAll)))
  const [open, waiting] = [results.filter(({ isOpen }) => isOpen), results.filter(({ isOpen }) => !isOpen)]
  const groups = [groupOf(true, open), groupOf(false, waiting)].filter(({ list }) => list.length)
  return {
    sidDataList: groups.length ? groups : [groupOf(false, [])],
    orderPrizeCnt: open.length,
    /** A draw is still to come: neither dissolved nor void. */
    hasWaiting: !results.length || waiting.some(({ pstatus }) => ![GWPeriodStatus.invalid, GWPeriodStatus.dissolved].includes(pstatus)),
    orderAllCouponMoney: sumOf(open.map(({ amount }) => amount)),
    /** One of the meals is free, and so much was paid for it. */
    hasFreeMeal: open.some(({ own }) => own && !own.isBought),
    mealMoney: sumOf(open.map(({ back }) => back)),
    isbc: Number(isbc === 1 || results.some(result => result.isbc === 1)),
    prizeType: commonKind(open.flatMap(({ prizeDetailList }) => prizeDetailList)),
  }
}
type Folded = ReturnType<typeof foldPrizes>

// ---- The payment as a whole ----

/** All that a payment has won, and what of it its buyer has not seen yet. */
export function prizesOf(orderList: Folded[]) {
  const results = orderList.flatMap(({ sidDataList }) => sidDataList.flatMap(({ list }) => list))
  const open = results.filter(({ isOpen }) => isOpen)
  const unseen = open.filter(({ isUnseen }) => isUnseen)
  const packets = open.flatMap(packetsOf)
  const won = (kind: number) => sumOf(packets.filter(({ prizeType }) => prizeType === kind).map(packet => packet.orderAllCouponMoney))
  return {
    prizeData: getOrderGWType({ orderList }, packets, gradesOf(open), getUniqueOrderGWPrizeList(open.flatMap(goodsOf))),
    orderAllCouponMoney: won(GWPrizeKind.money),
    orderAllGWBMoney: won(GWPrizeKind.coins),
    mulitiSGWAllCnt: open.filter(({ spellType }) => spellType === GWType.grades).length,
    /** The shop hands the big prize out. */
    periods_switch: Number(packets.some(({ isByHand }) => isByHand)),
    openPrizeCnt: open.length,
    noRBagOrderIdList: results.filter(({ isOpen }) => !isOpen).map(({ oid }) => oid),
    ncGWOIds: unseen.filter(({ isMissing }) => !isMissing).map(({ oid }) => oid),
    /** Drawn places whose prize is not certain yet: worth another look. */
    refreshCnt: unseen.filter(({ isMissing, isInDoubt }) => isMissing || isInDoubt).length,
    /** 1 once the buyer has seen all that is drawn. */
    checked: Number(open.length > 0 && !unseen.length),
  }
}

/** What some places alone have brought: earlier prizes are no news. */
export function prizesOfPlaces(orderList: Folded[], ids: readonly number[]) {
  const fresh = ({ isOpenPrize, list }: GWResultGroup) =>
    groupOf(
      isOpenPrize,
      list.filter(({ oid }) => ids.includes(oid)),
    )
  const orders = orderList.map(order => ({ ...order, sidDataList: order.sidDataList.map(fresh) }))
  return prizesOf(orders.filter(({ sidDataList }) => sidDataList.some(({ list }) => list.length)))
}

/** Whether there is anything to celebrate. */
export const hasWon = ({ orderAllCouponMoney, orderAllGWBMoney, prizeData }: ReturnType<typeof prizesOf>) =>
  orderAllCouponMoney > 0 || orderAllGWBMoney > 0 || prizeData.spellGradeList.length > 0 || prizeData.prizePacketList.length > 0
