import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { ProductTypeEntry } from '@/services/productTypes'

/** The platform's own types. Those that a lottery code opens are hidden until the user has had one, or has come for them (`openedId`). */
export async function platformTypes(openedId = 0): Promise<Outcome<ProductTypeEntry[]>> {
  const { data, failure } = await ask(AppCommon.getSysProductTypeList, true, 0)
  if (failure) return { failure }
  const opened = [...store.sidebar.acHideTypeIDList, openedId]
  return { data: data.articles.filter(({ id, show }) => show === 0 || opened.includes(id)) }
}

/** Some zones have types of their own, known by `stype`. */
export async function typesOfZone(stype: number): Promise<Outcome<ProductTypeEntry[]>> {
  const shown = { show: '0,2', sField: 'sort', sOrder: 'asc', typeId: 1, stype, companyId: store.sidebar.companyId }
  const { data, failure } = await ask(AppCommon.getProductTypeList, 0, shown)
  return failure ? { failure } : { data: data.articles }
}
