import { callBack, clsCall, type Page, sent, wholeBody } from '@/core/answer'
import type { Extra } from '@/core/query'
import { store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import { dowithCommonGetGWProductList, type GWProductRow } from './gwProductRow'
import { stillServes } from './keptLists'
import { fields, type ListBody, rowsOf } from './rows'

// ---- Products with their periods. Their rows are always read: no screen sees them as the server writes them. ----

/* @__NO_SIDE_EFFECTS__ */
function productQuery<Name extends string>(name: Name) {
  const answer = { label: '获取拼团商品列表', paging: 'pSize', answer: dowithCommonGetGWProductList } as const
  const allPeriods = clsCall(name, { cls: 'product_goodtype', action: 'QuerySpellPeriods', ...answer })
  const openPeriods = clsCall(name, { cls: 'product_custservice', action: 'QuerySpellfast', ...answer })
  return (
    page: Page<`dowith${Capitalize<Name>}`, GWProductRow[], [index: number]> | null,
    periods: boolean,
    parameters: Extra,
    tag: number,
    size: number,
    index: number,
  ) => (periods ? allPeriods : openPeriods)(page, parameters, tag, size, index)
}

/** With `periods` it finds past ones too, otherwise each product with the one that is open. */
export const getGWProductList = productQuery('getGWProductList')
export const getGWProductList2 = productQuery('getGWProductList2')
export const getGWFSTProductList = getGWProductList

/**
 * What goes with any product. It changes slowly: the store's list serves for a day and comes with tag 0.
 * The screen that gets a fresh one, with its own tag, gives it to the store.
 */
export function getCommonRelateGWProductList(...[page, periods, parameters, tag, size, index]: Parameters<typeof getGWProductList>) {
  const kept = store.sidebar.relateGWProductList
  if (kept && stillServes(kept.relateGWProductList, kept.getTime, 1, 0))
    callBack(page, 'dowithGetGWProductList', kept.relateGWProductList, 1, '', 0, index)
  else getGWProductList(page, periods, parameters, tag, size, index)
}

// ---- What the platform asks of buyers ----

/** Of type 5, `num` is the number of days in which the rest of a deposit order has to be paid. */
export interface GWCondition {
  type: number
  num: number
}
const conditionsOf = (body: ListBody) => rowsOf(body).map((row): GWCondition => fields(row, ['type', 'num'], getDBColInt))

export const getGWConditionInfo = clsCall('getGWConditionInfo', {
  cls: 'product_custservice',
  action: 'QuerySpellCondition',
  label: '获取拼团条件信息',
  answer(body: ListBody, tag) {
    const data = conditionsOf(body)
    if (tag <= 0 && data.length) store.toggleRemainPayDays(data.find(({ type }) => type === 5)?.num ?? 0)
    return { ...body, data }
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
