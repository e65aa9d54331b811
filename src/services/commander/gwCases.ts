import { clsCall, dataOf, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import type { GWProductRow } from '../groupbuy/gwProductRow'
import { getGWProductList } from '../groupbuy/gwProducts'
import type { RawRow } from '../rows'
import { caseLimitOf, getUserGWCommanderRank } from './commanderLevels'

/** A commander opens a period of his own for a product, a case, and invites others to it. */

/** For the group buy `gid`. */
export const createGWMasterCase = clsCall('createGWMasterCase', {
  cls: 'product_spell',
  action: 'spellPeriodsAdd',
  label: '团长建团',
  signed: ['gid'],
  answer: ({ data }: { data: RawRow | null }) => ({ sid: getDBColInt(data?.sid) }),
})
/** The case is a period, `sid`. */
export const cancelGWMasterCase = clsCall('cancelGWMasterCase', {
  cls: 'product_spell',
  action: 'spellcancel',
  label: '团长取消团',
  signed: ['sid'],
  answer: dataOf<unknown>(),
})

/** The cases of a commander that count towards what he may have open. */
export const getOpenCases = ownCall('getOpenCases', (mbId: number) => {
  const open = { mbfg: 1, mbId, status: '0,1', nonum: '2,3,4', type: '0,1', companyPId: store.sidebar.companyId }
  return ask(getGWProductList, false, open, { size: 100, index: 1 })
})

/** All open cases of a commander, whatever they are for. */
export const getAllCases = ownCall('getAllCases', (mbId: number) =>
  ask(getGWProductList, true, { business: 0, mbfg: 1, mbId, status: '0,1' }, { size: 10_000, index: 1 }),
)

/** How many cases a commander may have open: where the server knows nothing of him, as many as anybody. */
export const getCaseLimit = ownCall('getCaseLimit', async (userId: number): Promise<Outcome<number>> => {
  const { data: standings, failure } = await ask(getUserGWCommanderRank, { userId })
  if (failure && !failure.refused) return { failure }
  const limit = caseLimitOf(standings ?? [])
  if (limit !== undefined) store.toggleCreateGWMasterMaxCaseCnt(limit)
  return { data: store.sidebar.createGWMasterMaxCaseCnt }
})
/** How many cases a commander may have open, and how many he has. */
export const getCaseFigures = ownCall('getCaseFigures', async (userId: number): Promise<Outcome<{ limit: number; open: number }>> => {
  const [limit, cases] = await Promise.all([ask(getCaseLimit, userId), ask(getAllCases, userId)])
  const failure = limit.failure ?? cases.failure
  return failure ? { failure } : { data: { limit: limit.data!, open: cases.data!.length } }
})

type Case = Pick<GWProductRow, 'id' | 'companyId' | 'totalNum' | 'type'>

export function caseLimitText(limit: number): string {
  const rank = getDBColStr(store.sidebar.gwHeadRankObj?.name)
  return `${rank === '无' ? '' : rank}最多可建${limit}个团，已达上限！`
}
/** Why a commander with these open cases can't open another one, or nothing. Without a level (`limit` 0) `sameCaseFault` tells. */
export const caseLimitFault = (openCases: readonly Case[], limit: number) =>
  limit && openCases.length >= limit ? caseLimitText(limit) : undefined
const caseOf = <Open extends Case>(product: Case, openCases: readonly Open[]) =>
  openCases.find(
    ({ id, companyId, totalNum, type }) =>
      id === product.id && companyId === product.companyId && totalNum === product.totalNum && type === product.type,
  )
/** One case of a product has to fill up before the next is opened, and with a `limit` of 0, which is no level yet, one of any product. */
export const sameCaseFault = (openCases: readonly Case[], product: Case, limit?: number) =>
  (limit === 0 ? openCases.length > 0 : caseOf(product, openCases)) ? '对不起，您当前团拼完后才能创建新团！' : undefined

/** Opens a commander's only case of a product. Where no answer comes, the server is asked whether it is open. */
export const openGWMasterCase = ownCall(
  'openGWMasterCase',
  async (mbId: number, product: GWProductRow): Promise<Outcome<{ sid: number }>> => {
    const answer = await ask(createGWMasterCase, { mbfg: 1, mbId, gid: product.gid })
    if (!answer.failure || answer.failure.refused) return answer
    const { data: cases = [] } = await ask(getOpenCases, mbId)
    const opened = caseOf(product, cases)
    return opened ? { data: { sid: opened.sid } } : answer
  },
)

/** Takes a case down. Where no answer comes, the server is asked whether it still stands. */
export const closeGWMasterCase = ownCall('closeGWMasterCase', async ({ sid, mbId }: GWProductRow): Promise<Outcome<unknown>> => {
  const answer = await ask(cancelGWMasterCase, { sid })
  if (!answer.failure || answer.failure.refused) return answer
  const { data: cases } = await ask(getGWProductList, true, { mbfg: 1, mbId, sid }, { size: 1, index: 1 })
  return cases?.every(({ gstatus }) => gstatus === 1) ? { data: null } : answer
})
