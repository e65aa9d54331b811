import type { Point } from '@/platform/geolocation'
import { clsCall, notRefused, ownCall, restCall } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { getDBColDecimal, getDBColInt, getDBColStr } from '@/core/values'
import { fields, listOf, type RawRow } from '../rows'

/** Where a parcel is, as the carrier tells it. The newest step comes first. */
const informationOf = ({ com, nu, data }: RawRow) => ({
  com: getDBColStr(com),
  nu: getDBColStr(nu),
  data: listOf(data).map(({ time, context }) => ({ time: getDBColStr(time), context: getDBColStr(context) })),
})
export type ExpressInformation = ReturnType<typeof informationOf>

const parcel = {
  cls: 'product_delivery',
  label: '获取物流信息',
  // The carrier's record comes without a verdict, or with the carrier's own: only what tells no step can be a refusal.
  success: (code: number, { data }: { data?: unknown }) => code === 0 || Number.isNaN(code) || listOf(data).length > 0,
  answer: informationOf,
} as const
const ofOrder = clsCall('getOrderLogisticsInfo', { ...parcel, action: 'QueryExpress' })
const ofPoints = clsCall('getOrderLogisticsInfo', { ...parcel, action: 'QueryScoreExpress' })

/** Kind 0 asks for an ordinary order, any other for one of the points mall. */
export const getOrderLogisticsInfo = ownCall('getOrderLogisticsInfo', (kind: number, order: Readonly<Record<string, Value | undefined>>) =>
  ask(kind === 0 ? ofOrder : ofPoints, order),
)

/** Nobody is where a number is missing. */
function pointOf(lng: unknown, lat: unknown): Point | undefined {
  const point = { lng: getDBColDecimal(lng, 0), lat: getDBColDecimal(lat, 0) }
  return point.lng && point.lat ? point : undefined
}

/** A take-away order on its way to its customer. */
export type TakeOutDeliveryInfo = ReturnType<typeof deliveryOf>
const deliveryOf = (row: RawRow) => {
  const [lng, lat] = getDBColStr(row.driverLastLoc).split(',')
  return {
    deliveryStatus: getDBColInt(row.deliveryStatus),
    ...fields(row, ['deliveryCompanyName', 'driverName', 'driverMobile', 'expectedArriveTime'], getDBColStr),
    rider: pointOf(lng, lat),
    customer: pointOf(row.toLng, row.toLat),
  }
}
/** `orderId` is the pay number. An order that no rider has taken yet has no answer. */
export const getTakeoutDeliveryDetail = restCall('getTakeoutDeliveryDetail', {
  path: 'takeout/delivery/detail',
  method: 'POST',
  label: '获取外卖配送详情',
  success: notRefused,
  answer: ({ data }: { data: RawRow | null }) => data && deliveryOf(data),
})
