/*
 * Answers two questions about the goods of shops: which draws to show, and how many promoted goods
 * a user has bought at a shop today. Both only read the state. The first narrows the listed
 * offers, joins each to its shop, sorts and trims them; the second checks who is asking, then sets
 * the sum of today's order lines beside the shop's promotionNum.
 */
import { sumOf } from '@/core/money'
import { WriteOffType } from '@/services/terms'
import { listedOffers } from '../groupbuy/offers'
import { paged, picked } from '../lists'
import { type Asked, onlyFor, type Operations, refuse } from '../operation'
import type { State } from '../state'
import { timeText } from '../time'
import { kilometres, placeOf } from './shop'

const hotFacts = [
  ...['id', 'sid', 'gid', 'type', 'receiveUser', 'mark', 'totalNum', 'periods', 'recommend', 'ccnt', 'productName', 'photos'],
  ...['spellGroupPrice', 'allCouponMoney', 'label', 'number'],
]
/** What shops serve with a draw, near ones first, else those that sell best. The client shows them as they come. */
function hotProducts(asked: Asked, state: State) {
  const place = placeOf(asked)
  const near = listedOffers(state)
    .filter(product => product.totalNum > 0 && product.write_off_type === WriteOffType.atShop && !product.business)
    .map(product => {
      // Each product needs its shop in the state: without one, reading `lable` below throws and
      // the whole answer fails.
      const shop = state.shops.find(({ id }) => id === product.companyId)!
      const [photo] = product.photos.split(',')
      // With no place each number is 0, so the sort ties on distance and ccnt decides: 9 comes
      // before 5.
      return { ...product, photos: photo, label: shop.lable, number: place ? kilometres(place, shop) : 0 }
    })
    .toSorted((a, b) => a.number - b.number || b.ccnt - a.ccnt)
  // The cut to 20 comes before the paging, so no page reaches beyond the first 20 rows.
  return paged(
    near.slice(0, 20).map(row => picked(row, hotFacts)),
    asked,
  )
}

/** How much of a shop's promoted goods a user has ordered today. */
function promotedToday(userId: number, companyId: number, { orders, products }: State): number {
  const today = timeText(new Date()).slice(0, 10)
  // Order lines hold product_id as text, so the ids become strings: the number 7 would never match
  // '7'. The switch counts as it stands now, not as it stood when the order was made.
  const promoted = products.filter(({ promotionSwitch }) => promotionSwitch === 1).map(({ id }) => String(id))
  const lines = orders
    .filter(order => order.userId === userId && order.companyId === companyId && order.create_date.startsWith(today))
    .flatMap(({ lines }) => lines)
    .filter(({ product_id }) => promoted.includes(product_id))
  return sumOf(lines, ({ number }) => number)
}

export const shopGoodsOperations: Operations = {
  'GET product/offline/product': { answer: hotProducts },
  // At a table the same counts: the limit is one for the day.
  'POST app/product/queryPromotionProductBuyCount': {
    role: 'personal',
    answer(asked, state) {
      const { userId, companyId } = asked.body as { userId: number; companyId: number }
      onlyFor(userId, asked)
      const { promotionNum } = state.shops.find(({ id }) => id === companyId) ?? refuse('没有这家门店')
      const buyNum = promotedToday(userId, companyId, state)
      return { promotionNum, buyNum, otherBuyNum: buyNum }
    },
  },
}
