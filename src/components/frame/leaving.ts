import { onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { agreed } from '@/core/question'
import { goback } from '@/core/navigation'
import { closeOnBack, closeTopPop, usePageShown } from '@/components/pops/pop'

/**
 * Who leaves a page on which something would be lost is asked first, whichever way he goes: `mayLeave` is for the title bar, the back key is
 * seen to here. What he gives up is forgotten (`giveUp`).
 */
export function useLeaving(isUnsaved: () => boolean, giveUp = () => {}) {
  let isAsking = false
  async function mayLeave(): Promise<boolean> {
    isAsking = isUnsaved()
    const isAgreed = !isAsking || (await agreed('填写的内容还没有保存，确定离开吗？'))
    isAsking = false
    if (isAgreed) giveUp()
    return isAgreed
  }
  // It was saved after all while he thought about it, and the page has gone on.
  onScopeDispose(() => isAsking && closeTopPop())
  // A kept page waits for what its user does elsewhere, and holds nobody there.
  const isPageShown = usePageShown()
  closeOnBack(
    () => isPageShown() && isUnsaved(),
    () => void mayLeave().then(isAgreed => void (isAgreed && goback())),
  )
  return { mayLeave }
}

/**
 * The same for a record that is edited on one page and saved whole: what was typed since it was read is unsaved, and so is all that a draft
 * has brought back. A page that stays once it is saved says so (`noteSaved`).
 */
export function useEdited(record: Ref<unknown>, giveUp = () => {}) {
  const read = shallowRef<string>()
  const noteSaved = () => void (read.value = JSON.stringify(record.value))
  watch(record, noteSaved, { flush: 'sync' })
  return { noteSaved, ...useLeaving(() => Boolean(record.value) && JSON.stringify(record.value) !== read.value, giveUp) }
}
