import { ShopType } from '@/services/terms'
import type { Operations } from '../operation'

/** The city in which a user looks for shops, and what there is in it. */
export const cityOperations: Operations = {
  'GET companyMsgType/list/byCompany': {
    // The map counts what it lists: local shops that are open.
    answer({ params: { city } }, { shops, shopTypes }) {
      const listed = shops.filter(shop => shop.city === city && shop.shopType === ShopType.local && !shop.business)
      return shopTypes
        .map(({ id, name }) => ({ id, name, numner: listed.filter(({ typeId }) => typeId === id).length }))
        .filter(({ numner }) => numner)
    },
  },
  // A guest's choice is not kept: the client knows it.
  'stone_CompanyMsgRedis/setCity': {
    owner: 'userId?',
    answer: ({ params, userId }, { cities }) => void (userId && cities.set(userId, params.city ?? '')),
  },
  'stone_CompanyMsgRedis/queryCity': {
    owner: 'userId?',
    answer: ({ userId }, { cities }) => ({ data: cities.has(userId) ? { city: cities.get(userId) } : null }),
  },
}
