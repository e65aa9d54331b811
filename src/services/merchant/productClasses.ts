import { restCall, sent } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, type RawRow } from '../rows'
import { savingCall } from './savingCall'

/** A class of a shop's products. Each belongs to a main type, `takeOut`: 0 at the shop, 1 take-away, 2 the till. */
export type ProductClass = ReturnType<typeof classOf>
const classOf = (row: RawRow) => ({
  ...fields(row, ['id', 'companyId', 'takeOut', 'sort', 'parentId'], getDBColInt),
  productTypeName: getDBColStr(row.productTypeName),
  /** 1 in use, 0 removed. */
  status: getDBColInt(row.status),
})

/** Those of the shop `companyId` for a main type. */
export const getPMClassList = restCall('getPMClassList', {
  path: 'app/productType/queryList',
  label: '查询商品分类',
  answer: ({ data }: ListBody) => listOf(data).map(classOf),
})
/** How many products with a `status` a shop has in a main type, or in one of its classes (`productTypeId`). */
export const getPMClassProductCount = restCall('getPMClassProductCount', {
  path: 'app/productType/selectNum',
  label: '查询商品分类商品数量',
  answer: ({ data }: { data: RawRow | null }) => getDBColInt(data?.totalNum),
})
export const savePMClassList = savingCall('savePMClassList', {
  label: '保存商品分类',
  paths: ['app/productType/save', 'app/productType/update'],
  isNew: ({ id }: ProductClass) => id <= 0,
  body: row => row,
})
/** `status` 0 removes a class. */
export const udShelfPMClassList = restCall('udShelfPMClassList', {
  path: 'app/productType/updateStatus',
  method: 'POST',
  label: '上下架商品分类',
  answer: () => null,
})
export const sortPMClassList = restCall('sortPMClassList', {
  path: 'app/productType/updateSort',
  label: '排序商品分类',
  record: sent<{ id: number; sort: number }[]>(),
  answer: () => null,
})
/** Copies classes, their `ids` joined by commas, to the main type `takeOut`. */
export const inputPMClassList = restCall('inputPMClassList', {
  path: 'app/productType/import',
  method: 'POST',
  label: '导入商品分类',
  answer: () => null,
})
