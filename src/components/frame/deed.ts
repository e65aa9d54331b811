import { reactive, ref } from 'vue'
import { tellUndone, toastFailure } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { agreed } from '@/core/question'
import { checkNetWorkStat } from '@/core/startUp'
import { toast } from '@/core/toast'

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
   * matters who has done it, as with goods that are handed over once, only what was not answered (`isUnanswered`) can have been his own.
   */
  isDone?: (now: Now, isUnanswered: boolean) => boolean
  /** Said when it is done. */
  done?: string
  /** Said when it was refused without a word. */
  failed: string
}

/**
 * Carries out one deed at a time: looks, asks, sends once, and looks again where no good answer came. Answers what the server has said,
 * `{}` when only a look told that it is done, and nothing when it isn't: the user knows why then.
 */
export function useDeed() {
  /** What is being worked on, for its button: the key that was given, or true. */
  const busy = ref<unknown>()
  let isUnderWay = false

  async function settle<Data, Now>(deed: Deed<Data, Now>, key: unknown): Promise<{ data?: Data } | undefined> {
    const succeeded = (answer: { data?: Data } = {}) => {
      if (deed.done) toast(deed.done)
      return answer
    }
    busy.value = key
    const before = await deed.look?.()
    if (before?.failure) return void toastFailure(before.failure, deed.failed)
    const now = before?.data as Now
    const obstacle = deed.obstacle?.(now)
    if (obstacle !== undefined) return void (obstacle && toast(obstacle))
    if (before && deed.isDone?.(now, false)) return succeeded()

    const question = typeof deed.question === 'function' ? deed.question(now) : deed.question
    busy.value = undefined
    if (question && !(await agreed(question))) return undefined
    busy.value = key
    const { data, failure } = await deed.send(now)
    if (!failure) return succeeded({ data })

    const after = await deed.look?.()
    if (after && !after.failure && deed.isDone?.(after.data, !failure.refused)) return succeeded()
    const isKnown = after && !after.failure && deed.isDone
    return void (isKnown ? toastFailure : tellUndone)(failure, deed.failed)
  }

  return reactive({
    busy,
    async carryOut<Data, Now = undefined>(deed: Deed<Data, Now>, key: unknown = true) {
      if (isUnderWay) return void toast('操作进行中......')
      if (!checkNetWorkStat()) return undefined
      isUnderWay = true
      try {
        return await settle(deed, key)
      } finally {
        isUnderWay = false
        busy.value = undefined
      }
    },
  })
}
