import { computed, effectScope, onScopeDispose, type Ref, ref, shallowRef, watch } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import { type PagedList, usePagedList } from '@/components/lists/pagedList'
import { followChanges } from '@/components/lists/changes'
import { useVisit } from '@/components/frame/visit'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { PMProductRow } from '@/services/merchant/merchantProducts'
import type { ProductClass } from '@/services/merchant/productClasses'

/** The class that holds all products. */
export const allClasses = -9

interface Wanted {
  companyId: number
  /** 0 at the shop, 1 take-away, 2 cash register. */
  takeOut: number
  /** 0 on the shelf, 1 off it. */
  status: number
  keyword?: string
}

/**
 * A shop's products, class by class. Each class keeps its rows while the user looks at another one, until something else is wanted. `chosen` is
 * the class that he looks at.
 */
export function useClassLists(wanted: () => Wanted, chosen: Ref<number>) {
  const visit = useVisit()

  const classes = shallowRef<readonly ProductClass[]>()
  async function loadClasses() {
    const { companyId, takeOut } = wanted()
    const { data, failure } = await visit.ask(MerchantApi.getPMClassList, { companyId, takeOut })
    if (failure) toastFailure(failure, '获取商品分类失败！')
    classes.value = data ?? classes.value ?? []
    if (!classes.value.some(({ id }) => id === chosen.value)) chosen.value = allClasses
  }
  watch(() => wanted().takeOut, loadClasses, { immediate: true })

  const ofClass = (id: number) => (id > 0 ? { productTypeId: id } : {})

  // ---- The rows ----

  const lists = new Map<number, PagedList<PMProductRow>>()
  let scope = effectScope(true)
  onScopeDispose(() => scope.stop())
  const generation = ref(0)
  watch(wanted, () => {
    scope.stop()
    scope = effectScope(true)
    lists.clear()
    generation.value++
  })
  function listOf(id: number) {
    if (!lists.has(id)) {
      const { keyword, ...asked } = wanted()
      const parameters = { ...asked, ...ofClass(id), ...(keyword && { keyword }) }
      lists.set(
        id,
        scope.run(() => usePagedList(page => ask(MerchantApi.getPMProductList, parameters, page), { key: 'id', listed: 'products' }))!,
      )
    }
    return lists.get(id)!
  }
  const list = computed(() => (generation.value, listOf(chosen.value)))

  // ---- How many there are ----

  const count = ref<number>()
  async function countRows() {
    const { companyId, takeOut, status } = wanted()
    const [id, of] = [chosen.value, generation.value]
    const { data, failure } = await visit.ask(MerchantApi.getPMClassProductCount, { companyId, takeOut, status, ...ofClass(id) })
    if (id !== chosen.value || of !== generation.value) return
    if (failure) toastFailure(failure, '获取商品数量失败！')
    count.value = data ?? count.value
  }
  watch(
    () => [chosen.value, generation.value],
    () => {
      count.value = undefined
      void countRows()
    },
    { immediate: true },
  )
  followChanges('products', { markStale: countRows, update: () => {}, remove: countRows })

  return { classes, list, count, loadClasses }
}
