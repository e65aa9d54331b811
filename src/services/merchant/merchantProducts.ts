import { broughtData, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Outcome, WantedPage } from '@/core/outcome'
import { getSysImgUrl, getSysRelativeImgUrl } from '@/core/pictures'
import type { Value } from '@/core/query'
import { getDBColInt, getDBColStr, getNumListByStr } from '@/core/values'
import { fields, type ListBody, listOf, money, pathsOf, type RawRow } from '../rows'
import { detailOf, firstPhoto, lowestPrice, type ProductDetail, specCount } from './productSpecs'
import { setupBody, setupOf, type SpellSetup } from './productSetups'

// ---- The shop's list ----

/** A product in the list of its shop. It costs what the cheapest of its specifications does. */
export type PMProductRow = ReturnType<typeof dowithCommonGetPMProductList>[number]
const rowOf = (row: RawRow) => ({
  ...fields(row, ['id', 'productName', 'productTypeId', 'productTypeName'], getDBColStr),
  ...fields(row, ['companyId', 'takeOut', 'sort', 'status'], getDBColInt),
  photo: firstPhoto(row.photos),
  dfSpecCnt: specCount(row.detailList),
  price: lowestPrice(row.detailList),
  productTypeIdList: getNumListByStr(getDBColStr(row.productTypeId), ','),
  productTypeNameList: getDBColStr(row.productTypeName).split(',').filter(Boolean),
})
/** Numbers the rows of a page, and ticks those that are selected: in mode 2 any of `selected`, otherwise the one that is meant. */
export const dowithCommonGetPMProductList = (
  rows: RawRow[],
  pageSize: number,
  pageIndex: number,
  mode = 0,
  selected: readonly string[] = [],
  current = '',
) =>
  rows.map(rowOf).map((row, at) => ({
    ...row,
    index: (pageIndex - 1) * pageSize + at + 1,
    isSel: mode === 2 ? selected.includes(row.id) : current !== '' && current === row.id,
  }))

const selectProducts = restCall('getPMProductList', {
  path: 'app/product/selectList',
  method: 'POST',
  label: '查询商品列表',
  paging: 'pageSize',
  success: broughtData,
  answer: ({ data }: ListBody) => listOf(data),
})
/** What a shop sells at `takeOut`: 0 at the shop, 1 take-away, 2 the till. `status` 0 is on sale. */
export const getPMProductList = ownCall(
  'getPMProductList',
  async (wanted: Readonly<Record<string, Value | undefined>>, page: WantedPage): Promise<Outcome<PMProductRow[]>> => {
    const { data, failure } = await ask(selectProducts, wanted, page)
    return failure ? { failure } : { data: dowithCommonGetPMProductList(data, page.size, page.index) }
  },
)

// ---- One product with all that belongs to it ----

/** A product as its merchant edits it. `id` is empty until it is saved. */
export type MerchantProduct = Omit<ReturnType<typeof merchantProductOf>, 'detailList'> & { detailList: ProductDetail[] }
export const merchantProductOf = (row: RawRow) => ({
  // `address` is the shop's own number for it, `remark` markup.
  ...fields(row, ['id', 'productName', 'address', 'couponId', 'remark'], getDBColStr),
  // With `productAttribute` 1 it stands for coins or (`virtualType` 1) a coupon. `mark` says how it is sold: 0 draw, 1 package, 2 directly.
  ...fields(row, ['companyId', 'promotionSwitch', 'productAttribute', 'virtualType', 'mark', 'status', 'takeOut', 'sort'], getDBColInt),
  actualAmount: money(row.actualAmount),
  productTypeIdList: getNumListByStr(getDBColStr(row.productTypeId), ','),
  photosList: pathsOf(row.photos).map(getSysImgUrl),
  introductionImgs: pathsOf(row.detailPhotos).map(getSysImgUrl),
  // What belongs to it doesn't say so by itself.
  detailList: listOf(row.detailList).map(detail => detailOf({ ...detail, companyId: row.companyId, productId: row.id })),
  spellList: listOf(row.spellList).map(setup => setupOf({ ...setup, companyId: row.companyId, productId: row.id })),
})
const pathList = (addresses: string[]) => addresses.map(getSysRelativeImgUrl).join()
const productBody = ({ productTypeIdList, photosList, introductionImgs, spellList, ...product }: MerchantProduct) => ({
  ...product,
  productTypeId: productTypeIdList.join(),
  photos: pathList(photosList),
  detailPhotos: pathList(introductionImgs),
  invalid: 0,
  spellList: spellList.map(setupBody),
})

/** The one with this `id`, if there is such a one. */
export const getSinglePMProduct = restCall('getSinglePMProduct', {
  path: 'app/product/selectInfo',
  label: '查询商品',
  answer: ({ data }: { data: RawRow | null }) => data && merchantProductOf(data),
})

const insertProduct = restCall('addPMProductInfo', {
  path: 'app/product/save',
  label: '新增商品',
  record: sent<ReturnType<typeof productBody>>(),
  answer: ({ data }: { data: unknown }) => getDBColStr(data),
})
const changeProduct = restCall('updatePMProduct', {
  path: 'app/product/update',
  label: '修改商品',
  record: sent<ReturnType<typeof productBody>>(),
  answer: () => null,
})
/** Saves a new product, whole. */
export const addPMProductInfo = ownCall('addPMProductInfo', (product: MerchantProduct) => ask(insertProduct, productBody(product)))
/** Saves what a product says of itself. Its specifications and setups are saved where they are edited. */
export const updatePMProduct = ownCall('updatePMProduct', (product: MerchantProduct) =>
  ask(changeProduct, productBody({ ...product, detailList: [] as ProductDetail[], spellList: [] as SpellSetup[] })),
)
export const delPMProductInfo = restCall('delPMProductInfo', {
  path: 'app/product/delete',
  method: 'POST',
  label: '删除商品',
  answer: () => null,
})
/** `status` 0 puts it on the shelf, 1 takes it off. */
export const udShelfPMProductInfo = restCall('udShelfPMProductInfo', {
  path: 'app/product/updateStatus',
  method: 'POST',
  label: '上下架商品',
  answer: () => null,
})

// ---- Several at once ----

/** Moves the product `startId` to the place of `endId`. `list` has all between the two with their numbers, as they were. */
export const sortPMProductInfo = restCall('sortPMProductInfo', {
  path: 'app/product/updateSort',
  label: '排序商品',
  record: sent<{ startId: string; endId: string; list: { id: string; sort: number }[] }>(),
  answer: () => null,
})
/** The highest number in a class, `productTypeId`: a new product comes behind it. */
export const getPMClassPrdMaxSort = restCall('getPMClassPrdMaxSort', {
  path: 'app/product/selectSort',
  method: 'POST',
  label: '获取商品分类最大商品序号',
  answer: ({ data }: { data: unknown }) => getDBColInt(data),
})
/** Copies products of the main type `startTakeOut` to `endTakeOut`, and there into a class if one is named (`productTypeId`). */
export const importPMProductList = restCall('importPMProductList', {
  path: 'app/product/importProductBatch',
  label: '导入商品',
  callback: 'dowithImportPMProductList2',
  record: sent<string[]>(),
  answer: () => null,
})
