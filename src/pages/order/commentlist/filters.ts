import { sumOf } from '@/core/money'
import { getDBColInt } from '@/core/values'
import type { CommentData } from '@/services/order/reviews'

const newest = { orderby: 'id desc' }
/** The tabs above the reviews, with what each asks the server for. */
export const filters = [
  { text: '全部', wanted: { orderby: 'productEvaluate desc,havePic desc,id desc' } },
  { text: '最新', wanted: newest },
  { text: '好评', wanted: { productEvaluate: '4,5', ...newest } },
  { text: '中评', wanted: { productEvaluate: '3', ...newest } },
  { text: '差评', wanted: { productEvaluate: '1,2', ...newest } },
  { text: '有图', wanted: { havePic: 1, ...newest } },
]

/** How many reviews the tabs have. What an answer does not tell keeps its number. */
export function countsOf({ countmap, evaluatemaplist, picmap }: CommentData) {
  const withStars = (...stars: number[]) =>
    sumOf(evaluatemaplist ?? [], ({ productEvaluate, c }) => (stars.includes(getDBColInt(productEvaluate)) ? getDBColInt(c) : 0))
  return {
    ...(countmap && { 全部: getDBColInt(countmap.c) }),
    ...(evaluatemaplist?.length && { 好评: withStars(4, 5), 中评: withStars(3), 差评: withStars(1, 2) }),
    ...(picmap && { 有图: getDBColInt(picmap.c) }),
  }
}
