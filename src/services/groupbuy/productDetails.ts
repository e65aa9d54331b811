import { clsCall, notRefused, restCall, sent } from '@/core/answer'
import { getDBColStr, type Id } from '@/core/values'
import { firstPicture, type ListBody, type RawRow, rowsOf } from '../rows'

/** A product as its shop knows it, whatever group buy it is in. */
const storeProductOf = (row: RawRow) => ({
  productName: getDBColStr(row.productName),
  photo: firstPicture(getDBColStr(row.photos) || row.detailPhotos),
})
export const getStoreProductList = clsCall('getStoreProductList', {
  cls: 'product_goodtype',
  action: 'QueryProducts',
  label: '商品列表',
  paging: 'pSize',
  answer: (body: ListBody) => rowsOf(body).map(storeProductOf),
})

/** A specification of a product, or (`spec_type` above 0) a group of labels that go with it. Any field can be missing. */
export interface ProductSpecRow {
  id: Id
  productId: Id
  spec_type: number
  attributeOne: string
  attributeTwo: string
  photos: string
  spellprice: number
  /** 1: `stock` says how many are left. */
  ckstock: number
  stock: number
  labels: ProductLabelRow[] | null
}
interface ProductLabelRow {
  id: number
  lblname: string
  lblprice: number
  lblstock: number
  /** 1: only one of the group can be chosen. */
  lblsingle: number
}
const specsOf = ({ data }: { data: Partial<ProductSpecRow>[] | null }) => data ?? []

export const getGWProductDetail = clsCall('getGWProductDetail', {
  cls: 'product_goodtype',
  action: 'QuerySpellDetail',
  label: '获取商品规格',
  answer: specsOf,
})
/** The specifications of several products at once. */
export const getGWProductDetail2 = restCall('getGWProductDetail2', {
  path: 'app/productDetail/query-batch',
  label: '获取商品规格',
  record: sent<Id[]>(),
  success: notRefused,
  answer: specsOf,
})

/** A grade of a draw: `gradeNum` buyers win a red packet (in cents), goods or shopping coins (in hundredths), as `gradeType` says. */
export interface SpellGradeRow {
  /** 1 for the first prize. */
  gradeValue: number
  gradeType: number
  gradeNum: number
  gradeRedPacket: number
  productName: string
  productPhotos: string
  /** 0 in use. */
  invalid: number
}
/** The draw that a product has, with its grades. `id` is that of the group buy. */
export const getPMLottery = restCall('getPMLottery', {
  path: 'app/spell/select',
  label: '获取多等级抽奖信息',
  record: sent<{ id: number; companyId: number; productId: Id }>(),
  answer: ({ data }: { data: { totalNum: number; spellGradeList: Partial<SpellGradeRow>[] | null }[] | null }) => data?.[0],
})
