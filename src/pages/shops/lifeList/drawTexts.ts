/*
 * Turns a product into the two rows of text that announce its draw. The type of the product picks
 * a function from `draws`, which answers loose pieces: strings, numbers, ready parts or lists of
 * them. `partsOf` then brings these into one flat list of parts, so the functions needn't care
 * about gaps.
 */
import { numToChinese } from '@/core/numerals'
import { getGWDescribe, type TextPart } from '@/services/groupbuy/gwDescribe'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { GWPrizeKind, isAmount } from '@/services/terms'

type Parts = readonly (TextPart | TextPart[] | string | number)[]
type Draw = (product: GWProductRow) => { left: Parts; right?: Parts }

function bigPrize(product: GWProductRow) {
  const small = getGWDescribe(1, product)
  // Without a small prize the right side is empty as a whole, or 小奖 and 起 would stand there with
  // nothing between them.
  return {
    left: [product.totalNum, '单必有', product.lotteryNum, '单中大奖', getGWDescribe(0, product)],
    right: small.length ? ['小奖', small, '起'] : [],
  }
}
const special: Draw = ({ totalNum, successNum }) => ({
  left: [totalNum, '单必有', successNum, '单中特价引流团'],
  right: ['未抽中退费发红包'],
})

/** The texts of a draw, by the type of its group buy. */
const draws: Record<number, Draw> = {
  8: special,
  9: special,
  12: bigPrize,
  13: bigPrize,
  14: bigPrize,
  15: bigPrize,
  // An empty list keeps the row blank. Leaving the type out of the table would show `listAlertStr`
  // instead.
  16: () => ({ left: [] }),
  17: () => ({ left: [] }),
  18({ totalNum, gradeNum, gradeCnValue, gradeType, gradeRedPacket, gradeProductName }) {
    const start = [totalNum, '单必有', gradeNum, '单中', gradeCnValue, '等奖']
    // A prize that is no amount is named by its product, and the right side stays empty.
    if (!isAmount(gradeType)) return { left: [...start, gradeProductName] }
    const amount = { text: String(gradeRedPacket), isStrong: true }
    return { left: [...start, gradeType === GWPrizeKind.coins ? '购物币' : '红包', amount, '元'], right: ['人人有奖'] }
  },
  19: product => ({
    left: [
      product.spellGroupPrice > 0 ? numToChinese(product.spellGroupPrice) : '',
      '元兑换',
      getGWDescribe(20, product),
      getGWDescribe(21, product),
    ],
    right: ['转发视频', getGWDescribe(3, product)],
  }),
}

/**
 * Empty texts are dropped after the numbers have become strings, so a 0 stays as "0" while ''
 * disappears.
 */
const partsOf = (parts: Parts = []): TextPart[] =>
  parts.flatMap(part => (typeof part === 'object' ? part : { text: String(part) })).filter(({ text }) => text)

/** What the draw of a product brings, as it stands above it on the menu. Amounts stand out. */
export function drawTextsOf(product: GWProductRow) {
  const { left, right } = draws[product.type]?.(product) ?? { left: [product.listAlertStr] }
  return { left: partsOf(left), right: partsOf(right) }
}
