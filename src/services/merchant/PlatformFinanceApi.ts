import { broughtData, restCall } from '@/core/answer'
import { parsed } from '@/core/storage'
import { getDBColInt, getDBColIntDecimal, getDBColStr } from '@/core/values'
import { FundFeeType } from '../terms'
import { fields, listOf, money, type RawRow } from '../rows'

// What the platform's operators see of the money: its own, and that of every shop. Amounts are yuan.

// ---- How things are called ----

/** By the code of a payment. */
const payChannels: [codes: number[], icon: string, name: string][] = [
  [[30, 10, 13, 14, 15, 20], 'qzv_pt_icon01.png', '微信'],
  [[31, 11, 21], 'qzv_pt_icon02.png', '支付宝'],
  [[5], 'qzv_ptact_ys01.png', '余额'],
]
/** Mode 0 gives the picture, any other the name. */
export function getPayChannelInfo(code: number, mode: number): string {
  const [, icon = '', name = ''] = payChannels.find(([codes]) => codes.includes(code)) ?? []
  return mode === 0 ? icon : name
}

const feeTypes: [code: number, name: string, icon?: string][] = [
  [-1, '全部明细'],
  [FundFeeType.service, '技术服务费'],
  [FundFeeType.delivery, '外卖配送费', 'qzv_pt_type02.png'],
  [FundFeeType.prizes, '红包发放', 'qzv_ptact_qzv01.png'],
  [FundFeeType.deduction, '红包补扣', 'qzv_ptact_qzv01.png'],
  [FundFeeType.other, '商户保底溢价'],
  [FundFeeType.entry, '商家平台入驻费', 'qzv_pt_type04.png'],
  [FundFeeType.promotion, '促销人员推广费', 'qzv_pt_type05.png'],
  [FundFeeType.withdrawal, '余额提现'],
  [FundFeeType.refund, '退款'],
  [FundFeeType.subsidy, '平台补贴商家'],
]
export function getPlatFeeTypeInfo(code: number | string, mode: number): string {
  const [, name = '', icon = ''] = feeTypes.find(([known]) => known === Number(code)) ?? []
  return mode === 0 ? icon : name
}

// ---- What there is ----

/** Of an account (`accountType`) of a shop, or of the platform itself: `companyId` -7 with `companyCode` 1. */
export const getYSAccountAmount = restCall('getYSAccountAmount', {
  path: 'yinsheng/accountAmount',
  label: '获取账户金额',
  role: 'platform',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) =>
    fields({ ...data }, ['ysAmount', 'qzvAmount', 'technicalAmount', 'deliveryFeeAmount', 'userRedPacketAmount'], money),
})

/** `direction` is 1 for what came in, 2 for what went out. */
export type PlatFeeFlowRecord = ReturnType<typeof flowOf>
/** Some rows say only in words how they were paid. */
const paidBy: Record<string, number> = { 支付宝支付: 11, 微信支付: 20 }
function flowOf(row: RawRow) {
  const { pay, ...numbers } = fields(row, ['feeType', 'direction', 'companyId', 'pay'], getDBColInt)
  const texts = fields(row, ['feeTypeMessage', 'merchantName', 'payMessage', 'createDate', 'transactionNo'], getDBColStr)
  return { ...numbers, ...texts, amount: money(row.amount), pay: pay > 0 ? pay : (paidBy[texts.payMessage] ?? 0) }
}
/** By the days (`queryType`, or `startDate` and `endDate`), the kind (`feeTypeCodeList`) or the number (`transactionNo`). */
export const getYSRecordFeeList = restCall('getYSRecordFeeList', {
  path: 'yinsheng/recordFeeList',
  label: '获取账户流水记录',
  role: 'platform',
  paging: 'pageNum',
  success: broughtData,
  answer: ({ data }: { data: { list?: unknown } | null }) => listOf(data?.list).map(flowOf),
})

// ---- One movement ----

/** Where the money of a payment has gone. */
export type FundRoutingTrace = ReturnType<typeof traceOf>
function traceOf(row: RawRow) {
  const report = { ...(row.transactionRecordReport as RawRow | null) }
  return {
    ...fields(row, ['totalAmount', 'incomeTotalAmount'], money),
    ...fields(report, ['transactionNo', 'companyName', 'createDate', 'percent'], getDBColStr),
    ...fields(
      report,
      [
        'mode', // As that of a bill.
        'accountType',
        'pay',
      ],
      getDBColInt,
    ),
    items: listOf(row.transactionFeeItemReportList).map(item => ({
      feeType: getDBColInt(item.feeType),
      totalAmount: money(item.totalAmount),
    })),
  }
}
export const getYSRecordFeeDetail = restCall('getYSRecordFeeDetail', {
  path: 'yinsheng/recordFeeDetail',
  label: '获取资金分账路由',
  role: 'platform',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) => data && traceOf(data),
})

/** What a shop has taken out, with the steps that it has gone, the first one first. */
export type WithdrawReceiptData = ReturnType<typeof receiptOf>
function receiptOf(row: RawRow) {
  const record = { ...(row.mchWithdrawRecordEntity as RawRow | null) }
  return {
    companyName: getDBColStr(row.companyName),
    ...fields(record, ['bankAccount', 'bankName', 'withdrawNo', 'outTradeNo', 'createDate', 'remark'], getDBColStr),
    ...fields(record, ['amount', 'serviceCharge'], cents => getDBColIntDecimal(cents, 2)),
    steps: listOf(parsed(getDBColStr(record.processInfo))).map(step => fields(step, ['status', 'updateTime'], getDBColStr)),
  }
}
export const getYSMerchantRecord = restCall('getYSMerchantRecord', {
  path: 'yinsheng/merchantRecord',
  label: '获取提现电子回单',
  role: 'platform',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) => data && receiptOf(data),
})

// ---- Shops ----

/** Those that a `text` names, or all. */
export const getYSCompanyByParams = restCall('getYSCompanyByParams', {
  path: 'yinsheng/getCompanyByParams',
  label: '获取店铺列表',
  role: 'platform',
  success: broughtData,
  answer: ({ data }: { data: unknown }) =>
    listOf(data).map(({ id, companyName }) => ({ id: getDBColInt(id), companyName: getDBColStr(companyName) })),
})

/** How a shop shares with the platform, by its business: `instore`, `takeaway`, `cashier`. Rates are percentages. */
export type SettlementConfigEntry = ReturnType<typeof settlementOf>
function settlementOf(row: RawRow) {
  const [rates = {}] = listOf(row.deductions)
  return { ...fields(row, ['businessType', 'settlementMode'], getDBColStr), ...fields(rates, ['minRate', 'maxRate'], money) }
}
export const getSettlementConfig = restCall('getSettlementConfig', {
  path: 'businessSettlement/getSettlementConfig/{companyId}',
  label: '获取店铺分账模式信息',
  role: 'platform',
  success: broughtData,
  answer: ({ data }: { data: unknown }) => listOf(data).map(settlementOf),
})
