import { computed, ref, watch } from 'vue'
import { usePagedList } from '@/components/lists/pagedList'
import { useUserPosition } from '@/components/phone/userPosition'
import { usePageShown } from '@/components/pops/pop'
import { applyShopDistance } from '@/components/shops/shopRows'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { forgetPlace } from '@/core/router'
import { mapState, store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { ShopType } from '@/services/terms'

const question = {
  title: '还不知道您在哪里',
  message: '开启定位权限后, 禾木集为您精准推荐附近的抽奖商品 (由近到远)',
  cancelButtonText: '拒绝',
  confirmButtonText: '允许',
}
const noNetwork = { refused: false, message: '', code: 0 }

/**
 * The two lists of the home page: the shops of the city, and what is bought in groups. The nearest come first when the user may be
 * located. After a failure `retry` loads the rest of the page as well.
 */
export function useHomeLists(retry: () => unknown) {
  const getUserLoction = useUserPosition(refresh, question)

  /** All rows come at once, so there is never more to ask for. */
  function wholeList<Row extends object>(load: () => Promise<Outcome<readonly Row[]>>) {
    const list = usePagedList(async () => (store.sidebar.isOnLine ? load() : { failure: noNetwork }), { size: Infinity, idle: true })
    return Object.assign(list, { more: retry })
  }

  const shops = wholeList(async () => {
    const place = await getUserLoction()
    const { companyId, selDistrictInfo } = store.sidebar
    const order: Record<string, string | number> = place?.lat
      ? { sOrder: 'desc', lat: place.lat, lon: place.lng, sort: 1 }
      : { sField: 'heatSort', sOrder: 'asc' }
    const wanted = { shopType: ShopType.local, pid: companyId, pSize: 20, pIndex: 1, city: selDistrictInfo.city, ...order }
    const { data, failure } = await ask(AppCommon.getShopListAPI, wanted)
    return failure ? { failure } : { data: applyShopDistance(data, place) }
  })
  const products = wholeList(async () => {
    const place = await getUserLoction()
    return ask(AppCommon.queryOfflineProduct, place?.lat ? { lat: place.lat, lon: place.lng } : {})
  })

  const selListType = ref<0 | 1>(0)
  const shown = computed(() => (selListType.value === 0 ? shops : products))

  /** Loads the list on screen anew. Its rows stay until the answer is there. */
  function refresh() {
    return shown.value.refresh()
  }
  function onSelLstType(tab: 0 | 1) {
    selListType.value = tab
    void refresh()
  }

  // The shops of another city must go at once, and the new list is read from the top.
  watch(
    () => store.sidebar.selDistrictInfo.city,
    () => {
      forgetPlace('mysy')
      shops.reload()
    },
  )
  const isShown = usePageShown()
  watch(
    () => mapState.positionPerssion,
    isGranted => void (isGranted && isShown() && shown.value.state !== 'loading' && refresh()),
  )

  return { selListType, onSelLstType, shops, products, refresh }
}
