/*
 * Answers the list of shops with group buys, each with its goods. The mark picks the goods and the
 * city the shops; a shop left without goods drops out. What remains is sorted by distance if a
 * place is known, then turned into what clients are told, and paged.
 */
import { GWType } from '@/services/terms'
import { matching, paged } from '../lists'
import { type Operations, Whole } from '../operation'
import { listedOffers, toldOf } from '../groupbuy/offers'
import { kilometres, placeOf, shopToldOf } from './shop'

/** Which group buys a link means: for new users, or for everybody. */
const kinds: Record<string, (goods: { type: number; receiveUser: number; totalNum: number }) => boolean> = {
  // The two kinds can overlap: goods of type forNewUsers with receiveUser 0 and totalNum 5 pass
  // both tests.
  1: ({ type, receiveUser }) => type === GWType.forNewUsers || receiveUser === 1,
  2: ({ receiveUser, totalNum }) => receiveUser !== 1 && totalNum > 0,
}

export const shopListOperations: Operations = {
  'GET product/product/group': {
    answer(asked, state) {
      const products = listedOffers(state).filter(({ business }) => !business)
      // A missing or unknown mark lets all these products through.
      const isWanted = kinds[asked.params.mark ?? ''] ?? (() => true)
      const offering = matching(state.shops, asked, { city: 'city' })
        .map(shop => ({ ...shop, goods: products.filter(goods => goods.companyId === shop.id && isWanted(goods)) }))
        .filter(({ goods }) => goods.length)
      const place = placeOf(asked)
      const inOrder = place ? offering.toSorted((a, b) => kilometres(place, a) - kilometres(place, b)) : offering
      const told = inOrder.map(shop => ({ ...shopToldOf(shop), goods: shop.goods.map(toldOf) }))
      return new Whole({ data: paged(told, asked), total: asked.rows || offering.length })
    },
  },
}
