import { computed, ref, watch } from 'vue'
import { usePagedList } from '@/components/lists/pagedList'
import { usePageShown } from '@/components/pops/pop'
import { applyShopDistance } from '@/components/shops/shopRows'
import { refusal } from '@/core/answer'
import type { RestResponse } from '@/core/requestApi'
import { mapState, store } from '@/core/store'
import { getShopListAPI } from '@/services/CompanyCityApi'
import { queryOfflineProduct } from '@/services/offlineProductApi'
import { useUserPosition } from './position'

/**
 * The two lists of the home page, the shops of the city and what is bought in groups, the nearest first when the user may be located.
 * Who tries again after a failure wants the rest of the page too: that is `retry`.
 */
export function useHomeLists(retry: () => unknown) {
  const getUserLoction = useUserPosition(refresh)

  /** All rows come at once, so there is never more to ask for. */
  function wholeList<Row>(ask: () => Promise<RestResponse<readonly Row[] | null>>) {
    const list = usePagedList<Row>(
      async (_, done) => {
        const body = store.sidebar.isOnLine ? await ask().catch(() => undefined) : undefined
        const refused = body ? refusal(body) : ''
        if (refused === undefined) done(body?.data ?? [])
        else done('failed', refused)
      },
      { size: Infinity, idle: true },
    )
    return Object.assign(list, { more: retry })
  }

  const shops = wholeList(async () => {
    const place = await getUserLoction()
    const { companyId, selDistrictInfo } = store.sidebar
    const order: Record<string, string | number> = place?.lat
      ? { sOrder: 'desc', lat: place.lat, lon: place.lng, sort: 1 }
      : { sField: 'heatSort', sOrder: 'asc' }
    const answer = await getShopListAPI({ shopType: 4, pid: companyId, pSize: 20, pIndex: 1, city: selDistrictInfo.city, ...order })
    return { ...answer, data: applyShopDistance(answer.data ?? [], place) }
  })
  const products = wholeList(async () => {
    const place = await getUserLoction()
    return queryOfflineProduct(place?.lat ? { lat: place.lat, lon: place.lng } : undefined)
  })

  const selListType = ref<0 | 1>(0)
  const shown = computed(() => (selListType.value === 0 ? shops : products))

  /** Loads the list on screen anew and resolves with its answer. The rows stay until then. */
  function refresh(): Promise<unknown> {
    const list = shown.value
    list.refresh()
    return new Promise(resolve => watch(() => list.state, resolve, { once: true }))
  }
  function onSelLstType(tab: 0 | 1) {
    selListType.value = tab
    void refresh()
  }

  // The shops of another city are of no use.
  watch(() => store.sidebar.selDistrictInfo.city, shops.reload)
  const isShown = usePageShown()
  watch(
    () => mapState.positionPerssion,
    isGranted => void (isGranted && isShown() && shown.value.state !== 'loading' && refresh()),
  )

  return { selListType, onSelLstType, shops, products, refresh }
}
