import { restCall } from '@/core/answer'
import type { RestResponse } from '@/core/requestApi'
import { fundSummary, kept } from '@/core/storage'
import { getDBColInt, getDBColIntDecimal, getDBColStr } from '@/core/values'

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
type FundBody = RestResponse<{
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
    fundAccount: FundAccount
    fundSummary: FundSummary
  }
}
/** The account that a merchant has chosen, for pages that show more of it. */
export const setSubAccountCacheMainData = (account?: FundAccount | null) =>
  account ? kept.fundAccount.write(account) : kept.fundAccount.remove()
export const getSubAccountCacheMainData = () => kept.fundAccount.read()
/** The summary of the fund centre, for who comes back to it from one of its pages. */
export const setFinCacheMainData = (summary?: FundSummary | null) => (summary ? fundSummary.write(summary) : fundSummary.remove())
export const getFinCacheMainData = () => fundSummary.read()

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
