import { clsCall, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { getDBColStr } from '@/core/values'
import { listOf, type RawRow } from './rows'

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
  // The carrier's record comes without a verdict: only a refusal has one.
  success: (code: number) => code === 0 || Number.isNaN(code),
  answer: informationOf,
} as const
const ofOrder = clsCall('getOrderLogisticsInfo', { ...parcel, action: 'QueryExpress' })
const ofPoints = clsCall('getOrderLogisticsInfo', { ...parcel, action: 'QueryScoreExpress' })

/** Kind 0 asks for an ordinary order, any other for one of the points mall. */
export const getOrderLogisticsInfo = ownCall('getOrderLogisticsInfo', (kind: number, order: Readonly<Record<string, Value | undefined>>) =>
  ask(kind === 0 ? ofOrder : ofPoints, order),
)
