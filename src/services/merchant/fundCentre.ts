import { clsCall, dataOf, restCall, sent } from '@/core/answer'
import type { RestResponse } from '@/core/requestApi'
import { getDBColInt, getDBColIntDecimal, getDBColStr } from '@/core/values'
import { merchantCall } from './merchantCall'

// ---- What a shop has ----

/** An account as the server sends it; amounts are cents. Any field can be missing. */
interface AccountRow {
  accountType: string
  availableAmount: number
  bankAccount: string
  bankName: string
  mchId: string
  accountName: string
  wxAccount: string
  alipayAccount: string
  validStatus: number
}
export type FundBody = RestResponse<{
  totalBalance?: number
  totalAvailableBalance?: number
  totalFrozenBalance?: number
  accountList: Partial<AccountRow>[]
}>

/** The same in yuan, as the fund centre shows it. */
export type FundSummary = ReturnType<typeof summaryOf>
export type FundAccount = FundSummary['curAccountList'][number]
declare module '@/core/store/types' {
  interface KeptRecords {
    fundSummary: FundSummary
    fundAccount: FundAccount
  }
}

const kinds: Record<string, { acTag: number; headImg: string; acName: string; describe: string }> = {
  WECHAT: { acTag: 1, headImg: 'qzv_wx_logo01.png', acName: '微信支付账户', describe: '' },
  ALIPAY: { acTag: 2, headImg: 'qzv_alipay_logo01.png', acName: '支付宝账户(新)', describe: '' },
  QZV: { acTag: 3, headImg: 'qzv_qzv_logo01.png', acName: '禾木集账户', describe: '红包余额支付/购物币支付' },
  YS: { acTag: 4, headImg: 'qzv_ysfz_account_ys01.png', acName: '综合账户', describe: '微信支付/支付宝' },
}
const otherKind = { acTag: 0, headImg: '', acName: '', describe: '' }

const yuanOf = (cents: unknown) => getDBColIntDecimal(cents, 2)

function accountOf(row: Partial<AccountRow>, position: number, accounts: unknown[]) {
  const acType = getDBColStr(row.accountType).toUpperCase()
  const bankAccount = getDBColStr(row.bankAccount)
  const accountName = getDBColStr(row.accountName)
  const isOwn = acType === 'QZV'
  return {
    ...(kinds[acType] ?? otherKind),
    acType,
    bankAccount,
    bankName: getDBColStr(row.bankName),
    mchId: getDBColStr(row.mchId),
    stat: 0,
    acWAmount: yuanOf(row.availableAmount),
    acBName: accountName,
    acBNo: bankAccount,
    acSortBNo: bankAccount && `*${bankAccount.slice(-3)}`,
    wxAccount: getDBColStr(row.wxAccount),
    alipayAccount: getDBColStr(row.alipayAccount),
    /** 0 in use, 1 not applied for, 2 in review, 3 rejected. */
    validStatus: getDBColInt(row.validStatus),
    isCanRecharge: isOwn,
    /** The platform's own account comes last. */
    sort: isOwn ? accounts.length + 1 : position,
    accountName,
  }
}

function summaryOf({ totalBalance, totalAvailableBalance, totalFrozenBalance, accountList }: FundBody['data']) {
  return {
    curABalance: yuanOf(totalBalance),
    curAWithdraw: yuanOf(totalAvailableBalance),
    curABlocked: yuanOf(totalFrozenBalance),
    curASurety: 0,
    curAccountList: accountList.map(accountOf).sort((a, b) => a.sort - b.sort),
  }
}

export const getFinMainInfo = restCall('getFinMainInfo', {
  path: 'fund/summary',
  label: '资金中心主页面信息',
  answer: ({ data }: FundBody) => summaryOf(data),
})

// ---- Its bills. Amounts are yuan. ----

interface Transaction {
  /** 1 at the shop, 2 take-away, 3 cash register, 4 to 6 refunds, withdrawals and recharges. */
  businessType: number
  businessTypeName: string
  reason: string
  createDate: string
  companyId: number
  transactionNo: string
}
export interface TransactionDayRecord extends Transaction {
  /** 1 came in, 2 went out. */
  direction: number
  totalAmount: number
}
export interface TransactionFeeRecord extends Transaction {
  feeType: number
  amount: number
  consumeIllustrate: string
  /** JSON text. */
  extendJson: string
}
export interface TransactionMonthRecord {
  /** YYYY-MM */
  month: string
  quantity: number
  income: number
  expenditure: number
}
export interface BillFeeEntry {
  id: number
  recordId: number
  feeType: number
  feeTypeName: string
  amount: number
  direction: number
  extendJson: string
}
export interface TransactionBillDetail extends Transaction {
  fees: BillFeeEntry[]
  totalAmount: number
}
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

/** Each answer has its rows in a list of its own. */
const listed =
  <Row>() =>
  ({ data }: { data: { list?: Row[] | null } | null }) =>
    Array.isArray(data?.list) ? data.list : []

export const getFundDayBillList = merchantCall('getFundDayBillList', {
  path: 'fund/withdraw/transactionRecordByDay',
  label: '获取动账日账单',
  paging: 'pageNo',
  answer: listed<TransactionDayRecord>(),
})
export const getFundDayBillStat = merchantCall('getFundDayBillStat', {
  path: 'fund/withdraw/merchantIncomeAndExpenditure',
  label: '获取动账日账单统计',
  answer: dataOf<{ income: number; expenditure: number }>(),
})
export const getFundDayBillDetail = merchantCall('getFundDayBillDetail', {
  path: 'fund/withdraw/queryTransactionRecordDetail',
  label: '获取动账日账单筛选明细',
  record: sent<BillSearchCondition>(),
  paging: 'pageNo',
  answer: listed<TransactionFeeRecord>(),
})
export const getFundMonthBillList = merchantCall('getFundMonthBillList', {
  path: 'fund/withdraw/transactionRecordByMonth',
  label: '获取动账月账单',
  paging: 'pageNo',
  answer: listed<TransactionMonthRecord>(),
})
export const getFundFreezeRecordList = merchantCall('getFundFreezeRecordList', {
  path: 'fund/withdraw/freezeRecordList',
  label: '获取动账货款冻结账单',
  paging: 'pageNo',
  answer: listed<Transaction & { amount: number }>(),
})
export const getFundBillDetail = merchantCall('getFundBillDetail', {
  path: 'fund/withdraw/queryTransactionBillDetail',
  label: '获取账单详情',
  answer: dataOf<TransactionBillDetail>(),
})

// ---- Withdrawal to WeChat ----

/**
 * Pays out an order that was made before. The merchant's `username` and `password` (its digest) go with it.
 * With the state "WAIT_USER_CONFIRM" the transfer is still to be confirmed in WeChat, which takes the other three.
 */
export const withDrawWeChatStoreMoney = clsCall('withDrawWeChatStoreMoney', {
  cls: 'redEnvelope_withdrawDepositguser',
  action: 'withdrawDeposit',
  label: '商家微信提现',
  before: ['userId', 'partner_trade_no'],
  answer: dataOf<{ state: string; mchId: string; appId: string; package: string } | null>(),
})
