import { clsCall, restCall } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type ListBody, rowsOf } from './rows'

/** What a user (`userId`) has bought in one period (`pid`, `periods`, `sid`) of a product. */
export const getPeriodOrderList = clsCall('getPeriodOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder',
  label: '获取拼团订单列表',
  answer: (body: ListBody) => rowsOf(body).map(({ payNo, pstatus }) => ({ payNo: getDBColStr(payNo), pstatus: getDBColInt(pstatus) })),
})

/** The way of a take-away order to its customer. Any field can be missing. */
export interface TakeOutDeliveryInfo {
  /** 0 to 90 in steps of ten. */
  deliveryStatus: string
  deliveryCompanyName: string
  driverName: string
  driverMobile: string
  /** Longitude, a comma, latitude. */
  driverLastLoc: string
  toLat: string
  toLng: string
  expectedArriveTime: string
}
/** `orderId` is the pay number. */
export const getTakeoutDeliveryDetail = restCall('getTakeoutDeliveryDetail', {
  path: 'takeout/delivery/detail',
  method: 'POST',
  label: '获取外卖配送详情',
  answer: ({ data }: { data: Partial<TakeOutDeliveryInfo> | null }) => data,
})
