import { clsCall, ownCall, sent, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Outcome, WantedPage } from '@/core/outcome'
import type { Value } from '@/core/query'
import { store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import { dowithCommonGetGWProductList, type GWProductRow } from './gwProductRow'
import { stillServes } from '../system/keptLists'
import { fields, type ListBody, rowsOf } from '../rows'

// ---- Products with their periods. Their rows are always read: no screen sees them as the server writes them. ----

const products = { label: '获取拼团商品列表', paging: 'pSize', answer: dowithCommonGetGWProductList } as const
const allPeriods = clsCall('getGWProductList', { cls: 'product_goodtype', action: 'QuerySpellPeriods', ...products })
const openPeriods = clsCall('getGWProductList', { cls: 'product_custservice', action: 'QuerySpellfast', ...products })

const productsWith = (periods: boolean, parameters: Readonly<Record<string, Value | undefined>>, page: WantedPage) =>
  ask(periods ? allPeriods : openPeriods, parameters, page)
/** With `periods` it finds past ones too, otherwise each product with the one that is open. */
export const getGWProductList = ownCall('getGWProductList', productsWith)
/** The same for a page that is called back for two such lists. */
export const getGWProductList2 = ownCall('getGWProductList2', productsWith)
/** The same by filters that travel in the body. */
export const querySpellfast = clsCall('querySpellfast', {
  cls: 'product_custservice',
  action: 'QuerySpellfast',
  label: '获取拼团商品列表',
  record: sent<Readonly<Record<string, Value | undefined>>>('params'),
  answer: dowithCommonGetGWProductList,
})

/** What goes with any product. It changes slowly: the store's list serves for a day. */
export const getCommonRelateGWProductList = ownCall(
  'getGWProductList',
  async (parameters: Readonly<Record<string, Value | undefined>>, page: WantedPage): Promise<Outcome<GWProductRow[]>> => {
    const kept = store.sidebar.relateGWProductList
    if (kept && stillServes(kept.relateGWProductList, kept.getTime, 1, 0)) return { data: kept.relateGWProductList }
    const answer = await ask(openPeriods, parameters, page)
    if (answer.data) store.toggleRelateGWProductList(answer.data)
    return answer
  },
)

// ---- What the platform asks of buyers ----

/** Of type 5, `num` is the number of days in which the rest of a deposit order has to be paid. */
interface GWCondition {
  type: number
  num: number
}
const conditionsOf = (body: ListBody) => rowsOf(body).map((row): GWCondition => fields(row, ['type', 'num'], getDBColInt))

export const getGWConditionInfo = clsCall('getGWConditionInfo', {
  cls: 'product_custservice',
  action: 'QuerySpellCondition',
  label: '获取拼团条件信息',
  answer(body: ListBody) {
    const conditions = conditionsOf(body)
    if (conditions.length) store.toggleRemainPayDays(conditions.find(({ type }) => type === 5)?.num ?? 0)
    return conditions
  },
})

/** Refused when a user has had his share of the special offers. */
export const checkGWProductSPUserLimit = clsCall('checkGWProductSPUserLimit', {
  cls: 'product_order',
  action: 'QueryTjAllow',
  label: '判断特殊拼团用户是否可拼',
  answer: wholeBody<object>(),
})

/** Adds a group buy (`pid` is its gid) to the user's favourites, or takes a favourite out of them. */
type FavouriteChange = { userId: number; pid: number } | { id: number; del: 1 }
export const collectGWProductInfo = clsCall('collectGWProductInfo', {
  cls: 'product_shopapply',
  action: 'SaveFav',
  label: '拼团收藏操作',
  record: sent<FavouriteChange[]>(),
  answer: wholeBody<{ ids?: string }>(),
})
export const saveFav = ownCall('saveFav', (changes: FavouriteChange[]) => ask(collectGWProductInfo, changes))
