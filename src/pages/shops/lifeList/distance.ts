/*
 * Works out two texts for a shop's page: the distance to the user and, where the shop delivers,
 * the delivery time. Both come from `getLocation`, which needs the shop to be loaded and does
 * nothing before that. It runs when the caller asks, and again when the permission to read the
 * position is granted.
 */
import { ref, watch } from 'vue'
import { getLocationDistance } from '@/components/frame/screenHelpers'
import { getClientLoction, isValidLocationInfo, setCurLocationInfo } from '@/core/location'
import { mapState, store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { Storefront } from './page'

/** 45分, 1小时, 2小时15分 */
export function sendTimeText(minutes: number): string {
  const hours = Math.floor(minutes / 60)
  const rest = minutes % 60
  // Minutes are left out only beside full hours: 135 gives 2小时15分, 120 gives 2小时, and 0 still
  // gives 0分.
  return [hours > 0 && `${hours}小时`, (rest > 0 || !hours) && `${rest}分`].filter(Boolean).join('')
}

/** How far the shop is from the user, and how long a delivery to him takes. */
export function useDistance(page: Storefront) {
  const distance = ref('')
  const curSendTAWTime = ref('')

  async function getLocation() {
    const shop = page.curCompanyData
    if (!shop) return
    distance.value = '正在计算...'
    // The position is asked for only when the stored one is not valid; the next line reads it back
    // from the store.
    if (!isValidLocationInfo(store.sidebar.curLocationInfo)) setCurLocationInfo(await page.visit.whileShown(getClientLoction(null, false)))
    const { lat, lng: lon } = store.sidebar.curLocationInfo
    const { latitude, longitude } = shop
    distance.value = getLocationDistance(lat, lon, latitude, longitude)
    if (!distance.value || shop.takeOutSwitch !== 1) return
    const { data: minutes } = await page.visit.ask(AppCommon.getShopTakeAwayTime, { lat, lon, latitude, longitude })
    // Without an answer, or with 0 minutes, the earlier text stays.
    if (minutes) curSendTAWTime.value = sendTimeText(minutes)
  }
  watch(
    () => mapState.positionPerssion,
    isAllowed => isAllowed && getLocation(),
  )
  return { distance, curSendTAWTime, getLocation }
}
