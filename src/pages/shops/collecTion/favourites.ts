/*
 * Fetches the user's marked products in one large page and lets him tick some and take them out
 * with a single request. The ticks are `fid`s in a set beside the rows, so reading or drawing the
 * rows never depends on them. Switching edit mode, either way, empties that set.
 */
import { computed, ref } from 'vue'
import { usePagedList } from '@/components/lists/pagedList'
import { ask, toastFailure } from '@/core/ask'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'

/** The products that the user has marked, all at once: he can choose them all, to take them out. */
export function useFavourites() {
  const products = usePagedList(page => ask(AppCommon.getGWProductList, false, { mbfg: '0,1', uId: store.sidebar.curUserId }, page), {
    key: 'fid',
    size: 2000,
    areFull: true,
    listed: 'favourites',
  })
  const editStatus = ref(false)
  /** The ticked products, by their `fid`. */
  const chosen = ref(new Set<number>())
  // An empty list counts as all chosen, because `every` finds no row that is missing.
  const isAllChosen = computed(() => products.rows.every(({ fid }) => chosen.value.has(fid)))

  function toggleEdit() {
    editStatus.value = !editStatus.value
    chosen.value.clear()
  }
  // `delete` answers whether the id was there, so `add` runs only for a product that had no tick.
  const toggle = ({ fid }: GWProductRow) => void (chosen.value.delete(fid) || chosen.value.add(fid))
  const toggleAll = () => void (chosen.value = new Set(isAllChosen.value ? [] : products.rows.map(({ fid }) => fid)))

  const isRemoving = ref(false)
  async function CancelCollection() {
    // Going through the rows leaves out a ticked id that is no longer listed.
    const ids = products.rows.map(({ fid }) => fid).filter(fid => chosen.value.has(fid))
    if (!ids.length) return toast('未选择商品')
    isRemoving.value = true
    const changes = ids.map(id => ({ id, del: 1 as const }))
    const { failure } = await ask(AppCommon.collectGWProductInfo, changes)
    isRemoving.value = false
    // Ticks and edit mode stay after a failure, so the user can try again at once.
    if (failure) return toastFailure(failure, '取消收藏失败！')
    ids.forEach(products.remove)
    toggleEdit()
  }

  return { products, editStatus, chosen, isAllChosen, isRemoving, toggleEdit, toggle, toggleAll, CancelCollection }
}
