import { watch } from 'vue'
import { hideSplash, leaveApp, listenToPhone } from '@/platform/phone'
import { closePopThrough } from '@/core/pageHistory'
import { askByDialog } from '@/components/pops/dialog'
import { closeTopPop } from '@/components/pops/pop'
import { updateThrough } from '@/core/appUpdate'
import { locateThrough } from '@/core/location'
import { goback } from '@/core/navigation'
import { agreed, askThrough } from '@/core/question'
import { initAppEnvironment } from '@/core/session'
import { mapState, store } from '@/core/store'
import { loadSysInfo, parametersKnown } from '@/core/sysParams'
import { afterLoad } from '@/core/timing'
import { pressByKey } from './keys'
import { findLostFiles } from './lostFiles'

/** AMap draws only for a page that names its security code; the other maps need none. */
function setAMapSConfig() {
  const { curMapType, AMapSecurityKey } = store.sidebar
  if (curMapType !== 0) return mapState.SetisSecurityReady(true)
  if (!AMapSecurityKey) return console.info('地图安全密钥未配置')
  Object.assign(window, { _AMapSecurityConfig: { securityJsCode: AMapSecurityKey } })
  mapState.SetisSecurityReady(true)
}

/** The hardware back key leaves an open pop, then the page, and asks before it leaves the app. */
async function goBackByKey() {
  if (closeTopPop()) return
  if (location.hash.replace(/^#\/?/, '')) return goback()
  if (await agreed('确定退出系统？', '退出')) void leaveApp()
}

/** The user may have changed the permissions in the phone's settings. */
const lookAtPermissions = async () => (await import('@/components/phone/location')).refreshLocationPermission()

const initPermissions = async () => (await import('@/components/phone/cameraRight')).initAppPermissions()

async function countVisitor() {
  const { reportVisitor } = await import('@/components/phone/visitorFingerprint')
  await reportVisitor()
}

export function startClient() {
  void initAppEnvironment('production')
  void loadSysInfo()
  void parametersKnown.then(setAMapSConfig)
  askThrough(askByDialog)
  locateThrough(async (...given) => (await import('@/components/phone/location')).getClientLocation(...given))
  closePopThrough(closeTopPop)
  updateThrough(async tag => (await import('@/components/phone/appUpdate')).lookForUpdate(tag))
  void listenToPhone({
    ready() {
      mapState.SetisReady(true)
      void initPermissions()
      import('./orderNotice').then(({ ringForOrders }) => ringForOrders(), console.warn)
      setTimeout(hideSplash, 1000)
    },
    resume: lookAtPermissions,
    back: goBackByKey,
  })
  watch(
    () => mapState.cityInconformityFlage,
    async isElsewhere => isElsewhere && (await import('@/components/phone/cityConsistency')).askForCity(),
  )
  document.addEventListener('keydown', pressByKey)
  findLostFiles()
  afterLoad(() => countVisitor().catch(console.warn), 5000)
}
