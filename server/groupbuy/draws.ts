import { sumOf } from '@/core/money'
import { type Id, idOf } from '@/core/values'
import type { PeriodOrder, PrizeRow } from '../rows/places'
import type { SpellSetup, Terms } from '../rows/products'
import type { State } from '../state'
import { GWPrizeKind, GWType, isWonGoods, OrderStatus, Prize, SaleMode, WonPrize } from '@/services/terms'
import { valid } from '../lists'
import { cents } from '../wallet/ledger'
import { periodAt, termsOf } from './offers'

// Who wins what, as the shop has set it up.

type Outcome = Partial<PeriodOrder>
interface Round {
  terms: Terms
  /** Those that were drawn before, of so many. */
  drawn: PeriodOrder[]
  size: number
  /** What the buyer has paid for his place, in yuan. */
  paid: number
  luck: State['luck']
}

const goods = (type: number, prizeName: string, prizePhotos: string, productId: Id): PrizeRow => ({
  id: 0,
  type,
  money: 0,
  prizeCount: 1,
  isHx: 0,
  productId,
  prizeName,
  prizePhotos,
})
const amount = (type: number, money: number): PrizeRow[] => (money > 0 ? [{ ...goods(type, '', '', 0), money }] : [])
export const isGoods = ({ type }: PrizeRow) => isWonGoods(type)

// ---- Big and small prizes ----

type Size = 'big' | 'small'

/** In the random mode the big prize is the largest amount, and the others share what is left, each at least the smallest. */
function amountOf(size: Size, name: 'RedMoney' | 'ShoppingCoin', { terms: { setup }, drawn, luck }: Round): number {
  const [most, least] = [setup[`big${name}`], setup[`small${name}`]].map(cents)
  if (!setup.redSet || size === 'big') return setup[`${size}${name}`]
  const others = drawn.filter(({ isbc }) => !isbc)
  const paid = sumOf(others, ({ redmoneysm, prizes }) => cents(redmoneysm + (prizes[0]?.money ?? 0)))
  const rest = cents(setup[`total${name}`]) - most * setup.lotteryNum - paid
  const later = setup.successNum - others.length - 1
  const share = least + luck() * 2 * (rest / (later + 1) - least)
  // What is left has to be enough for those who come later, and no more than they can win.
  return Math.round(Math.max(least, Math.min(most, rest - least * later, Math.max(rest - most * later, share)))) / 100
}

const prize =
  (size: Size) =>
  (round: Round): Outcome => {
    const { product, setup } = round.terms
    const [kind, name, image] = [setup[`${size}Type`], setup[`${size}PrizeName`], setup[`${size}PrizeImage`] || product.photos]
    const won = { win: 1, isbc: Number(size === 'big') }
    if (kind === Prize.money) return { ...won, [size === 'big' ? 'redmoney' : 'redmoneysm']: amountOf(size, 'RedMoney', round) }
    const prizes = [
      ...(kind === Prize.all ? amount(WonPrize.money, setup[`${size}RedMoney`]) : []),
      ...(kind === Prize.coins || kind === Prize.all ? amount(WonPrize.coins, amountOf(size, 'ShoppingCoin', round)) : []),
      ...(kind === Prize.all && (name || setup[`${size}PrizeImage`]) ? [goods(WonPrize.goods, name, image, product.id)] : []),
      ...(kind === Prize.dish ? [goods(WonPrize.dish, name, image, idOf(setup[`${size}ProductId`]))] : []),
    ]
    return { ...won, prizes, coupon: Number(kind === Prize.coupon) }
  }

// ---- Types of group buys ----

/** The lucky ones are known by the field that is named. */
interface Draw {
  lucky: 'win' | 'isbc'
  count: (setup: SpellSetup) => number
  forLucky: (round: Round) => Outcome
  forOthers: (round: Round) => Outcome
}

