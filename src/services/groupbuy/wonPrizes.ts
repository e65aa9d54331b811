import { GWPrizeKind, isWonGoods, WonPrize } from '../terms'
import { accAdd, sumOf } from '@/core/money'
import { numToChinese } from '@/core/numerals'
import type { Id } from '@/core/values'

// What a draw has brought: the prizes of a period, or of an order.

/** One prize of a drawn period. */
export interface PeriodPrize {
  /** A `WonPrize`. */
  sprizeType: number
  gradeRedPacket: number
  productName: string
  productPhotos: string
  productId: Id
  prizeCount: number
}
/** A grade that was won. */
export interface SpellGrade {
  gradeValue: number
  gradeStrValue: string
  /** A `GWPrizeKind`. */
  gradeType: number
  gradeRedPacket: number
  productName: string
  productPhotos: string
  /** 1 once it was handed out. */
  gradeHXstat: number
}
/** Money, coins or a coupon. */
export interface RedPacketEntry {
  /** A `GWPrizeKind`. */
  prizeType: number
  /** 1: the big prize. */
  isbc?: number
  orderAllCouponMoney: number
}
export interface PrizePacketEntry {
  /** A `GWPrizeKind`: goods, or a dish that was bought for a yuan. */
  prizeType: number
  productName: string
  productPhotos: string
  productId: Id
  prizeCount: number
  /** Only the draw gives these goods to a buyer, but he has paid for them. */
  isBought?: boolean
}
interface OrderPrizes {
  spellGradeList?: readonly SpellGrade[] | null
  redPacketList?: readonly RedPacketEntry[] | null
  prizePacketList?: readonly PrizePacketEntry[] | null
}
type List<Entry> = readonly Entry[] | null | undefined

/** What the wheel of a draw stops at: nothing, the big prize, a smaller one, goods beside money, several packets of money, goods alone. */
export const drawResult = { none: -1, big: 0, small: 1, mixed: 2, several: 3, goods: 4 } as const

/** The prizes of a paid order, the first grade first, and what its draw shows of them. An order that is alone knows by itself what it has won. */
const { money, coins, coupon } = GWPrizeKind
export function getOrderGWType(
  { orderList }: { orderList: readonly { isbc: number }[] },
  redPackets: List<RedPacketEntry>,
  grades: List<SpellGrade>,
  prizes: List<PrizePacketEntry>,
) {
  const redPacketList = redPackets ?? []
  const spellGradeList = [...(grades ?? [])].sort((one, other) => one.gradeValue - other.gradeValue)
  const prizePacketList = prizes ?? []
  const sizeOf = ({ isbc }: { isbc?: number }) => (isbc === 1 ? drawResult.big : drawResult.small)

  function shown() {
    if (orderList.length === 1) return sizeOf(orderList[0])
    const isGoods = ({ gradeType }: SpellGrade) => gradeType === GWPrizeKind.goods
    if (prizePacketList.length || spellGradeList.some(isGoods))
      return redPacketList.length || !spellGradeList.every(isGoods) ? drawResult.mixed : drawResult.goods
    if (redPacketList.length > 1) return drawResult.several
    const [packet] = redPacketList
    return packet && [money, coins, coupon].includes(packet.prizeType) ? sizeOf(packet) : drawResult.none
  }
  return { curTypeID: shown(), spellGradeList, redPacketList, prizePacketList }
}

/** Of the entries that are alike one is left, a new one, where the first stood. */
export function merged<Entry extends object>(
  list: List<Entry>,
  likeness: (entry: Entry) => unknown[],
  add: (sum: Entry, entry: Entry) => Partial<Entry>,
) {
  const sums = new Map<string, Entry>()
  for (const entry of list ?? []) {
    const key = likeness(entry).join('\n')
    const sum = sums.get(key)
    sums.set(key, sum ? { ...sum, ...add(sum, entry) } : { ...entry })
  }
  return [...sums.values()]
}

const goodsOf = ({ productName, productPhotos, productId }: Pick<PeriodPrize, 'productName' | 'productPhotos' | 'productId'>) => [
  productName,
  productPhotos,
  productId,
]
const isGoods = ({ sprizeType }: PeriodPrize) => isWonGoods(Number(sprizeType))

export const getUniqueGWSIDPrizeList = (list: List<PeriodPrize>) =>
  merged(
    list,
    prize => [prize.sprizeType, ...goodsOf(prize)],
    (sum, prize) =>
      isGoods(prize)
        ? { prizeCount: accAdd(sum.prizeCount, prize.prizeCount) }
        : { gradeRedPacket: accAdd(sum.gradeRedPacket, prize.gradeRedPacket) },
  )

export const getUniqueOrderGWPrizeList = (list: List<PrizePacketEntry>) =>
  merged(
    list,
    prize => [prize.prizeType, ...goodsOf(prize)],
    (sum, prize) => ({ prizeCount: accAdd(sum.prizeCount, prize.prizeCount) }),
  )

/** Counts grades that are alike. Mode 0 doesn't mind whether they were handed out. */
export const getCobinNumSpellGradeList = (list: List<SpellGrade>, mode: number) =>
  merged(
    (list ?? []).map(grade => ({ ...grade, cnt: 1 })),
    grade => [grade.gradeType, grade.gradeValue, grade.gradeRedPacket, grade.productName, grade.productPhotos, mode && grade.gradeHXstat],
    sum => ({ cnt: sum.cnt + 1 }),
  )

const winnings = (money: number, coins: number, goods: string) =>
  [money > 0 && `${money}元红包`, coins > 0 && `${coins}枚`, goods].filter(Boolean).join('+')

export function getGWSIDPrizeListDescribe(list: List<PeriodPrize>): string {
  const prizes = list ?? []
  const won = (kind: number) =>
    sumOf(
      prizes.filter(prize => Number(prize.sprizeType) === kind),
      prize => prize.gradeRedPacket,
    )
  const goods = prizes.filter(isGoods).map(({ productName, prizeCount }) => `${productName}x${prizeCount}`)
  return winnings(won(WonPrize.money), won(WonPrize.coins), goods.join('+'))
}

/** Mode 0 tells all, any other the goods alone. Style 1 writes 杯x2, any other 杯二个. */
export function getOrderGWPrizeDescribe(prizes: OrderPrizes | null | undefined, mode: number, style = 1): string {
  const { spellGradeList, redPacketList, prizePacketList } = prizes ?? {}
  const counted = (name: string, count: number) => name + (style === 1 ? `x${count}` : `${numToChinese(count)}个`)
  const goods = [
    ...getCobinNumSpellGradeList(spellGradeList, 0)
      .filter(({ gradeType }) => gradeType === GWPrizeKind.goods)
      .map(({ productName, cnt }) => counted(productName, cnt)),
    ...getUniqueOrderGWPrizeList(prizePacketList)
      .filter(({ prizeType }) => prizeType === GWPrizeKind.goods || prizeType === GWPrizeKind.dish)
      .map(({ productName, prizeCount }) => counted(productName, prizeCount)),
  ].join('+')
  if (mode !== 0) return goods
  const won = (kind: number) =>
    sumOf(
      (redPacketList ?? []).filter(({ prizeType }) => prizeType === kind),
      ({ orderAllCouponMoney }) => orderAllCouponMoney,
    )
  return winnings(won(GWPrizeKind.money), won(GWPrizeKind.coins), goods)
}
