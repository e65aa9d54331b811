import { broughtData, restCall, sent } from '@/core/answer'
import { parsed } from '@/core/storage'
import { getDBColInt, getDBColStr } from '@/core/values'
import { FundFeeType } from '../terms'
import { fields, listOf, money, type RawRow } from '../rows'
import { withdrawRecordOf } from './shopPayouts'

// The bills of a shop's accounts: `accountType` is a `ShopAccount`. Amounts are yuan.

/** What several rows have in common. `transactionNo` is the number of a payment, a withdrawal or a recharge. */
const factsOf = (row: RawRow) => ({
  ...fields(
    row,
    ['companyId', 'businessType' /* 1 at the shop, 2 take-away, 3 the till, 4 refund, 5 withdrawal, 6 recharge. */],
    getDBColInt,
  ),
  ...fields(row, ['businessTypeName', 'reason', 'createDate', 'transactionNo'], getDBColStr),
})
const size = (value: unknown) => Math.abs(money(value))
const recordIn = (text: unknown) => parsed<RawRow>(getDBColStr(text))

function withdrawalIn(text: unknown) {
  const record = recordIn(text)
  return record && withdrawRecordOf(record)
}

interface Listed {
  data: { list?: unknown } | null
}
/** `direction` is 1 for what came in, 2 for what went out. */
export type TransactionDayRecord = ReturnType<typeof dayRecordOf>
const dayRecordOf = (row: RawRow) => ({ ...factsOf(row), direction: getDBColInt(row.direction), totalAmount: size(row.totalAmount) })
export const getFundDayBillList = restCall('getFundDayBillList', {
  path: 'fund/withdraw/transactionRecordByDay',
  label: '获取动账日账单',
  paging: 'pageNo',
  success: broughtData,
  answer: ({ data }: Listed) => listOf(data?.list).map(dayRecordOf),
})
export const getFundDayBillStat = restCall('getFundDayBillStat', {
  path: 'fund/withdraw/merchantIncomeAndExpenditure',
  label: '获取动账日账单统计',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) => fields({ ...data }, ['income', 'expenditure'], size),
})

/** What bills are searched by. What is missing does not count. */
export interface BillSearchCondition {
  accountType: number
  companyId: number
  startCreateDate?: string
  endCreateDate?: string
  direction?: number[]
  businessType?: number[]
  feeType?: number[]
  transactionNo?: string
  minTotalAmount?: number
  maxTotalAmount?: number
}
/** A part of a bill. That of a withdrawal brings its record. */
export type TransactionFeeRecord = ReturnType<typeof feeRecordOf>
const feeRecordOf = (row: RawRow) => ({
  ...factsOf(row),
  feeType: getDBColInt(row.feeType),
  amount: money(row.amount),
  consumeIllustrate: getDBColStr(row.consumeIllustrate),
  withdrawal: getDBColInt(row.feeType) === FundFeeType.withdrawal ? withdrawalIn(row.extendJson) : null,
})
export const getFundDayBillDetail = restCall('getFundDayBillDetail', {
  path: 'fund/withdraw/queryTransactionRecordDetail',
  label: '获取动账日账单筛选明细',
  record: sent<BillSearchCondition>(),
  paging: 'pageNo',
  success: broughtData,
  answer: ({ data }: Listed) => listOf(data?.list).map(feeRecordOf),
})

/** `month` is written as 2026-01. */
const monthRecordOf = (row: RawRow) => ({
  month: getDBColStr(row.month),
  quantity: getDBColInt(row.quantity),
  ...fields(row, ['income', 'expenditure'], size),
})
export const getFundMonthBillList = restCall('getFundMonthBillList', {
  path: 'fund/withdraw/transactionRecordByMonth',
  label: '获取动账月账单',
  paging: 'pageNo',
  success: broughtData,
  answer: ({ data }: Listed) => listOf(data?.list).map(monthRecordOf),
})

/** Payments that the shop can't have yet. */
const frozenRecordOf = (row: RawRow) => ({ ...factsOf(row), amount: money(row.amount) })
export const getFundFreezeRecordList = restCall('getFundFreezeRecordList', {
  path: 'fund/withdraw/freezeRecordList',
  label: '获取动账货款冻结账单',
  paging: 'pageNo',
  success: broughtData,
  answer: ({ data }: Listed) => listOf(data?.list).map(frozenRecordOf),
})

/** What the amount consists of that the shop has got. A part with the `state` 2 is there. */
export type ActualIncomeEntry = ReturnType<typeof incomeOf>
const incomeOf = (row: RawRow) => ({
  ...fields(row, ['name', 'stateText'], getDBColStr),
  amount: money(row.amount),
  state: getDBColInt(row.state),
})
/** What the platform keeps, by what it is for, with the goods that it is reckoned from. */
export type ServiceFeeGroup = ReturnType<typeof serviceFeeOf>
const serviceFeeOf = (row: RawRow) => ({
  ...fields(row, ['text', 'ratio'], getDBColStr),
  amount: money(row.amount),
  list: listOf(row.list).map(item => ({ name: getDBColStr(item.name), price: money(item.price), num: getDBColInt(item.num) })),
})
/** A fee without goods is told by its sum alone. Nothing where the text can't be read. */
function serviceFeesIn(text: unknown): ServiceFeeGroup[] | null {
  const record = recordIn(text)
  return record || !getDBColStr(text) ? listOf(record).map(serviceFeeOf) : null
}

/** One bill with all its parts. */
export type TransactionBillDetail = ReturnType<typeof billOf>
const billOf = (row: RawRow) => ({
  ...factsOf(row),
  ...fields(
    row,
    [
      'mode', // 1: the platform keeps a part of each payment. 2: the shop has a guaranteed price.
      'status', // 1 and 4 frozen, 2 done, 5 there is nothing to share, else it is being shared.
      'userId',
    ],
    getDBColInt,
  ),
  ...fields(row, ['tradeSn', 'contact', 'payeeName', 'mobile', 'payName', 'updateDate'], getDBColStr),
  /** What the customer has paid. */
  totalAmount: size(row.totalAmount),
  fees: listOf(row.fees).map(fee => ({
    ...fields(fee, ['feeType', 'direction'], getDBColInt),
    feeTypeName: getDBColStr(fee.feeTypeName),
    amount: money(fee.amount),
    /** Only the settlement has these, and only the service fee those. */
    incomes: getDBColInt(fee.feeType) === FundFeeType.order ? listOf(recordIn(fee.extendJson)).map(incomeOf) : [],
    serviceFees: getDBColInt(fee.feeType) === FundFeeType.service ? serviceFeesIn(fee.extendJson) : [],
  })),
})
export const getFundBillDetail = restCall('getFundBillDetail', {
  path: 'fund/withdraw/queryTransactionBillDetail',
  label: '获取账单详情',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) => data && billOf(data),
})
