/*
 * Works out what a commander earns with each product, and lets him open and delete cases of his
 * own. The share that `getShare` loads goes through `shareOf`, and its result is what `withProfit`
 * expects. `useCases` registers lifecycle hooks, so it has to be called during the setup of a
 * page. Its actions ask the server under a loading cover and keep their messages to themselves
 * once the page has been left.
 */
import { onDeactivated, onScopeDispose } from 'vue'
import { changed } from '@/components/lists/changes'
import { comLoading } from '@/components/frame/loading'
import { useVisit } from '@/components/frame/visit'
import { usePageShown } from '@/components/pops/pop'
import { ask, toastFailure } from '@/core/ask'
import { agreed, notice } from '@/core/question'
import { store } from '@/core/store'
import { once } from '@/core/timing'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { money } from '@/services/rows'
import { GWPeriodStatus, isDrawn } from '@/services/terms'

/** What a commander earns with a product, by his share of its profit in percent. */
export const withProfit = (rows: GWProductRow[], share: number) =>
  rows.map(row => ({ ...row, profit: money((Math.max(0, row.regimental_profit) * share) / 100) }))

/** A share that was agreed with the commander himself counts for more than that of his level. */
export const shareOf = ({ headp, headPercentage }: { headp: number; headPercentage: number }) =>
  headp > 0 ? headp : Math.max(0, headPercentage)

/** Nothing when the share isn't known. The user has been told so. */
export async function getShare(): Promise<number | undefined> {
  // In descending order, because only the first row is used below.
  const ofUser = { sField: 'hrank', sOrder: 'desc', userId: store.sidebar.curUserId }
  const { data: standings, failure } = await ask(AppCommon.getUserGWCommanderRank, ofUser)
  if (failure) return void toastFailure(failure, '获取用户团长级别失败！')
  if (!standings.length) return void toast('暂无用户团长级别信息！')
  return shareOf(standings[0])
}

export function useCases(removed: (sid: number) => unknown) {
  const visit = useVisit()
  const { count } = visit
  const isShown = usePageShown()
  /** The page is kept when the user leaves it: then its messages must not appear on the next page. */
  const isLeft = () => visit.count !== count || !isShown()
  const userId = store.sidebar.curUserId

  // The cover is taken away in `finally`, so a rejected request can't leave it standing. The
  // answer itself passes through unchanged.
  function covered<Answer>(answer: Promise<Answer>): Promise<Answer> {
    comLoading.showComponent()
    return answer.finally(comLoading.closeComponent)
  }
  // A request may still be running when the user leaves, and its cover would then lie over the
  // next page. A kept page is deactivated, any other one disposed of, hence both hooks.
  onDeactivated(comLoading.closeComponent)
  onScopeDispose(comLoading.closeComponent)

  const addCase = once(async (product: GWProductRow) => {
    const [cases, limit] = await covered(Promise.all([ask(AppCommon.getOpenCases, userId), ask(AppCommon.getCaseLimit, userId)]))
    if (isLeft()) return
    // A failure comes back as a value here. Past this check both answers have their data, which
    // the `!` below rely on.
    const failure = cases.failure ?? limit.failure
    if (failure) return void notice(failure.message || '获取我的团长团失败！')
    // The limit comes first: whether the same case is open already is looked at only if the limit
    // finds no fault.
    const fault = AppCommon.caseLimitFault(cases.data!, limit.data!) ?? AppCommon.sameCaseFault(cases.data!, product, limit.data)
    if (fault) return void notice(fault)

    const opened = await covered(ask(AppCommon.openGWMasterCase, userId, product))
    // Told before the check for leaving: the case has been opened, whether or not the user is
    // still here to read about it.
    if (!opened.failure) changed('cases')
    if (isLeft()) return
    if (opened.failure) return void notice(opened.failure.message || '团长建团失败！')
    toast('添加成功！')
  })

  const removeCase = once(async (opened: GWProductRow) => {
    const { sid, pstatus, cnt, productName } = opened
    // Draws stand in the way only while the case is running: with a `cnt` of 3 it is refused, but
    // once drawn or dissolved it can go whatever its `cnt`.
    const isOver = isDrawn(pstatus) || pstatus === GWPeriodStatus.dissolved
    if (!isOver && cnt > 0) return void notice('已有人抽奖不能删除！')
    if (!(await agreed(`删除“${productName}”？`))) return
    const { failure } = await covered(ask(AppCommon.closeGWMasterCase, opened))
    // The caller hears of the removal even after the user has left. Only the message of a failure
    // depends on the page being shown.
    if (!failure) removed(sid)
    else if (!isLeft()) void notice(failure.message || '团长删团失败！')
  })

  return { addCase, removeCase }
}
