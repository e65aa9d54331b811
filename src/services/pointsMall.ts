import { getCommonRestAPI, putCommonRestAPI, type RestResponse } from '@/core/requestApi'
import { pendingPage, pendingPost } from './rest'

export interface PointProduct {
  id: number
  companyId: number
  productName: string
  /** What it costs, in points. */
  integral: number
  /** What it would cost in money, in cents. */
  price: number
  /** Paths joined by commas, as are those of the description. */
  photos: string
  photosDetail: string
  remark: string
}

export interface PointOrder {
  memberid: number
  number: 1
  /** In points. */
  price: number
  productid: number
  remarks: string
  deliveryid: number
  mobile: string
  nickman: string
}

/** An order as it is kept. */
export interface PointOrderRow {
  id: number
  payno: string
  /** 0 not paid, 1 to be sent, 6 on its way, 2 received. */
  status: number
  companyid: number
  productid: number
  productname: string
  productimage: string
  price: number
  number: number
  paytime: string
  remarks: string
  linkman: string
  mobile: string
  deliveryid: number
}
/** What changes when the parcel has come, or is to go elsewhere. */
export type PointOrderChange = Pick<PointOrderRow, 'id' | 'payno'> &
  Partial<PointOrderRow & { addr: string; nickman: string; tele: string }>

export const getPointProductList = pendingPage<PointProduct>('获取兑换商品列表', 'viporder/productlist', 'pSize')
export const getPointProduct = (id: number) =>
  getCommonRestAPI<RestResponse<PointProduct | null>>('获取兑换商品', `viporder/getproduct/${id}`)

export const savePointOrder = pendingPost<PointOrder[], { orderid: number }>('添加积分订单', 'viporder/save')
export const updatePointOrder = (change: PointOrderChange) => putCommonRestAPI('修改积分订单', 'viporder/edit', change)
export const getPointOrderList = pendingPage<PointOrderRow>('获取积分订单列表', 'viporder/list', 'pSize')
/** A list with the one order in it. */
export const getPointOrder = (id: number) => getCommonRestAPI<RestResponse<PointOrderRow[] | null>>('获取积分订单', `viporder/${id}`)
