import type { Visit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

/**
 * What the shop is and does can have changed since its merchant has logged in: all pages behind the counter go by it. Answers how far its
 * application for an account is.
 */
export async function refreshShop(Id: number, { ask }: Visit): Promise<number | undefined> {
  const { data, failure } = await ask(AppCommon.getCompanyList, { Id }, { size: 1, index: 1 })
  if (failure) return void toastFailure(failure, '获取公司信息失败！')
  const account = store.sidebar.adminAccountInfo
  if (!data.length || account?.companyId !== Id) return undefined
  const { shopType, takeOutSwitch, posSwitch, alipayWithdrawClientUserId, wxWithdrawClientUserId } = data[0]
  store.toggleAdminAccountInfo({
    ...account,
    shopType,
    takeOutSwitch,
    posSwitch,
    alipayWithdrawClientUserId,
    wxWithdrawClientUserId,
  })
  return data[0].ysMerchantApplyStatus
}
