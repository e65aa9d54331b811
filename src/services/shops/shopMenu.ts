import { clsCall, restCall } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, rowsOf } from '../rows'

/** What a shop sells is sorted into types of its own. One with `show` 2 holds what is promoted. */
export const getStoreProductTypeList = clsCall('getStoreProductTypeList', {
  cls: 'product_goodtype',
  action: 'QueryTypes',
  label: '商品分类',
  answer: (body: ListBody) =>
    rowsOf(body).map(row => ({ ...fields(row, ['id', 'sort', 'show'], getDBColInt), productTypeName: getDBColStr(row.productTypeName) })),
})
export type ShopProductType = { id: number; sort: number; show: number; productTypeName: string }

/** In how many minutes the shop's dishes are with a user who is at `lat` and `lon`. */
export const getShopTakeAwayTime = restCall('getShopTakeAwayTime', {
  path: 'companyMsg/getMin',
  label: '获取外卖配送时间',
  answer: ({ data }: { data?: unknown }) => getDBColInt(data),
})
