import { restCall } from '@/core/answer'
import { getDateTimeStr3 } from '@/core/dates'
import { getDBColInt, getDBColStr, idOf } from '@/core/values'
import { discountOf, yuanOf } from './member'
import { dateOrNull, fields, type ListBody, listOf, money, type RawRow } from '../rows'

// What has happened on a member's card. Recharges come in cents, purchases in yuan; all are yuan here.

const timeOf = (value: unknown) => getDateTimeStr3(dateOrNull(value), '-', 102)

const rechargeOf = (row: RawRow) => ({
  ...fields(row, ['orderId', 'companyName'], getDBColStr),
  createDate: timeOf(row.createDate),
  ...fields(row, ['money', 'zsmoney', 'freeOrderAmount'], yuanOf),
  freeOrderCnt: getDBColInt(row.freeOrderCnt),
})
/** Of a member (`memberId`) at a shop (`companyId`), with `btype` 1. */
export const getMbrRecordList = restCall('getMbrRecordList', {
  path: 'memberCompany/records',
  label: '获取充值/消费记录',
  paging: 'pageSize',
  answer: (body: ListBody) => listOf(body.data).map(rechargeOf),
})

/** What was done with a card: paid with it, or paid back to it. */
export type MemberConsumeRecord = ReturnType<typeof consumptionOf>
const consumptionOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(
    row,
    [
      'business_type', // 1 recharge, 2 purchase, 3 gift, 4 refund, 5 free order.
      'way',
      'odtype', // 6 at the till.
      'pay',
      'free_order_cnt',
      'pre_mode', // Not 0: the discount of the level holds for whole orders.
    ],
    getDBColInt,
  ),
  ...fields(row, ['companyName', 'level_name'], getDBColStr),
  payNo: getDBColStr(row.payNo) || getDBColStr(row.order_id),
  payTime: timeOf(row.payTime) || timeOf(row.create_date),
  ...fields(
    row,
    [
      'amount',
      'damount', // With the discount of the level.
      'yh', // What else was taken off.
      'free_order_amount', // Up to which an order was free.
    ],
    money,
  ),
  payamount: money(row.sf),
  discount: discountOf(row.discount),
  dtls: listOf(row.dtls).map(({ productName, number, price }) => ({
    productName: getDBColStr(productName),
    number: getDBColInt(number),
    price: money(price),
  })),
})
/** Of a member (`memberId`) at a shop (`companyId`), one of them (`id`), or that of a payment (`payno`). */
export const getMbrConsRecord = restCall('getMbrConsRecord', {
  path: 'memberCompany/QueryOrdRecords',
  label: '获取消费记录',
  answer: (body: ListBody) => listOf(body.data).map(consumptionOf),
})
