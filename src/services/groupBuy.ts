import { clsCall, wholeBody } from '@/core/answer'

/** What a draw has brought one of its buyers. */
export interface DrawResultRow {
  gid: string
  type: number
  contact: string
  productName: string
  /** Bought, and how many of these were won. */
  anum: number
  owcnt: number
  /** Yuan. */
  bigred: number
  smallred: number
  retmoney: number
}

/** The draws of the last days. */
export const getGWHotProductList = clsCall('getGWHotProductList', {
  cls: 'product_shopapply',
  action: 'QuerySpellHot2',
  label: '获取拼团商品列表',
  answer: wholeBody<{ data: Partial<DrawResultRow>[] | null }>(),
})
