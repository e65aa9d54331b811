import type { Visit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { kept } from '@/core/storage'
import { unsignedAmong } from '@/merchant/applications/signing'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { FundSummary } from '@/services/merchant/fundCentre'

/** Something that a shop has to set up before it gets its money. */
export interface PayAccountSetupRow {
  acType: 'WECHAT' | 'ALIPAY' | 'YS' | 'QZV'
  title: string
  headImg: string
  /** Whether a shop can't do without it. */
  isValue: boolean
  /** Set up. */
  isDone: boolean
  /** Its application waits for the merchant's signature. */
  isUnsigned?: boolean
}

const notAppliedFor = 1
/** An account is there once the shop has applied for it; that of the platform pays nobody before WeChat or Alipay is bound to it. */
export function setupRowsOf({ curAccountList }: Pick<FundSummary, 'curAccountList'>): PayAccountSetupRow[] {
  const accountOf = (acType: string) => curAccountList.find(account => account.acType === acType)
  const isThere = (acType: string) => (accountOf(acType)?.validStatus ?? notAppliedFor) !== notAppliedFor
  const own = accountOf('QZV')
  return [
    { acType: 'YS', title: '银盛商户进件', headImg: 'qzv_ysfz_account_ys01.png', isValue: true, isDone: isThere('YS') },
    { acType: 'WECHAT', title: '微信支付商户进件', headImg: 'qzv_wx_logo01.png', isValue: false, isDone: isThere('WECHAT') },
    {
      acType: 'QZV',
      title: '禾木集账户提现绑定',
      headImg: 'qzv_qzv_logo01.png',
      isValue: true,
      isDone: Boolean(own?.wxAccount || own?.alipayAccount),
    },
  ]
}

/** What a shop has set up and what it lacks, or nothing: its merchant knows why then. */
export async function readAccounts(
  companyId: number,
  gUserId: number,
  { ask, whileShown }: Visit,
): Promise<PayAccountSetupRow[] | undefined> {
  const { data, failure } = await ask(MerchantApi.getFinMainInfo, { companyId, gUserId })
  if (failure) return void toastFailure(failure, '资金中心信息失败！')
  const unsigned = await whileShown(unsignedAmong(data.curAccountList, companyId))
  return setupRowsOf(data).map(row => ({ ...row, isUnsigned: unsigned.includes(row.acType) }))
}
export const isLacking = ({ isValue, isDone }: PayAccountSetupRow) => isValue && !isDone

/** A merchant who comes from his page as a user is reminded of what is missing, once. From other pages he has only come back. */
export function isFromMine(): boolean {
  const mark = kept.srcMymine.read()
  kept.srcMymine.remove()
  return mark === '1'
}
