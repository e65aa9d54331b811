/*
 * Runs a chain of checks against the server before it creates a case, then has the page's load
 * switch to what was created. The visit count read at the start is compared again after the
 * answers, so that a late one does not steer a page that shows another product by then.
 */
import { changed } from '@/components/lists/changes'
import { Arrival, Zone } from '@/components/products/productLinks'
import { ask } from '@/core/ask'
import { delLastRoutePageList, goTo } from '@/core/navigation'
import { notice } from '@/core/question'
import { store } from '@/core/store'
import { once } from '@/core/timing'
import * as AppCommon from '@/services/AppCommon'
import type { useProductLoad } from './load'
import type { ProductPage } from './page'

type Load = Pick<ReturnType<typeof useProductLoad>, 'switchTo'>

/** A commander opens a period of his own for the product, if he has not too many open already. */
export const useOwnCase = (page: ProductPage, load: Load, askForLogin: () => unknown) =>
  once(async () => {
    const userId = store.sidebar.curUserId
    if (userId <= 0) return askForLogin()
    const { count } = page.visit
    const product = page.proDataInfo!
    const isLeft = () => page.visit.count !== count
    const [cases, limit] = await Promise.all([ask(AppCommon.getOpenCases, userId), ask(AppCommon.getCaseLimit, userId)])
    if (isLeft()) return
    const failure = cases.failure ?? limit.failure
    if (failure) return void notice(failure.message || '获取我的团长团失败！')

    // The limit goes first: sameCaseFault is asked only when caseLimitFault finds nothing. Either
    // fault ends the attempt, but only the limit leads on to another page.
    const tooMany = AppCommon.caseLimitFault(cases.data!, limit.data!)
    const fault = tooMany ?? AppCommon.sameCaseFault(cases.data!, product, limit.data)
    if (fault) {
      await notice(fault)
      if (!tooMany) return
      delLastRoutePageList()
      return void goTo('/kuaipinqu', { lp: Zone.ownCases, isch: 1 }, true)
    }

    const opened = await ask(AppCommon.openGWMasterCase, userId, product)
    // The case exists on the server even if the user has left, so this comes before the check for
    // that.
    if (!opened.failure) changed('cases')
    if (isLeft()) return
    if (opened.failure) return void notice(opened.failure.message || '团长建团失败！')
    load.switchTo({ gwNewCreated: 1, loginType: Arrival.toCase, curSid: opened.data.sid, curMbId: userId })
  })
