import { computed, effectScope, onScopeDispose, type Ref, ref, shallowRef, watch } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import type { WantedPage } from '@/core/outcome'
import { followChanges } from '@/components/lists/changes'
import { type PagedList, usePagedList } from '@/components/lists/pagedList'
import { useVisit } from '@/components/frame/visit'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { PMProductRow } from '@/services/merchant/merchantProducts'
import type { ProductClass } from '@/services/merchant/productClasses'

/** The class that holds all products. */
export const allClasses = -9
const ofClass = (id: number) => (id > 0 ? { productTypeId: id } : {})

export interface Wanted {
  companyId: number
  /** 0 at the shop, 1 take-away, 2 the till. */
  takeOut: number
  /** 0 on the shelf, 1 off it. */
  status: number
  /** How they are sold. */
  mark?: number
  keyword?: string
}

/** How many products the server has now of a class, or of all. `complete` asks again if that has failed. */
export function useProductCount(wanted: () => Pick<Wanted, 'companyId' | 'takeOut' | 'status'>, classId = () => allClasses) {
  const { ask } = useVisit()
  const count = ref<number>()
  let question = 0
  let hasFailed = false
  async function load() {
    const asked = ++question
    hasFailed = false
    const { companyId, takeOut, status } = wanted()
    const { data, failure } = await ask(MerchantApi.getPMClassProductCount, { companyId, takeOut, status, ...ofClass(classId()) })
    if (asked !== question) return
    hasFailed = Boolean(failure)
    if (failure) toastFailure(failure, '获取商品数量失败！')
    else count.value = data
  }
  watch(
    [wanted, classId],
    () => {
      count.value = undefined
      void load()
    },
    { immediate: true },
  )
  followChanges('products', { markStale: load, update: () => {}, remove: load })
  return { count, complete: () => void (hasFailed && load()) }
}

/**
 * A shop's products, class by class. Each class keeps its rows while the user looks at another one, until something else is wanted. `chosen` is
 * the class that he looks at; where it is gone, `otherwise` says which one he sees. `begun` hears that a list begins, or begins anew.
 */
export function useClassLists(
  wanted: () => Wanted,
  chosen: Ref<number>,
  otherwise: (classes: readonly ProductClass[]) => number,
  begun = () => {},
) {
  const visit = useVisit()

  const classes = shallowRef<readonly ProductClass[]>()
  let hasFailed = false
  async function loadClasses() {
    hasFailed = false
    const { companyId, takeOut } = wanted()
    const { data, failure } = await visit.ask(MerchantApi.getPMClassList, { companyId, takeOut })
    if (takeOut !== wanted().takeOut) return
    hasFailed = Boolean(failure)
    if (failure) toastFailure(failure, '获取商品分类失败！')
    classes.value = data ?? classes.value ?? []
    if (!classes.value.some(({ id }) => id === chosen.value)) chosen.value = otherwise(classes.value)
  }
  watch(
    () => wanted().takeOut,
    (_, before) => {
      if (before !== undefined) chosen.value = allClasses
      classes.value = undefined
      void loadClasses()
    },
    { immediate: true },
  )
  followChanges('productClasses', { markStale: loadClasses, update: () => {}, remove: loadClasses })

  function read(page: WantedPage, parameters: object) {
    if (page.index === 1) {
      begun()
      if (hasFailed) void loadClasses()
    }
    return ask(MerchantApi.getPMProductList, parameters, page)
  }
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
        scope.run(() => usePagedList(page => read(page, parameters), { key: 'id', areFull: true, listed: 'products' }))!,
      )
    }
    return lists.get(id)!
  }

  return { classes, list: computed(() => (generation.value, listOf(chosen.value))) }
}
