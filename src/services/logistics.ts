import { type Page, tell, wholeBody } from '@/core/answer'
import { clsQuery, type Extra } from '@/core/query'
import { postCommonClsAPI } from '@/core/requestApi'

/** Where a parcel is, as the carrier tells it. The newest step comes first. */
export interface ExpressInformation {
  com: string
  nu: string
  data: { time: string; context: string }[]
}

/** Kind 0 asks for an ordinary order, any other for one of the points mall. */
export function getOrderLogisticsInfo(
  page: Page<'dowithGetOrderLogisticsInfo', Partial<ExpressInformation>> | null,
  kind: number,
  extra: Extra,
  tag: number,
) {
  const query = clsQuery('product_delivery', kind === 0 ? 'QueryExpress' : 'QueryScoreExpress')
  // The carrier's record comes without a verdict: only a refusal has one.
  const asked = postCommonClsAPI<object>('获取物流信息', 'm', query, extra).then(answer => ({
    ...answer,
    data: { rspCode: 0, ...answer.data },
  }))
  void tell(page, 'dowithGetOrderLogisticsInfo', asked, wholeBody<Partial<ExpressInformation>>(), tag, [])
}
