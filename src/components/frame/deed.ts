import { reactive, ref } from 'vue'
import { tellUndone, toastFailure } from '@/core/ask'
import type { Failure, Outcome } from '@/core/outcome'
import { agreed } from '@/core/question'
import { checkNetWorkStat } from '@/core/startUp'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast, unsay } from '@/core/toast'

/** Something that a user does to what the server keeps: he cancels, refunds, hands over, deletes. */
export interface Deed<Data, Now = undefined> {
  /**
   * Reads how things stand now. A page shows how they stood when it was loaded; since then a second phone or a friend can have changed
   * them, or the user himself, by a request whose answer was lost. Whatever moves money, goods or an order has a look.
   */
  look?: () => Promise<Outcome<Now>>
  /** Why it can't be done as things stand, in words for the user. An empty text stops as well: he has been told. */
  obstacle?: (now: Now) => string | undefined
  /** Asked before anything is sent. */
  question?: string | ((now: Now) => string | undefined)
  send: (now: Now) => Promise<Outcome<Data>>
  /**
   * Whether things stand as the user wants them: before he is asked, and once the server has refused, or has not answered. Where it
   * matters who has done it, as with goods that are handed over once, only what was not answered (`isUnanswered`) can have been his own:
   * then it shows by what has changed since he sent it (`before`).
   */
  isDone?: (now: Now, isUnanswered: boolean, before?: Now) => boolean
  /**
   * What would cost the user twice is noted under this name when it is sent, until its end is known. Who tries again, also on a page that
   * was loaded anew, hears first that it was done.
   */
  noted?: string
  /** Said when it is done. */
  done?: string
  /** Said when it was refused without a word. */
  failed: string
}

/** What the server has said to it, or how things stand where only a look told that it is done. */
interface Done<Data, Now> {
  data?: Data
  now?: Now
}
/** Without anything the user has thought better of it. */
interface End<Data, Now> {
  done?: Done<Data, Now>
  obstacle?: string
  failure?: Failure
  /** Nobody can say whether it is done. */
  isUnclear?: boolean
}

declare module '@/core/store/types' {
  interface KeptRecords {
    unansweredDeed: {
      userId: number
      sentAt: number
      before?: unknown
      /** Its request has come to an end, without an answer. */
      isLost?: boolean
    }
  }
}

const day = 86_400_000
/** So long a request waits for its answer. */
const patience = 30_000
const isWantedAgain = () => agreed('您上次的提交已经成功，确定要再提交一次吗？', '提示', { confirm: '再提交一次', cancel: '不用了' })

/**
 * Looks, asks, sends once, and looks again where no good answer came. The user hears nothing but questions: whoever calls this tells him the
 * end in his own way. Screens have `useDeed`. `thinking` hears when the user is asked, and when he has answered.
 */
export async function settle<Data, Now>(deed: Deed<Data, Now>, thinking = (_isAsked: boolean) => {}): Promise<End<Data, Now>> {
  const note = deed.noted ? kept.unansweredDeed(deed.noted) : undefined
  async function agrees(asked: Promise<boolean>) {
    thinking(true)
    return asked.finally(() => thinking(false))
  }
  function succeeded(done: Done<Data, Now>) {
    note?.remove()
    return { done }
  }

  const before = await deed.look?.()
  if (before?.failure) return { failure: before.failure }
  const now = before?.data as Now
  const last = note?.read()
  const isOwn = last && last.userId === store.sidebar.curUserId && Date.now() - last.sentAt < day
  if (isOwn && deed.isDone?.(now, true, last.before as Now)) {
    if (!(await agrees(isWantedAgain()))) return succeeded({ now })
  } else if (isOwn && !last.isLost && Date.now() - last.sentAt < patience) {
    // He has left the page, or loaded it anew, and it is still on its way.
    return { obstacle: '上次的提交还在处理中，请稍后再试' }
  }
  const obstacle = deed.obstacle?.(now)
  if (obstacle !== undefined) return { obstacle }
  if (before && deed.isDone?.(now, false)) return succeeded({ now })
  const question = typeof deed.question === 'function' ? deed.question(now) : deed.question
  if (question && !(await agrees(agreed(question)))) return {}

  const sent = { userId: store.sidebar.curUserId, sentAt: Date.now(), before: now }
  note?.write(sent)
  const { data, failure } = await deed.send(now)
  if (!failure) return succeeded({ data })
  if (failure.refused) note?.remove()
  else note?.write({ ...sent, isLost: true })
  const after = await deed.look?.()
  const isKnown = Boolean(after && !after.failure && deed.isDone)
  if (isKnown && deed.isDone!(after!.data as Now, !failure.refused, now)) {
    // That the network is gone, or that it was refused.
    unsay()
    return succeeded({ now: after!.data })
  }
  return { failure, isUnclear: !isKnown }
}

/** Carries out one deed at a time. Answers nothing when it isn't done: the user knows why then. */
export function useDeed() {
  /** What is being worked on, for its button: the key that was given, or true. */
  const busy = ref<unknown>()
  let isUnderWay = false

  async function work<Data, Now>(deed: Deed<Data, Now>, key: unknown): Promise<Done<Data, Now> | undefined> {
    busy.value = key
    const { done, obstacle, failure, isUnclear } = await settle(deed, isAsked => (busy.value = isAsked ? undefined : key))
    if (done && deed.done) toast(deed.done)
    if (obstacle) toast(obstacle)
    if (failure) (isUnclear ? tellUndone : toastFailure)(failure, deed.failed)
    return done
  }

  return reactive({
    busy,
    async carryOut<Data, Now = undefined>(deed: Deed<Data, Now>, key: unknown = true) {
      if (isUnderWay) return void toast('操作进行中......')
      if (!checkNetWorkStat()) return undefined
      isUnderWay = true
      try {
        return await work(deed, key)
      } finally {
        isUnderWay = false
        busy.value = undefined
      }
    },
  })
}
