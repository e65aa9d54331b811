import { onScopeDispose } from 'vue'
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