const bigPrize: Draw = { lucky: 'isbc', count: ({ lotteryNum }) => lotteryNum, forLucky: prize('big'), forOthers: prize('small') }
const moneyBack: Draw = { ...bigPrize, forLucky: round => ({ win: 1, isbc: 1, retmoney: round.paid }) }
const goodsForSome: Draw = {
  lucky: 'win',
  count: ({ successNum }) => successNum,
  forLucky: () => ({ win: 1 }),
  forOthers: round => ({ ostatus: OrderStatus.refunded, redmoneysm: round.terms.setup.couponMoney }),
}
const draws: Record<number, Draw> = { 4: moneyBack, 6: moneyBack, 12: bigPrize, 13: bigPrize, 14: bigPrize, 15: bigPrize, 19: bigPrize }

/** There are as many of each grade as promised. Where fewer take part, the higher ones are given first. */
function gradeOf({ terms: { setup, product }, drawn, size, luck }: Round): Outcome {
  const grades = valid(setup.spellGradeList).toSorted((a, b) => a.gradeValue - b.gradeValue)
  let lot = luck() * (size - drawn.length)
  const won = grades.find(({ gradeValue, gradeNum }) => {
    lot -= gradeNum - drawn.filter(({ grade }) => grade === gradeValue).length
    return lot < 0
  })
  if (!won) return { win: 1 }
  const { gradeValue, gradeType, gradeRedPacket, productName, productPhotos } = won
  const isFirst = gradeValue === 1
  const what =
    gradeType === GWPrizeKind.goods
      ? { prizes: [goods(WonPrize.goods, productName, productPhotos, product.id)] }
      : { [isFirst ? 'redmoney' : 'redmoneysm']: gradeRedPacket / 100 }
  return { win: 1, isbc: Number(isFirst), grade: gradeValue, ...what }
}

/** All have the same chance, and in the end there are as many lucky ones as promised. */
export function outcomeOf(round: Round): Outcome {
  const { terms, drawn, size, luck } = round
  if (terms.setup.type === GWType.grades) return gradeOf(round)
  const draw = draws[terms.setup.type] ?? goodsForSome
  const left = draw.count(terms.setup) - drawn.filter(place => place[draw.lucky] === 1).length
  return luck() * (size - drawn.length) < left ? draw.forLucky(round) : draw.forOthers(round)
}

// ---- What it comes to ----

export const gradeWon = ({ grade }: PeriodOrder, { setup }: Terms) =>
  valid(setup.spellGradeList).find(({ gradeValue }) => gradeValue === grade)

/** Whether the amounts of a place are shopping coins. What is listed among its prizes says so itself. */
export const isInCoins = (place: PeriodOrder, terms: Terms) =>
  terms.product.mark === SaleMode.drawOfCoins || gradeWon(place, terms)?.gradeType === GWPrizeKind.coins

/** In yuan, and in shopping coins. */
export function winnings(place: PeriodOrder, terms: Terms) {
  const sum = (kind: number, packet: number) =>
    sumOf([packet, ...place.prizes.filter(({ type }) => type === kind).map(({ money }) => money)], cents) / 100
  const packet = place.redmoney + place.redmoneysm
  const inCoins = isInCoins(place, terms)
  return { money: sum(WonPrize.money, inCoins ? 0 : packet), coins: sum(WonPrize.coins, inCoins ? packet : 0) }
}

/** Some shops look at who has won the big prize before they release its money. Coins and goods never wait for that. */
export function isReleasedByHand(place: PeriodOrder, state: State): boolean {
  const terms = termsOf(periodAt(place.periodsid, state), state)
  return terms.setup.periodsSwitch === 1 && place.isbc === 1 && winnings(place, terms).money > 0
}

/** What draws have brought, the big prizes and the small ones. */
export function wonBy(places: PeriodOrder[], state: State) {
  const won = places.map(place => ({ isBig: place.isbc === 1, ...winnings(place, termsOf(periodAt(place.periodsid, state), state)) }))
  const of = (name: 'money' | 'coins', wanted: boolean) =>
    sumOf(
      won.filter(({ isBig }) => isBig === wanted),
      place => place[name],
    )
  const coins = { shoppingCoinMoney: of('coins', true), shoppingCoinMoneySm: of('coins', false) }
  return { redmoney: of('money', true), redmoneysm: of('money', false), ...coins }
}
