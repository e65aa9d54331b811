import { computed, nextTick, onDeactivated, onScopeDispose, reactive, ref } from 'vue'
import { tellUndone } from '@/core/ask'
import { afterAnswer } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { checkNetWorkStat } from '@/core/startUp'
import { toast } from '@/core/toast'

/** What the user has to mend first: `{ mobile: '请输入手机号' }` names a field, a mere text is about the whole form. */
export type Fault<Field extends string = string> = string | Faults<Field> | undefined
type Faults<Field extends string> = { [Name in Field]?: string }

/**
 * A form from the tap on its button on: it is checked, sent once, and left. `send` can end without an outcome when the user has decided
 * against it. What he has typed stays, whatever happens. A form that only hands on what was typed sends nothing: it calls `check`.
 */
export function useForm<Data, Field extends string = never>(
  fault: () => Fault<Field>,
  send: () => Promise<Outcome<Data> | undefined> = async () => undefined,
  ownText = '',
) {
  const sending = ref(false)
  /** The field that the user was sent to. Its fault stands beside it until it is mended. */
  const wrong = ref<Field>()
  const faults = computed((): Faults<Field> => {
    const now = wrong.value && fault()
    return typeof now === 'object' && wrong.value! in now ? now : {}
  })

  // After the user has left the page, its answer must not lead him on to another one.
  let visit = 0
  const leave = () => void visit++
  onDeactivated(leave)
  onScopeDispose(leave)

  async function complain(now: NonNullable<Fault<Field>>) {
    if (typeof now === 'string') return toast(now)
    const [[field, text]] = Object.entries(now) as [Field, string][]
    toast(text)
    // Cleared first, so that a second tap leads to the same field again.
    wrong.value = undefined
    await nextTick()
    wrong.value = field
  }

  async function finish(done?: (data: Data) => unknown) {
    const begun = visit
    const outcome = await send()
    if (!outcome || begun !== visit) return
    const { data, failure } = outcome
    if (failure) tellUndone(failure, ownText)
    else await afterAnswer(() => done?.(data))
  }

  return reactive({
    /** For the button. It also stays busy during what follows the answer. */
    sending,
    /** What is wrong with each field, by its name: for `FormField`. */
    faults,
    /** Whether the form could be sent as it is. If not, the user is told what is wrong. */
    check(): boolean {
      const now = fault()
      if (now) void complain(now)
      else wrong.value = undefined
      return !now
    },
    async send(done?: (data: Data) => unknown) {
      if (sending.value) return
      const now = fault()
      if (now) return complain(now)
      if (!checkNetWorkStat()) return
      sending.value = true
      await finish(done).finally(() => (sending.value = false))
    },
  })
}
