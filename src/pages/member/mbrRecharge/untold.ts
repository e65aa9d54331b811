import { computed, ref } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { orNone } from '@/core/ask'
import { day } from '@/core/dates'
import { saveDBError } from '@/core/errorLog'
import type { Failure } from '@/core/outcome'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { dateOrNull } from '@/services/rows'
import { PayKind } from '@/services/terms'

/** The card of a member (`mid`) at a shop (`cid`). */
export type CardKey = { mid: number; cid: number }
/** A recharge, from the moment it can be paid until its user has been told how it has ended. */
interface UntoldRecharge extends CardKey {
  /** The client's own number for the recharge. */
  oid: string
  /** The server's number. A payment mini program keeps it to itself: then it is the next recharge of the card after `last`. */
  tradeNo?: string
  last?: string
  /** When the user could begin to pay, in ms. */
  begun: number
}
declare module '@/core/store/types' {
  interface KeptRecords {
    untoldRecharge: UntoldRecharge
  }
}

const longest = 20 * 60_000
/** Stands in for the storage where the browser keeps none. */
let memory: UntoldRecharge[] = []
const all = () => (kept.untoldRecharges.read() ?? memory).filter(({ begun }) => Date.now() - begun < longest)
function keep(recharges: UntoldRecharge[]) {
  memory = recharges
  kept.untoldRecharges.write(recharges)
}
export const remember = (recharge: UntoldRecharge) => keep([...all(), recharge])
export const complete = (oid: string, known: Partial<UntoldRecharge>) =>
  keep(all().map(recharge => (recharge.oid === oid ? { ...recharge, ...known } : recharge)))
/** Answers whether there was such a recharge. */
export function forget(isMeant: (recharge: UntoldRecharge) => boolean): boolean {
  const before = all()
  const left = before.filter(recharge => !isMeant(recharge))
  keep(left)
  return left.length < before.length
}

/** How a recharge ends, as the server numbers it. Any other state is on the way to one of these. */
const endings: Record<number, string> = { 1: '充值成功！', 3: '支付失败！', 5: '支付已关闭！' }

/**
 * Tells the user, once, how the recharges of his card have ended, on whichever page he waits. `ended` shows what he has now. It is also
 * called when he has waited long enough and nothing is known yet.
 */
export function useRechargeEnd(card: () => CardKey, ended: (isKnown: boolean) => unknown) {
  const { ask } = useVisit()
  /** How many more times the server is asked while the user waits. 0: he no longer waits. */
  const patience = ref(0)
  const isLate = ref(false)
  /** The ms until the next question. Each failure to reach the server shows a message, so after one the questions come seldom. */
  let rest = 3000

  const restAfter = (failure?: Failure) => void (rest = failure && !failure.refused ? 30_000 : 3000)
  /** The last recharge of the card, if there is one. Nothing while nobody can tell. */
  async function newestRow() {
    const { mid: memberId, cid: companyId } = card()
    const { data, failure } = await orNone(ask(AppCommon.getMbrRecordList, { btype: 1, companyId, memberId }, { size: 1, index: 1 }))
    restAfter(failure)
    return failure ? undefined : { orderId: '', createDate: '', ...data?.[0] }
  }
  const newest = async () => (await newestRow())?.orderId
  async function stateOf({ tradeNo, last, begun }: UntoldRecharge): Promise<number> {
    if (tradeNo) {
      const { data, failure } = await ask(AppCommon.getMbrRechargeStat, { tradeNo, orderType: PayKind.member })
      restAfter(failure)
      return getDBColInt(data?.payStatus)
    }
    const now = last === undefined ? undefined : await newestRow()
    // Where the server would tell of none before, there can have been one all the same. It tells times as its place does.
    const isOld = last === '' && Number(dateOrNull(now?.createDate) ?? begun) < begun - day
    return !now?.orderId || now.orderId === last || isOld ? 0 : 1
  }
  async function look(recharge: UntoldRecharge) {
    const state = await stateOf(recharge)
    // The user may have given the recharge up meanwhile, or another page may have told him.
    if (!(state in endings) || !forget(({ oid }) => oid === recharge.oid)) return
    patience.value = 0
    isLate.value = false
    toast(endings[state])
    ended(true)
  }

  let wake = () => {}
  const pause = (ms: number) =>
    new Promise<void>(done => {
      wake = done
      setTimeout(done, ms)
    })
  let isFollowing = false
  async function follow() {
    if (isFollowing) return
    isFollowing = true
    const untold = () => all().filter(({ mid, cid }) => mid === card().mid && cid === card().cid)
    for (let waiting = untold(); waiting.length; waiting = untold()) {
      if (!document.hidden) {
        for (const recharge of waiting) await look(recharge)
        if (patience.value > 0 && --patience.value === 0) giveNoNews(waiting.at(-1)!)
      }
      await pause(patience.value > 0 ? 1000 : rest)
    }
    isFollowing = false
    patience.value = 0
    isLate.value = false
  }
  function giveNoNews({ tradeNo, oid }: UntoldRecharge) {
    const { curUserId } = store.sidebar
    isLate.value = true
    toast('充值状态获取超时！')
    saveDBError(`会员充值跳转，获取充值记录状态失败——单号：${tradeNo ?? oid}，用户：${curUserId}`, `用户ID：${curUserId}`)
    ended(false)
  }
  /** The user has paid, or comes from a page where he could. */
  function expect() {
    patience.value = 6
    wake()
    void follow()
  }

  return { follow, expect, newest, isLooking: computed(() => patience.value > 0), isLate }
}
