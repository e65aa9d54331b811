import { openPhoneSettings } from '@/platform/geolocation'
import { areNoticesOff } from '@/platform/push'
import { setStoreAccountInfo } from '@/core/accounts'
import { setErrorLogMsg } from '@/core/errorLog'
import { agreed } from '@/core/question'
import { type AccountInfo, store, type TokenInfo } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { ringForMerchant, stopRinging } from '@/services/merchant/pushRegistration'

/** A merchant and a platform operator can be logged in side by side: each session begins and ends for itself. */
export const sessions = {
  merchant: {
    begin(account: AccountInfo, { tokenName, tokenValue }: TokenInfo) {
      AppCommon.resetRoleLoggingOut('merchant')
      store.toggleIsMerchantToken({ merchantTokenName: tokenName, merchantTokenValue: tokenValue })
      setStoreAccountInfo(account)
      ringForMerchant(account.userId)
      void offerNotices()
    },
    end() {
      store.toggleMerchantOutLogin()
      setStoreAccountInfo(null)
    },
  },
  platform: {
    begin(account: AccountInfo, { tokenName, tokenValue }: TokenInfo) {
      AppCommon.resetRoleLoggingOut('platform')
      store.toggleIsPlatformToken({ platformTokenName: tokenName, platformTokenValue: tokenValue })
      store.togglePlatAccountInfo(account)
    },
    end() {
      store.togglePlatformOutLogin()
      store.togglePlatAccountInfo(null)
    },
  },
}

/** The merchant's orders ring on this phone no longer. Whatever fails there, he is logged out. */
export function logOutMerchant() {
  const { curUserId, adminAccountInfo } = store.sidebar
  const account = JSON.stringify({ ...adminAccountInfo, password: undefined })
  for (const step of [stopRinging, () => store.toggleMerchantOutLogin(), () => setStoreAccountInfo(null)])
    try {
      step()
    } catch (error) {
      setErrorLogMsg(`商户退出登录出错：${JSON.stringify(String(error))}`, `用户ID：${curUserId} 商户账户信息：${account}`, false)
    }
}

/** Orders come in while the merchant does something else: without notices he misses them. */
async function offerNotices() {
  if (!(await areNoticesOff())) return
  const buttons = { confirm: '去开启', cancel: '暂不开启' }
  if (!(await agreed('通知权限未开启，可能无法及时收到订单消息，是否前往设置开启？', '开启通知权限', buttons))) return
  if ((await openPhoneSettings('app_notification')) !== 'done') console.warn('打开通知设置失败')
}
