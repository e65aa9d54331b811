import { type OldApiResponse, postQuickClsAPI, type RestResponse, withParameters } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'
import { store } from '@/core/store'

interface PeriodOrder {
  payNo: string
  /** The state of the period. */
  pstatus: number
}
/** What the user has bought in one period of a product. Resolves with the body. */
export const getPeriodOrderList = (period: { pid: number; periods: number; sid: number }) =>
  postQuickClsAPI<OldApiResponse<PeriodOrder[] | null>>('mall', 'product_goodtype', 'QuerySpellOrder', {
    userId: store.sidebar.curUserId,
    ...period,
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
/** `orderId` is the pay number. Resolves with the body. */
export const getTakeoutDeliveryDetail = (parameters: { orderId: string }) =>
  requestClient<RestResponse<Partial<TakeOutDeliveryInfo> | null>>({
    url: withParameters('spell/takeout/delivery/detail', parameters),
    method: 'POST',
  })
