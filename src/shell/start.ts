/*
 * Starts the services that the whole client shares. Core modules are handed their dialogs and
 * phone features as functions, and most of those load their component only when they are called.
 * `startClient` awaits nothing, so the order of its lines doesn't tell which part is ready first;
 * the map setup waits for the system parameters by itself.
 */
import { watch } from 'vue'
import { isPhoneApp } from '@/platform/phone'
import { closePopThrough } from '@/core/pageHistory'
import { askByDialog } from '@/components/pops/dialog'
import { closeTopPop } from '@/components/pops/pop'
import { updateThrough } from '@/core/appUpdate'
import { locateThrough } from '@/core/location'
import { askThrough } from '@/core/question'
import { initAppEnvironment } from '@/core/session'
import { mapState, store } from '@/core/store'
import { loadSysInfo, parametersKnown } from '@/core/sysParams'
import { afterLoad } from '@/core/timing'
import { findLostFiles } from './lostFiles'

/** AMap draws only for a page that names its security code; the other maps need none. */
function setAMapSConfig() {
  const { curMapType, AMapSecurityKey } = store.sidebar
  if (curMapType !== 0) return mapState.SetisSecurityReady(true)
  // Only map type 0 gets this far. Without a key the ready mark is not set here.
  if (!AMapSecurityKey) return console.info('地图安全密钥未配置')
  // AMap reads this object from the window when its script loads, so it has to be there before the
  // map is marked as ready.
  Object.assign(window, { _AMapSecurityConfig: { securityJsCode: AMapSecurityKey } })
  mapState.SetisSecurityReady(true)
}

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
  if (isPhoneApp()) import('./phoneApp').then(({ startPhoneApp }) => startPhoneApp(), console.warn)
  // Runs on a change only: a flag that turns true asks for the city, one that turns false does
  // nothing.
  watch(
    () => mapState.cityInconformityFlage,
    async isElsewhere => isElsewhere && (await import('@/components/phone/cityConsistency')).askForCity(),
  )
  // Nothing can be pressed before the first page is there.
  import('./keys').then(({ pressByKey }) => document.addEventListener('keydown', pressByKey)).catch(console.warn)
  import('./secondTaps').then(({ keepSecondTaps }) => keepSecondTaps()).catch(console.warn)
  findLostFiles()
  afterLoad(() => countVisitor().catch(console.warn), 5000)
}
