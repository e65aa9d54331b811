import { restCall } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, firstPicture, type ListBody, listOf, money, type RawRow } from '../rows'

/** A product as its shop manages it. It costs what the cheapest of its specifications does. */
export type MerchantProduct = ReturnType<typeof productOf>
const productOf = (row: RawRow) => ({
  ...fields(row, ['id', 'productName'], getDBColStr),
  ...fields(row, ['companyId', 'takeOut', 'sort', 'status'], getDBColInt),
  photo: firstPicture(row.photos),
  price: priceOf(listOf(row.detailList)),
})
function priceOf(specs: RawRow[]): number {
  const sold = specs.filter(spec => ['specType', 'status', 'invalid'].every(name => getDBColInt(spec[name]) === 0))
  const prices = sold.map(({ priceVo }) => money((priceVo as RawRow | null)?.aprice)).filter(price => price > 0)
  return prices.length ? Math.min(...prices) : 0
}

/** What a shop sells at `takeOut`: 0 at the shop, 1 take-away, 2 cash register. `status` 0 is on sale. */
export const getPMProductList = restCall('getPMProductList', {
  path: 'app/product/selectList',
  method: 'POST',
  label: '查询商品列表',
  paging: 'pageSize',
  answer: (body: ListBody) => listOf(body.data).map(productOf),
})
