import { dataOf, restCall, sent } from '@/core/answer'

type Data<Type> = { data: Type | null }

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

export const getPointProductList = restCall('getPointProductList', {
  path: 'viporder/productlist',
  label: '获取兑换商品列表',
  paging: 'pSize',
  answer: ({ data }: Data<PointProduct[]>) => data ?? [],
})
export const getPointProduct = restCall('getPointProduct', {
  path: 'viporder/getproduct/{id}',
  label: '获取兑换商品',
  answer: dataOf<PointProduct | null>(),
})

export const savePointOrder = restCall('savePointOrder', {
  path: 'viporder/save',
  label: '添加积分订单',
  record: sent<PointOrder[]>(),
  answer: dataOf<{ orderid: number }>(),
})
export const updatePointOrder = restCall('updatePointOrder', {
  path: 'viporder/edit',
  method: 'PUT',
  label: '修改积分订单',
  record: sent<PointOrderChange>(),
  answer: dataOf<unknown>(),
})
export const getPointOrderList = restCall('getPointOrderList', {
  path: 'viporder/list',
  label: '获取积分订单列表',
  paging: 'pSize',
  answer: ({ data }: Data<PointOrderRow[]>) => data ?? [],
})
export const getPointOrder = restCall('getPointOrder', {
  path: 'viporder/{id}',
  label: '获取积分订单',
  answer: ({ data }: Data<PointOrderRow[]>) => data?.[0],
})
