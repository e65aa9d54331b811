import { reactive, watch } from 'vue'
import { laidOnBlank } from '@/components/forms/draft'
import type { YsDraft, YsSection } from './application'

/**
 * What a section asks for. It counts once it is saved: until then it is a copy, which outlives a reload and the end of a session, and is
 * there again when the section is opened anew.
 */
export function useTyped<Typed extends object>(draft: YsDraft, section: YsSection, begin: () => Typed): Typed {
  const untouched = JSON.stringify(begin())
  const left = draft.typed?.[section]
  const typed = reactive(left ? laidOnBlank(begin(), left) : begin()) as Typed
  watch(
    typed,
    () => {
      const { [section]: _, ...others } = draft.typed ?? {}
      draft.typed = JSON.stringify(typed) === untouched ? others : { ...others, [section]: typed }
    },
    { deep: true },
  )
  return typed
}
