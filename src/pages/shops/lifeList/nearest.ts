/*
 * Locates the user, fetches up to ten shops around him and lets him pick one. `getCurLocation` is
 * the way in, and it starts over after the privacy consent and after a refresh of the location.
 * `findUser` leaves the place in the store, from where the request takes it. Where a pop opens,
 * its events carry the flow on; otherwise it ends in `goOn`, with 0 when no shop was chosen.
 */
import { h, onDeactivated, onScopeDispose, shallowRef } from 'vue'
import { comLoading } from '@/components/frame/loading'
import { openLocationPermission } from '@/components/phone/location'
import { usePop } from '@/components/pops/pop'
import { applyShopDistance, type ShopRow } from '@/components/shops/shopRows'
import { checkAppAgrPrivacy } from '@/core/startUp'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import { getShopListAPI } from '@/services/location/CompanyCityApi'
import type { Storefront } from './page'

/**
 * The code that the user has scanned serves every shop: he is asked in which of the nearest he is. `goOn` hears of the one that he
 * has chosen, or of none. The page mounts `NearestPops`.
 */
export function useNearestShop({ visit }: Storefront, goOn: (shopId: number) => unknown) {
  const searchShopList = shallowRef<ShopRow[]>([])
  const { Pop: PrivacyPop, open: askForPrivacy } = usePop(() => import('@/components/login/AgreePrivacyPoliciesPop.vue'))
  const { Pop: AlertPop, open: showAlert } = usePop(() => import('./BottomLocationAlertPop.vue'))
  const { Pop: NearbyPop, open: showShops } = usePop(() => import('./BttomShopNearByPop.vue'))

  async function getCurLocation() {
    // Nothing is located before the user has agreed. His yes runs this function again from the
    // top, his no ends in `goOn(0)`.
    if (!checkAppAgrPrivacy())
      return void askForPrivacy({ closeAgreePrivacyPoliciesPop: isAgreed => (isAgreed ? getCurLocation() : goOn(0)) })
    comLoading.showComponent('最近店铺查询中......')
    const isFound = await findUser()
    if (!isFound) comLoading.closeComponent()
    // The flow pauses here: `AlertPop` either closes, which means no shop, or calls
    // `refreshLocation`.
    if (!isFound) return void showAlert()

    // Read only after `findUser`, which may just have put a new place into the store.
    const { curLocationInfo: place, selDistrictInfo } = store.sidebar
    const wanted = { qzvSort: 1, shopType: 4, pSize: 10, pIndex: 1, lat: place.lat, lon: place.lng, city: selDistrictInfo.city }
    const { data: shops, failure } = await visit.ask(getShopListAPI, wanted)
    comLoading.closeComponent()
    if (failure) return goOn(0)
    searchShopList.value = applyShopDistance(shops, place)
    if (shops.length) return void showShops()
    toast('查找店铺列表为空！')
    // Leaves the toast two seconds before `goOn` takes over.
    await visit.whileShown(new Promise(done => setTimeout(done, 2000)))
    goOn(0)
  }

  async function findUser(): Promise<boolean> {
    // A valid place that is already in the store is used again, without asking or locating.
    if (!AppCommon.isValidLocationInfo(store.sidebar.curLocationInfo)) {
      // Who was never asked whether he may be located is asked now: without his place there is nothing to choose from.
      if (!kept.locationDialog.read()) await visit.whileShown(openLocationPermission())
      AppCommon.setCurLocationInfo(await visit.whileShown(AppCommon.getClientLoction(null, false)))
    }
    // Checked once more, because locating may have brought no usable place.
    return AppCommon.isValidLocationInfo(store.sidebar.curLocationInfo)
  }
  // Asks for the permission even if `kept.locationDialog` says that the user was asked before,
  // since here he has requested it himself.
  async function refreshLocation() {
    await visit.whileShown(openLocationPermission())
    await getCurLocation()
  }

  // A kept page is only deactivated, another one is disposed of. In both cases the loading sign
  // must not outlast the page that showed it.
  onDeactivated(comLoading.closeComponent)
  onScopeDispose(comLoading.closeComponent)

  const NearestPops = () => [
    h(PrivacyPop, { applyType: 1 }),
    h(AlertPop, { onOnCloseComponentPop: () => goOn(0), onOnRefreshLocation: refreshLocation }),
    h(NearbyPop, { list: searchShopList.value, onOnCloseComponentPop: () => goOn(0), onOnLoadShop: ({ id }: { id: number }) => goOn(id) }),
  ]
  return { getCurLocation, NearestPops }
}
