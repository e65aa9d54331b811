import { clsCall } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type ListBody, rowsOf } from './rows'

/** What a user (`userId`) has bought in one period (`pid`, `periods`, `sid`) of a product. */
export const getPeriodOrderList = clsCall('getPeriodOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder',
  label: '获取拼团订单列表',
  answer: (body: ListBody) => rowsOf(body).map(({ payNo, pstatus }) => ({ payNo: getDBColStr(payNo), pstatus: getDBColInt(pstatus) })),
})
