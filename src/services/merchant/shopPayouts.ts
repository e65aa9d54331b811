import { dataOf, restCall, sent } from '@/core/answer'
import { getDBColInt, getDBColIntDecimal, getDBColStr, idOf } from '@/core/values'
import { fields, listOf, type RawRow, money } from '../rows'

// ---- What a shop takes out of an account. The server counts in cents. ----

export const withdrawSubAccount = restCall('withdrawSubAccount', {
  path: 'fund/withdraw',
  method: 'POST',
  label: '分账户提现操作',
  answer: dataOf<unknown>(),
})
interface MerchantWithdrawRequest {
  companyId: number
  mchId: string
  platform: 'YIN_SHEN'
  /** In cents, without the charge. */
  amount: number
  userName: string
}
export const submitMerchantWithdraw = restCall('submitMerchantWithdraw', {
  path: 'fund/withdraw',
  label: '商家提现',
  record: sent<MerchantWithdrawRequest>(),
  answer: dataOf<unknown>(),
})

/** In yuan. `status` is success, fail, or what it waits for; the last step comes first. */
export type MerchantWithdrawRecord = ReturnType<typeof withdrawRecordOf>
export const withdrawRecordOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(row, ['bankName', 'bankAccount', 'accountName', 'createDate', 'statusDesc', 'failReason'], getDBColStr),
  ...fields(row, ['amount', 'serviceCharge'], cents => getDBColIntDecimal(cents, 2)),
  status: getDBColStr(row.status).toLowerCase(),
  processInfoList: listOf(row.processInfoList).map(step => fields(step, ['status', 'statusDesc', 'updateTime'], getDBColStr)),
})
/** Of a shop (`companyId`), by `platform`. */
export const getwithdrawSubAccountList = restCall('getwithdrawSubAccountList', {
  path: 'fund/withdraw/list',
  label: '获取提现记录',
  paging: 'pageNo',
  answer: ({ data }: { data: { list?: unknown } | null }) => listOf(data?.list).map(withdrawRecordOf),
})

/** The same list, by the name that goes with `submitMerchantWithdraw`. */
export const getMerchantWithdrawList = getwithdrawSubAccountList

// ---- What a merchant pays into it ----

/** `type` 1 is the deposit of the shop; with `status` 1 the money is there. */
export type ShopRechargeRecord = ReturnType<typeof rechargeOf>
const rechargeOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(row, ['type', 'status'], getDBColInt),
  ...fields(row, ['orderid', 'createdate'], getDBColStr),
  money: money(row.money),
})
/** Those of a merchant's account (`guserid`), or the one with the number `orderId`. */
export const getRechargeSubAccountList = restCall('getRechargeSubAccountList', {
  path: 'sprecord/list',
  label: '获取充值记录',
  paging: 'pSize',
  answer: ({ data }: { data: unknown }) => listOf(data).map(rechargeOf),
})
/** Registers a recharge (`orderId`, `amount` in yuan, `rechargeType`, `userId`) before it is paid, or finds it. */
export const getRechargePayFlowInfo = restCall('getRechargePayFlowInfo', {
  path: 'sprecord/set',
  method: 'POST',
  label: '查询充值流水信息',
  answer: ({ data }: { data: RawRow | null }) => data && rechargeOf(data),
})
