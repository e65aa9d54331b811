import { hideSplash, leaveApp, listenToPhone } from '@/platform/phone'
import { offerWechat } from '@/platform/wechatApp'
import { initAppPermissions } from '@/components/phone/cameraRight'
import { refreshLocationPermission } from '@/components/phone/location'
import { closeTopPop } from '@/components/pops/pop'
import { goback } from '@/core/navigation'
import { agreed } from '@/core/question'
import { mapState } from '@/core/store'
import { settings } from '@/settings'
import { ringForOrders } from './orderNotice'

/** The hardware back key leaves an open pop, then the page, and asks before it leaves the app. */
async function goBackByKey() {
  if (closeTopPop()) return
  if (location.hash.replace(/^#\/?/, '')) return goback()
  if (await agreed('确定退出系统？', '退出')) void leaveApp()
}

/** What only the phone app begins with. */
export function startPhoneApp() {
  offerWechat(settings.wxAppId, settings.wxAppLink)
  return listenToPhone({
    ready() {
      mapState.SetisReady(true)
      void initAppPermissions()
      ringForOrders()
      setTimeout(hideSplash, 1000)
    },
    // The user may have changed the permissions in the phone's settings.
    resume: refreshLocationPermission,
    back: goBackByKey,
  })
}
