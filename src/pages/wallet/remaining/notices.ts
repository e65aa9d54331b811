/*
 * Brings two messages to the wallet: a notice from the platform and a question about coins that
 * friends have bought. The notice lives in `notice`, which `loadNotice` fills and a timer or
 * `closeNotice` empties. Two stored marks, one for the day and a count of closings, decide whether
 * it is loaded again. `tellOfRecharges` shares none of this state and works with the visit it is
 * given.
 */
import { onScopeDispose, ref } from 'vue'
import type { Visit } from '@/components/frame/visit'
import { whenNothingIsOpen } from '@/components/pops/pop'
import { ask, toastFailure } from '@/core/ask'
import { getDateTimeStr3, getDBColDate } from '@/core/dates'
import { goTo } from '@/core/navigation'
import { agreed } from '@/core/question'
import { ckPrefix, kept } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { LedgerStatus, LedgerType } from '@/services/terms'
import type { CoinLedgerEntry } from '@/services/wallet/wallet'

const aboveWallet = 21
const shownFor = 20_000
/** A user who has closed so many notices gets no more of them. */
const timesClosed = 3
const dayKey = `${ckPrefix}QZVCK-Remaining-MainGWPopSysAlertPop`

/** What the platform has to say above the wallet. Once the notice is closed it stays away for the day. */
export function useWalletNotice({ ask }: Visit) {
  const notice = ref('')
  const timesSoFar = () => getDBColInt(kept.walletNoticeClosed.read())
  let timer: ReturnType<typeof setTimeout> | undefined

  async function loadNotice() {
    // Both marks are checked before the server is asked, so a notice that is not wanted costs no
    // request.
    if (timesSoFar() >= timesClosed || !AppCommon.getIsDayShowCommonPopCacheKey(dayKey)) return
    const { data } = await ask(AppCommon.getSysPagePopList, store.sidebar.curUserId, [aboveWallet], true)
    notice.value = data?.at(0)?.content ?? ''
    // The timer of an earlier load would otherwise cut the new notice short.
    clearTimeout(timer)
    // Running out is not closing: it sets neither mark, so the notice can come again the same day.
    timer = setTimeout(() => (notice.value = ''), shownFor)
  }
  function closeNotice() {
    notice.value = ''
    AppCommon.setNeverDayShowCommonPopCacheKey(dayKey)
    // With the third closing the count reaches `timesClosed`, and `loadNotice` returns early from
    // then on.
    kept.walletNoticeClosed.write(String(timesSoFar() + 1))
  }
  onScopeDispose(() => clearTimeout(timer))
  return { notice, loadNotice, closeNotice }
}

/**
 * Needs at least one entry, since it reads the first. With several the text names no friend and no
 * sum.
 */
const wordsOf = (recharges: CoinLedgerEntry[]) => {
  const [{ bcontact, createDate, money }] = recharges
  return recharges.length > 1
    ? '您有多位好友为您成功充值了购物币，请您点击查看浏览详情'
    : `你的好友“${bcontact}”于${getDateTimeStr3(getDBColDate(createDate), '-', 101)}已为你成功充值了${money}枚购物币！`
}

/** Tells once of the coins that friends have bought for the user. */
export async function tellOfRecharges(visit: Visit) {
  // Taken once, so that the entries are marked for the same user they were fetched for, however
  // long the steps between take.
  const userId = store.sidebar.curUserId
  const unread = { type: LedgerType.recharged, gtype: 2, status: LedgerStatus.done, isRead: 0, userId }
  const { data: recharges, failure } = await visit.ask(AppCommon.getRechangePageList, unread, { size: 1_000_000, index: 1 })
  if (failure) return toastFailure(failure, '获取充值记录失败！')
  if (!recharges.length) return
  // Waits until no other pop is open. Only then are the entries marked as read, so a user who
  // leaves before that can still be told later.
  await visit.whileShown(whenNothingIsOpen())
  // Sent before the question and not waited for: the entries are marked whatever the user answers.
  void ask(AppCommon.setSmallChangeReaded, { userId, ids: recharges.map(({ id }) => id).join() })
  if (await agreed(wordsOf(recharges), '充值成功', { confirm: '查看', cancel: '' })) void goTo('/rechangelist')
}
