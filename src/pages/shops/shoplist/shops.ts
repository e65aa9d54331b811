import { computed, reactive, watch } from 'vue'
import { usePagedList } from '@/components/lists/pagedList'
import type { SortOption } from '@/components/lists/sortAndSearch'
import { useListPlace } from '@/components/phone/listPlace'
import { usePageShown } from '@/components/pops/pop'
import { applyShopDistance, type ShopRow } from '@/components/shops/shopRows'
import { ask } from '@/core/ask'
import { router } from '@/core/router'
import { mapState, store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { ShopType } from '@/services/terms'

export const sorts: SortOption[] = [
  { text: '距离优先', value: 1 },
  { text: '综合排序', value: 'a', sField: 'heatSort', sOrder: 'desc' },
  { text: '开奖数量', value: 'd', sField: 'ccnt', sOrder: 'desc' },
]

/** The results of a search belong to the page before, and have no tab bar. */
export const isSearch = ({ lp }: { lp?: unknown }) => getDBColInt(lp) === 1
// The guards of a kept page are not asked when it is built anew for another address.
router.beforeResolve(({ name, query, meta }) => {
  if (name === 'shoplist') meta.tarber = !isSearch(query)
})

export interface Wanted {
  /** 0: shops of all types. */
  typeId: number
  keyword: string
  /** 1: only shops that deliver. */
  taw: 0 | 1
  sort: SortOption
}
const size = 20

/** The shops of the chosen city that the user looks for. */
export function useFoundShops(entry: Omit<Wanted, 'sort'>) {
  const wanted = reactive<Wanted>({ ...entry, sort: sorts[0] })
  const { place, findPlace, ...placing } = useListPlace(() => shops.refresh())
  /** Without a place nobody can tell which shop is nearer. */
  const sort = computed(() => (wanted.sort.sField || place.value ? wanted.sort : sorts[1]))

  const shops = usePagedList(
    async ({ size: pSize, index: pIndex }) => {
      if (pIndex === 1) await findPlace()
      const { typeId, keyword, taw } = wanted
      const { sField, sOrder } = sort.value
      const { data, failure } = await ask(AppCommon.getShopListAPI, {
        shopType: ShopType.local,
        pid: store.sidebar.companyId,
        city: store.sidebar.selDistrictInfo.city,
        typeId: typeId || undefined,
        name: keyword.trim() || undefined,
        ...(taw && { takeOutSwitch: 1, takeAwaySwitch: 1 }),
        ...(sField ? { sField, sOrder } : { sort: 1, lat: place.value?.lat, lon: place.value?.lng }),
        pSize,
        pIndex,
      })
      return failure ? { failure } : { data: applyShopDistance(data, place.value) }
    },
    {
      key: 'id',
      areUnique: true,
      size,
      read: (rows: ShopRow[]) => ({ rows: rows.filter(({ id }) => id > 0), isLast: rows.length < size }),
    },
  )
  /** While the user is typing the old shops stay until the new ones have come. */
  function look(change: Partial<Wanted>, isTyping = false) {
    Object.assign(wanted, change)
    if (isTyping) void shops.refresh()
    else shops.reload()
  }

  const isShown = usePageShown()
  watch(
    () => mapState.positionPerssion,
    isGranted => void (isGranted && isShown() && shops.state !== 'loading' && shops.refresh()),
  )
  return { wanted, sort, place, shops, look, ...placing }
}
