import { GWType } from '@/services/terms'
import { matching, paged } from '../lists'
import { type Operations, Whole } from '../operation'
import { kilometres, placeOf } from './shop'

/** Which group buys a link means: for new users, or for everybody. */
const kinds: Record<string, (goods: { type: number; receiveUser: number; totalNum: number }) => boolean> = {
  1: ({ type, receiveUser }) => type === GWType.forNewUsers || receiveUser === 1,
  2: ({ receiveUser, totalNum }) => receiveUser !== 1 && totalNum > 0,
}

export const shopListOperations: Operations = {
  'GET product/product/group': {
    answer(asked, { shops, products }) {
      const isWanted = kinds[asked.params.mark ?? ''] ?? (() => true)
      const offering = matching(shops, asked, { city: 'city' })
        .map(shop => ({ ...shop, goods: products.filter(goods => goods.companyId === shop.id && goods.gstatus === 0 && isWanted(goods)) }))
        .filter(({ goods }) => goods.length)
      const place = placeOf(asked)
      const inOrder = place ? offering.toSorted((a, b) => kilometres(place, a) - kilometres(place, b)) : offering
      return new Whole({ data: paged(inOrder, asked), total: asked.rows || offering.length })
    },
  },
}
