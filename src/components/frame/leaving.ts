import { onScopeDispose, type Ref, shallowRef, watch } from 'vue'
import { agreed } from '@/core/question'
import { goback } from '@/core/navigation'
import { closeOnBack, closeTopPop, usePageShown } from '@/components/pops/pop'

/**
 * Asks the user before he leaves a page with unsaved changes. The title bar calls `mayLeave`, the back key is handled here. When he
 * leaves all the same, `giveUp` forgets the changes.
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
  // The changes were saved while the question was open, and the page has gone on: the question goes, too.
  onScopeDispose(() => isAsking && closeTopPop())
  // A kept page in the background must not hold the user on another page.
  const isPageShown = usePageShown()
  closeOnBack(
    () => isPageShown() && isUnsaved(),
    () => void mayLeave().then(isAgreed => void (isAgreed && goback())),
  )
  return { mayLeave }
}

/**
 * The same for a record that is edited on one page and saved whole. Everything that was typed since the record was read is unsaved, and
 * so is a draft that was found. A page that stays after saving calls `noteSaved`.
 */
export function useEdited(record: Ref<unknown>, giveUp = () => {}) {
  const read = shallowRef<string>()
  const noteSaved = () => void (read.value = JSON.stringify(record.value))
  watch(record, noteSaved, { flush: 'sync' })
  return { noteSaved, ...useLeaving(() => Boolean(record.value) && JSON.stringify(record.value) !== read.value, giveUp) }
}
