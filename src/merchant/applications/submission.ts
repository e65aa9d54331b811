import { computed, reactive, type Ref } from 'vue'
import { type Deed, useDeed } from '@/components/frame/deed'
import { useVisit } from '@/components/frame/visit'
import { storedText } from './stored'

/** How the server has an application for an account. `progress` changes once it has been sent. */
interface Standing {
  application: object | null
  progress: string
}
/** An application that is filled in. */
export interface Submitted {
  application: object
  /** What the server had when this was begun, as text. Where it has something else since, that counts. */
  stored: string
  /** What was sent without an answer, and how far the application was before. */
  unanswered?: { application: string; progress: string }
}
interface Submission extends Pick<Deed<unknown, Standing>, 'send' | 'failed'> {
  look: NonNullable<Deed<unknown, Standing>['look']>
  /** Leads on from the page, unless it was left meanwhile. An application that was only `found` with the server can be any way further. */
  then: (found: boolean) => unknown
}

/** Sends what was filled in, unless another phone was faster, or the application has been looked through since: it rests on an older one. */
export function useSubmission({ record, drop }: { record: Ref<Submitted | undefined>; drop: () => void }) {
  const deed = useDeed()
  const visit = useVisit()

  /** Also at the next try, when no answer has come to the last one at all. */
  function hasArrived({ progress }: Standing): boolean {
    const { application, unanswered } = record.value!
    return unanswered !== undefined && unanswered.progress !== progress && unanswered.application === storedText(application)
  }
  async function submit({ look, send, failed, then }: Submission) {
    const { count } = visit
    const done = await deed.carryOut({
      look,
      // The look itself can have found out what became of the last try.
      obstacle: now =>
        hasArrived(now) || storedText(now.application) === record.value!.stored
          ? undefined
          : '进件资料已在别处提交或审核，请返回后重新进入查看',
      async send(now) {
        const draft = record.value!
        draft.unanswered = { application: storedText(draft.application), progress: now.progress }
        const outcome = await send(now)
        if (outcome.failure?.refused) delete draft.unanswered
        return outcome
      },
      isDone: hasArrived,
      failed,
    })
    if (!done) return
    drop()
    if (visit.count === count) void then(done.now !== undefined)
  }
  return reactive({ busy: computed(() => Boolean(deed.busy)), submit })
}
