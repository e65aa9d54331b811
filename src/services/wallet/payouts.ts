import { dataOf, notRefused, restCall, sent } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, listOf, money, type RawRow } from '../rows'

// ---- A user takes money out of his purse, in two steps ----

type WithdrawCheck = { userId: number; amount: number; appType: 1 } & (
  { withdrawTag: '1'; openid: string } | { withdrawTag: '2'; targetId: string; pid: string; env: 'production' }
)
/** Gives what the second step takes: a trade number for WeChat (1), an authorisation code for Alipay (2). */
export const withdrawCheckGMPerson = restCall('withdrawCheckGMPerson', {
  path: 'app/pay/withdraw-check',
  label: '个人提现检查',
  record: sent<WithdrawCheck>(),
  success: notRefused,
  answer: dataOf<string>(),
})

type Withdrawal = { userId: number; amount: number } & (
  { withdrawTag: 1; partnerTradeNo: string } | { withdrawTag: 2; targetId: string; authCode: string; hand: 'app'; body: ''; showName: '' }
)
export const withdrawGMPerson = restCall('withdrawGMPerson', {
  path: 'app/pay/withdraw',
  label: '个人提现',
  record: sent<Withdrawal>(),
  success: notRefused,
  answer: ({ txdata }: { txdata?: unknown }) => txdata,
})

// ---- What shops pay to users ----

/** What a shop's promoter has earned: `businessType` 2 is a refund. */
export type RewardRecord = ReturnType<typeof rewardOf>
export const rewardOf = (row: RawRow) => ({
  ...fields(row, ['businessTypeStr', 'companyName', 'createdate', 'payNo', 'paycode', 'remark'], getDBColStr),
  id: getDBColStr(row.id) || getDBColStr(row.orderid),
  businessType: getDBColInt(row.businessType),
  /** 1: it names its shop, since the promoter works for several. */
  promoCode: getDBColInt(row.promoCode),
  money: money(row.money),
})
export const getPublicizeRewardList = restCall('getPublicizeRewardList', {
  path: 'rewardrecord/list',
  label: '获取门店推广奖励明细',
  success: notRefused,
  answer: ({ list }: { list?: unknown }) => listOf(list).map(rewardOf),
})

/** How much a user may withdraw at a time, in yuan. */
export const getWithdrawalRule = restCall('getWithdrawalRule', {
  path: 'user/wallet/withdrawalRule',
  label: '获取提现规则',
  success: notRefused,
  answer: ({ data }: { data: RawRow | null }) => fields({ ...data }, ['maxMoney', 'miniMoney'], money),
})
