import { matching, paged } from '../lists'
import type { Operations } from '../operation'

export const merchantProductOperations: Operations = {
  'POST app/product/selectList': {
    shop: 'companyId',
    answer(asked, { products }) {
      const keyword = (asked.params.keyword ?? '').trim()
      const own = products.filter(({ invalid, productName }) => !invalid && productName.includes(keyword))
      const fitting = matching(own, asked, { companyId: 'companyId', takeOut: 'takeOut', status: 'status', productTypeId: 'productTypeId' })
      return paged(
        fitting.toSorted((a, b) => a.sort - b.sort),
        asked,
      )
    },
  },
}
