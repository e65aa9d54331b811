import { clsCall, dataOf, restCall, sent, wholeBody } from '@/core/answer'
import { getDateTimeStr, getDBColDate } from '@/core/dates'
import { getDBColInt, getDBColStr, idOf } from '@/core/values'
import { type ListBody, listOf, type RawRow, rowsOf } from '../rows'
import { GWType } from '../terms'

/** What is handed over. */
export interface RedeemItem {
  redeemQuantity: number
  orderId: string
  /** A `HandedItem`. */
  itemType: number
  /** 0: the shop's printer tells the kitchen. */
  isPrint: number
  giftRedeemList?: { giftId: number; redeemQuantity: number }[]
  /** The prizes by their ids. */
  spellGradeIdList?: number[]
}
/** The older form: so many pieces of one order. */
interface RedeemOrderItem {
  hxcnt: number
  orderId: string
  create_by: string
  create_name: string
  isPrint: number
}
export interface RedeemRequest {
  payNo: string
  companyId: number
  /** Who does it, as the records show him, and the account of the shop. */
  createBy: string
  createName: string
  list: (RedeemItem | RedeemOrderItem)[]
}
export const writeOffOrder = restCall('writeOffOrder', {
  path: 'app/spell/redeem',
  label: '核销订单',
  record: sent<RedeemRequest>(),
  success: code => code === 0,
  answer: () => true,
})

/** What was handed over, and when. A package tells its products. */
export type WriteOffRecord = ReturnType<typeof recordOf>
function recordOf(row: RawRow) {
  const parts = listOf(row.markProductDetail).map(({ productName }) => getDBColStr(productName))
  const productName = getDBColStr(row.productName)
  const isPackage = getDBColInt(row.spellType) === GWType.package
  return {
    id: idOf(row.id),
    hxnum: getDBColInt(row.hxnum),
    orderid: getDBColStr(row.orderid),
    productName: parts.length && (isPackage || !productName) ? parts.join('/') : productName,
    create_dateStr: getDateTimeStr(getDBColDate(row.create_date), '-', true),
  }
}
export const getWriteOffRecordList = clsCall('getWriteOffRecordList', {
  cls: 'product_order',
  action: 'QuerySpellhx',
  label: '查询核销记录',
  answer: (body: ListBody) => rowsOf(body).map(recordOf),
})

/** The older way of handing over, by order. */
export const operateWriteOffOrder = clsCall('operateWriteOffOrder', {
  cls: 'product_order',
  action: 'UpdateSpellhx',
  label: '核销操作',
  record: sent<object>(),
  answer: wholeBody<object>(),
})
/** What a shop has handed over, in numbers. */
export const getStoreWriteOffStat = clsCall('getStoreWriteOffStat', {
  cls: 'product_goodtype',
  action: 'QueryShophxCnt',
  label: '店铺核销统计',
  answer: dataOf<RawRow | RawRow[] | null>(),
})
