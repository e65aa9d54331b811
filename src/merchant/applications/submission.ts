import { computed, reactive, type Ref } from 'vue'
import { type Deed, useDeed } from '@/components/frame/deed'
import { useVisit } from '@/components/frame/visit'
import { storedText } from './stored'

/** How the server has an application for an account. `progress` changes once it has been sent. */
interface Standing {
  application: object | null
  progress: string
}
interface Submission extends Pick<Deed<unknown, Standing>, 'send' | 'failed'> {
  look: NonNullable<Deed<unknown, Standing>['look']>
  /** Leads on from the page, unless it was left meanwhile. */
  then: () => unknown
}

/** Sends what was filled in, unless another phone was faster, or the application has been looked through since: it rests on an older one. */
export function useSubmission({ record, drop }: { record: Ref<{ stored: string } | undefined>; drop: () => void }) {
  const deed = useDeed()
  const visit = useVisit()

  async function submit({ look, send, failed, then }: Submission) {
    const { count } = visit
    const { stored } = record.value!
    const done = await deed.carryOut({
      look,
      obstacle: ({ application }) => (storedText(application) === stored ? undefined : '进件资料已在别处提交或审核，请返回后重新进入查看'),
      send,
      isDone: ({ progress }, isUnanswered, before) => isUnanswered && progress !== before?.progress,
      failed,
    })
    if (!done) return
    drop()
    if (visit.count === count) void then()
  }
  return reactive({ busy: computed(() => Boolean(deed.busy)), submit })
}
