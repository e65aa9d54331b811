import { clsQuery, type Extra } from '@/core/query'
import { type OldApiResponse, postCommonClsAPI, type RestResponse } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'
import { pendingPost } from './rest'

/** A specification of a product, or (`spec_type` above 0) a group of labels that go with it. Any field can be missing. */
export interface ProductSpecRow {
  id: number
  productId: number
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
export interface ProductLabelRow {
  id: number
  lblname: string
  lblprice: number
  lblstock: number
  /** 1: only one of the group can be chosen. */
  lblsingle: number
}
type Specs = Partial<ProductSpecRow>[] | null

export const getGWProductDetail = (parameters: Extra) =>
  postCommonClsAPI<OldApiResponse<Specs>>('获取商品规格', 'm', clsQuery('product_goodtype', 'QuerySpellDetail'), parameters)

/** The specifications of several products at once. Resolves with the body. */
export const getGWProductDetail2 = (productIds: number[]) =>
  requestClient<RestResponse<Specs>>({ url: 'spell/app/productDetail/query-batch', method: 'POST', data: productIds })

/** A grade of a draw: `gradeNum` buyers win a red packet (`gradeType` 1, in cents), goods (2) or shopping coins (3, in hundredths). */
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
export const getPMLottery = pendingPost<
  { id: number; companyId: number; productId: number },
  { totalNum: number; spellGradeList: Partial<SpellGradeRow>[] | null }[]
>('添加积分订单', 'app/spell/select')
