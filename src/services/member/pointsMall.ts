import { dataOf, restCall, sent } from '@/core/answer'
import { getDateTimeStr3 } from '@/core/dates'
import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr, type Id, idOf } from '@/core/values'
import { yuanOf } from './member'
import type { ShopMbrCard } from './memberCard'
import { dateOrNull, fields, firstPicture, type ListBody, listOf, pathsOf, type RawRow } from '../rows'

/** What a member of a shop gets for his points. */
export type PointProduct = ReturnType<typeof productOf>
const productOf = (row: RawRow) => ({
  ...fields(row, ['id', 'companyId', 'integral'], getDBColInt), // `integral`: what it costs, in points.
  ...fields(row, ['productName', 'remark'], getDBColStr),
  /** What it would cost in money, in yuan. */
  price: yuanOf(row.price),
  photo: firstPicture(row.photos),
  detailImgList: pathsOf(row.photosDetail).map(getSysImgUrl),
})

/** What a member is about to get, and the card that pays for it. */
interface PointsExchange {
  prdInfo: PointProduct
  mbrInfo: ShopMbrCard
}
declare module '@/core/store/types' {
  interface KeptRecords {
    pointsExchange: PointsExchange
  }
}
/** What is sent to get it. */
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
export type PointOrderRow = ReturnType<typeof orderOf>
const orderOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(
    row,
    [
      'status', // 0 not paid, 1 to be sent, 6 on its way, 2 received.
      'companyid',
      'productid',
      'price', // In points.
      'number',
      'deliveryid',
    ],
    getDBColInt,
  ),
  ...fields(row, ['payno', 'productname', 'remarks', 'linkman', 'mobile'], getDBColStr),
  productimage: firstPicture(row.productimage),
  paytime: getDateTimeStr3(dateOrNull(row.paytime), '-', 102),
  /** An order that somebody has passed on comes without a word of who gets it. */
  isOwn: ['deliveryid', 'linkman', 'mobile'].some(name => name in row),
})
/** What changes when the parcel has come (`status` 2), or is to go elsewhere. */
type PointOrderChange = Pick<PointOrderRow, 'id' | 'payno'> &
  ({ status: 2 } | { addr: string; deliveryid: number; linkman: string; nickman: string; mobile: string; tele: string })

export const getPointProductList = restCall('getPointProductList', {
  path: 'viporder/productlist',
  label: '获取兑换商品列表',
  paging: 'pSize',
  answer: ({ data }: ListBody) => listOf(data).map(productOf),
})
export const getPointProduct = restCall('getPointProduct', {
  path: 'viporder/getproduct/{id}',
  label: '获取兑换商品',
  answer: ({ data }: { data: RawRow | null }) => data && productOf(data),
})

export const savePointOrder = restCall('savePointOrder', {
  path: 'viporder/save',
  label: '添加积分订单',
  record: sent<PointOrder[]>(),
  answer: dataOf<{ orderid: Id } | null>(),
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
  answer: ({ data }: ListBody) => listOf(data).map(orderOf),
})
export const getPointOrder = restCall('getPointOrder', {
  path: 'viporder/{id}',
  label: '获取积分订单',
  answer: ({ data }: ListBody) => listOf(data).map(orderOf)[0] as PointOrderRow | undefined,
})
