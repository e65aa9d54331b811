import { getDBColDecimal } from '@/core/values'
import { Prize, SaleMode } from '../terms'
import type { GWProductRow } from './gwProductRow'

// What a group buy promises.

/** A piece of a text. The template sets off what is strong; the rest may hold names that merchants have typed. */
export interface TextPart {
  text: string
  isStrong?: boolean
}
export const plainText = (parts: TextPart[]) => parts.map(({ text }) => text).join('')

interface Amounts {
  money: number
  coins: number
  name: string
}

const words = (text: string): TextPart[] => (text ? [{ text }] : [])
const amount = (value: number, unit: string): TextPart[] => [{ text: String(value), isStrong: true }, { text: unit }]
const amountIfAny = (value: number, unit: string) => (value > 0 ? amount(value, unit) : [])
const added = (...pieces: TextPart[][]) =>
  pieces.filter(piece => piece.length).flatMap((piece, at) => (at ? [{ text: '+' }, ...piece] : piece))

const prizeTexts: Record<number, (prize: Amounts) => TextPart[]> = {
  [Prize.money]: ({ money }) => amount(money, '元'),
  [Prize.coins]: ({ coins }) => amount(coins, '购物币'),
  [Prize.all]: ({ money, coins, name }) => added(amountIfAny(money, '元'), amountIfAny(coins, '枚'), words(name)),
  [Prize.coupon]: () => words('优惠券'),
}
const prizeText = (type: number, prize: Amounts) => prizeTexts[type]?.(prize) ?? []

function bigPrize({ mark, bigType, big_red_money, big_red_money_b, bigShoppingCoin, bigPrizeName }: GWProductRow) {
  const money = getDBColDecimal(big_red_money + big_red_money_b, 2)
  return mark === SaleMode.drawOfCoins ? amount(money, '购物币') : prizeText(bigType, { money, coins: bigShoppingCoin, name: bigPrizeName })
}
function smallPrize({ mark, smallType, small_red_money: money, smallShoppingCoin: coins, smallPrizeName: name }: GWProductRow) {
  if (mark === SaleMode.drawOfCoins) return amountIfAny(money, '购物币')
  // Some draws have no small prize.
  const isNothing = (smallType === Prize.money && money <= 0) || (smallType === Prize.coins && coins <= 0)
  return isNothing ? [] : prizeText(smallType, { money, coins, name })
}
function leastPrize(product: GWProductRow) {
  const prize = smallPrize(product)
  return prize.length && product.red_set === 1 ? [...words('最少'), ...prize] : prize
}

const bigKinds: Record<number, string> = { [Prize.money]: '红包', [Prize.coins]: '购物币', [Prize.dish]: '菜品' }

const descriptions = {
  /** The big prize */
  0: bigPrize,
  /** The small prize, and the least that it can be */
  1: smallPrize,
  10: leastPrize,
  /** What one draws for */
  3: ({ bigType }) => words(bigKinds[bigType] && `抽${bigKinds[bigType]}`),
  22: ({ bigType }) => words(bigKinds[bigType]),
  /** What comes with the purchase: how much, and what it is */
  20: ({ virtualType, actualAmount, couponId }) => (virtualType === 0 ? amountIfAny(actualAmount, '枚') : words(couponId && '一张')),
  21: ({ virtualType }) => words(virtualType === 0 ? '购物币' : '优惠券'),
} satisfies Record<number, (product: GWProductRow) => TextPart[]>

export const getGWDescribe = (kind: keyof typeof descriptions, product: GWProductRow): TextPart[] => descriptions[kind](product)
