import type { ProductRow } from '../data/products'
import { matching, paged } from '../lists'
import type { Operations } from '../operation'

/** A product as its shop manages it. */
const managedRow = ({
  id,
  companyId,
  productName,
  photos,
  takeOut,
  sort,
  gstatus: status,
  productTypeId,
  spellprice: aprice,
}: ProductRow) => ({
  ...{ id, companyId, productName, photos, takeOut, sort, status, productTypeId },
  detailList: [{ specType: 0, status: 0, invalid: 0, priceVo: { aprice } }],
})

export const merchantProductOperations: Operations = {
  'POST app/product/selectList': {
    shop: 'companyId',
    answer(asked, { products }) {
      const { keyword = '' } = asked.params
      const fitting = matching(products, asked, { companyId: 'companyId', takeOut: 'takeOut', status: 'gstatus' })
      return paged(
        fitting.filter(({ productName }) => productName.includes(keyword.trim())),
        asked,
      ).map(managedRow)
    },
  },
}
