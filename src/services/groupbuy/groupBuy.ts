import { clsCall } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, money, type RawRow, rowsOf } from '../rows'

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

const drawResultOf = (row: RawRow): DrawResultRow => ({
  ...fields(row, ['gid', 'contact', 'productName'], getDBColStr),
  ...fields(row, ['type', 'anum', 'owcnt'], getDBColInt),
  ...fields(row, ['bigred', 'smallred', 'retmoney'], money),
})

/** The draws of the last days. */
export const getGWHotProductList = clsCall('getGWHotProductList', {
  cls: 'product_shopapply',
  action: 'QuerySpellHot2',
  label: '获取拼团商品列表',
  answer: (body: ListBody) => rowsOf(body).map(drawResultOf),
})
