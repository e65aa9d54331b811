import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import type { CachedList } from '@/core/store/types'
import * as AppCommon from '@/services/AppCommon'
import { stillServes } from '@/services/system/keptLists'
import type { ProductTypeEntry } from '@/services/groupbuy/productTypes'

/**
 * The platform's own types of products. Those that a lottery code opens stay hidden until the user has had such a code, or has come for
 * that type (`openedId`).
 */
export async function platformTypes(openedId = 0): Promise<Outcome<ProductTypeEntry[]>> {
  const { data, failure } = await ask(AppCommon.getSysProductTypeList, true, 0)
  if (failure) return { failure }
  const opened = [...store.sidebar.acHideTypeIDList, openedId]
  return { data: data.articles.filter(({ id, show }) => show === 0 || opened.includes(id)) }
}

/** The store's fields for zones that have types of their own. */
const places = {
  4: { field: 'zeroProductTypeList', keep: store.toggleZeroProductTypeList },
  5: { field: 'shopGiveProductTypeList', keep: store.toggleShopGiveProductTypeList },
  6: { field: 'dpshopMallProductTypeList', keep: store.toggleDpshopMallProductTypeList },
} as const

/** The types of a zone, by `stype`. They are kept for ten minutes. */
export async function typesOfZone(stype: keyof typeof places): Promise<Outcome<ProductTypeEntry[]>> {
  const { field, keep } = places[stype]
  const kept = store.sidebar[field] as CachedList<typeof field, ProductTypeEntry[]> | null
  if (kept && stillServes(kept[field], kept.getTime, 10, 2)) return { data: kept[field] }

  const shown = { show: '0,2', sField: 'sort', sOrder: 'asc', typeId: 1, stype, companyId: store.sidebar.companyId }
  const { data, failure } = await ask(AppCommon.getProductTypeList, 0, shown)
  if (failure) return { failure }
  keep(data.articles)
  return { data: data.articles }
}
