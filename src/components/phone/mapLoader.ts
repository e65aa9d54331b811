import { watch } from 'vue'
import { type AMapApi, loadAMap } from '@/platform/amap'
import { loadTMap, type TMapApi } from '@/platform/tencentMap'
import { mapState, store } from '@/core/store'
import { settings } from '@/settings'

let aMap: Promise<AMapApi> | undefined
let tMap: Promise<TMapApi> | undefined
/** How often in a row AMap has failed to load. */
let failures = 0
const mostFailures = 3

/** AMap works only for a page that names its security code, which comes with the system parameters. */
async function securityCode() {
  if (mapState.isSecurityReady) return
  await new Promise((resolve, reject) => {
    watch(() => mapState.isSecurityReady, resolve, { once: true })
    setTimeout(() => reject(new Error('AMap安全配置超时')), 10_000)
  })
}

async function startAMap() {
  try {
    await securityCode()
    const loaded = await loadAMap(settings.amapSite, store.sidebar.AMapKey)
    failures = 0
    return loaded
  } catch (failure) {
    aMap = undefined
    // Tries again by itself: the next caller should not have to wait because the network was down for a moment.
    if (++failures < mostFailures) setTimeout(() => getAMap().catch(() => undefined), 2000)
    throw failure
  }
}

/** Loads AMap once for all callers. A client without a security code gives up after three attempts. */
export function getAMap(): Promise<AMapApi> {
  if (failures >= mostFailures && !mapState.isSecurityReady) return Promise.reject(new Error('getAMap 已达到最大重试次数(3)'))
  return (aMap ??= startAMap())
}

export const getTMap = (): Promise<TMapApi> =>
  (tMap ??= loadTMap(settings.TMapSite, store.sidebar.TMapKey).catch(failure => {
    tMap = undefined
    throw failure
  }))
