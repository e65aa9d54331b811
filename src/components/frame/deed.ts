import { reactive, ref } from 'vue'
import { tellUndone, toastFailure } from '@/core/ask'
import { day } from '@/core/dates'
import type { Failure, Outcome } from '@/core/outcome'
import { agreed } from '@/core/question'
import { checkNetWorkStat } from '@/core/startUp'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast, unsay } from '@/core/toast'

/** Something that a user does to the server's records: he cancels, refunds, hands over, deletes. */
export interface Deed<Data, Now = undefined> {
  /**
   * Reads how things stand now. The page shows how they stood when it was loaded: since then a friend can have changed them, or the user
   * himself, on a second phone or by a request whose answer was lost. Every deed that moves money, goods or an order needs this. It answers
   * null where the server won't tell, and there may be nothing yet: from then on nobody knows what is new.
   */
  look?: () => Promise<Outcome<Now>>
  /** Why the deed can't be done as things stand, in words for the user. An empty text stops it as well: then he has been told already. */
  obstacle?: (now: Now) => string | undefined
  /** Asked before anything is sent. */
  question?: string | ((now: Now) => string | undefined)
  /** What the buttons below it say, where 取消 could mean the deed as well. */
  answers?: { confirm: string; cancel: string }
  send: (now: Now) => Promise<Outcome<Data>>
  /**
   * Whether things stand as the user wants them. It is called before he is asked, and again after a refusal or silence. Where it matters
   * who has done it, as with goods that are handed over once, only an unanswered request (`isUnanswered`) can have been the user's own:
   * what has changed since he sent it (`before`) tells.
   */
  isDone?: (now: Now, isUnanswered: boolean, before?: Now) => boolean
  /**
   * For a deed that would cost the user twice: its request is noted under this name until its end is known. When he tries again, even
   * after a reload, he first reads that it was done.
   */
  noted?: string
  /** What was done is listed only some time later: that it is missing tells nothing about an unanswered request. */
  isListedLate?: boolean
  /** Said when the deed is done. */
  done?: string
  /** Said when the server has refused without a word. */
  failed: string
}

/** `data` is the server's answer. `now` is how things stand, where only a look told that the deed is done. */
interface Done<Data, Now> {
  data?: Data
  now?: Now
}
/** How a deed has ended. All fields are missing when the user has decided against it. */
interface End<Data, Now> {
  done?: Done<Data, Now>
  obstacle?: string
  failure?: Failure
  /** Nobody can say whether the deed is done. */
  isUnclear?: boolean
}

declare module '@/core/store/types' {
  interface KeptRecords {
    unansweredDeed: {
      userId: number
      sentAt: number
      before?: unknown
      /** The request has ended without an answer. */
      isLost?: boolean
    }
  }
}

/** A request can take so many ms to be answered. Until then it counts as under way. */
export const patience = 30_000
/** Asks a user who was never told how his last request has ended. */
export const isWantedAgain = (isKnown: boolean) =>
  agreed(isKnown ? '您上次的提交已经成功，确定要再提交一次吗？' : '您上次的提交可能已经成功，请先核对。确定要再提交一次吗？', '提示', {
    confirm: '再提交一次',
    cancel: '不用了',
  })

/**
 * Looks, asks, sends once, and looks again after a refusal or silence. `thinking` is called when the user is asked, and again when he has
 * answered.
 */
async function settle<Data, Now>(deed: Deed<Data, Now>, thinking = (_isAsked: boolean) => {}): Promise<End<Data, Now>> {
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
  const noted = note?.read()
  const last = noted && noted.userId === store.sidebar.curUserId && Date.now() - noted.sentAt < day ? noted : undefined
  if (last && deed.isDone?.(now, true, last.before as Now)) {
    if (!(await agrees(isWantedAgain(true)))) return succeeded({ now })
  } else if (last && !last.isLost && Date.now() - last.sentAt < patience) {
    // The user has left or reloaded the page, and his request is still on its way.
    return { obstacle: '上次的提交还在处理中，请稍后再试' }
  } else if (last && (deed.isListedLate || last.before === null || now === null) && !(await agrees(isWantedAgain(false)))) {
    return {}
  }
  const obstacle = deed.obstacle?.(now)
  if (obstacle !== undefined) return { obstacle }
  if (before && deed.isDone?.(now, false)) return succeeded({ now })
  const question = typeof deed.question === 'function' ? deed.question(now) : deed.question
  if (question && !(await agrees(agreed(question, '提示', deed.answers)))) return {}

  const sent = { userId: store.sidebar.curUserId, sentAt: Date.now(), before: now }
  note?.write(sent)
  const { data, failure } = await deed.send(now)
  if (!failure) return succeeded({ data })
  if (failure.refused) note?.remove()
  else note?.write({ ...sent, isLost: true })
  const after = await deed.look?.()
  const isKnown = Boolean(after && !after.failure && deed.isDone)
  if (isKnown && deed.isDone!(after!.data as Now, !failure.refused, now)) {
    // The toast that the network is gone, or that the server has refused, would be wrong now.
    unsay()
    return succeeded({ now: after!.data })
  }
  return { failure, isUnclear: !isKnown || deed.isListedLate || now === null || after!.data === null }
}

/** Carries out one deed at a time. Answers nothing when it wasn't done: the user has been told why. */
export function useDeed() {
  /** What is being worked on, for its button: the key that the deed was given, or true. */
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
