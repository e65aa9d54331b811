import { clsCall, dataOf } from '@/core/answer'
import type { Extra } from '@/core/query'
import { store } from '@/core/store'
import { getDBColStr } from '@/core/values'
import type { GWProductRow } from './gwProductRow'

/** A commander opens a period of his own for a product, a case, and invites others to it. */

const openCase = clsCall('createGWMasterCase', {
  cls: 'product_spell',
  action: 'spellPeriodsAdd',
  label: '团长建团',
  signed: ['gid'],
  answer: dataOf<{ sid?: number | string } | null>(),
})
export const createGWMasterCase = (page: Parameters<typeof openCase>[0], gid: number, parameters: Extra) =>
  openCase(page, gid, parameters, 0)

const endCase = clsCall('cancelGWMasterCase', {
  cls: 'product_spell',
  action: 'spellcancel',
  label: '团长取消团',
  signed: ['sid'],
  answer: dataOf<unknown>(),
})
export const cancelGWMasterCase = (page: Parameters<typeof endCase>[0], sid: number) => endCase(page, sid, '', 0)

type Case = Pick<GWProductRow, 'id' | 'companyId' | 'totalNum' | 'type'>

/** Why a commander with these open cases can't open another one, or nothing. */
export function caseLimitFault(openCases: readonly Case[], limit: number = store.sidebar.createGWMasterMaxCaseCnt): string | undefined {
  if (!openCases.length || openCases.length < limit) return
  const rank = getDBColStr(store.sidebar.gwHeadRankObj?.name)
  return `${rank === '无' ? '' : rank}最多可建${limit}个团，已达上限！`
}
/** One case of a product has to fill up before the next is opened. */
export const sameCaseFault = (openCases: readonly Case[], product: Case) =>
  openCases.some(
    ({ id, companyId, totalNum, type }) =>
      id === product.id && companyId === product.companyId && totalNum === product.totalNum && type === product.type,
  )
    ? '对不起，您当前团拼完后才能创建新团！'
    : undefined
