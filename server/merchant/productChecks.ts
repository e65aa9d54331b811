import { coinsIn, pricesIn } from '../groupbuy/offers'
import { refuse } from '../operation'
import { plainGrade, plainSetup, type Product } from '../rows/products'

// What a merchant can't sell, whatever his client lets him type. What was left empty counts as 0.

type Given = Readonly<Record<string, unknown>>

const isCount = (value: number) => Number.isInteger(value) && value >= 0 && value < 1_000_000
const isYuan = (value: number) => value >= 0 && value < 1_000_000 && Math.abs(value * 100 - Math.round(value * 100)) < 1e-6

const numbers: [name: string, word: string, isPossible: (value: number) => boolean][] = [
  ['price', '零售价', isYuan],
  ['aprice', '售价', isYuan],
  ['cprice', '供货价', isYuan],
  ['lblPrice', '加价', isYuan],
  ['actualAmount', '购物币数额', isYuan],
  ['stock', '库存', isCount],
  ['lblStock', '库存', isCount],
]
/** The prices and stocks of a product, or of what belongs to it. */
export function checkNumbers(given: unknown) {
  const record = (given ?? {}) as Given
  for (const [name, word, isPossible] of numbers) if (!isPossible(Number(record[name] ?? 0))) refuse(`“${word}”有误，请重新填写`)
}

const terms = Object.entries({ ...plainSetup, ...plainGrade }).filter(([, usual]) => typeof usual === 'number')
/** How many win how much: of a draw, or of a grade. */
export function checkTerms(given: Given) {
  const isPossible = ([name]: (typeof terms)[number]) => Number(given[name] ?? 0) >= 0 && Number(given[name] ?? 0) < 1_000_000_000
  if (!terms.every(isPossible)) refuse('抽奖设置中的数值有误，请重新填写')
}

/** A product keeps something to buy, also while it is off the shelf, and brings no more coins than are paid for. */
export function checkSale(product: Product) {
  const prices = pricesIn(product.detailList).map(({ aprice }) => aprice)
  if (!prices.length) refuse('商品至少要有一个在售规格')
  if (coinsIn(product) > Math.min(...prices)) refuse('购物币数额不能超过售价')
}
