import { agreed } from '@/core/question'
import { goback } from '@/core/navigation'
import { closeOnBack } from '@/components/pops/pop'

/**
 * Who leaves a page on which something would be lost is asked first, whichever way he goes: `mayLeave` is for the title bar, the back key is
 * seen to here. What he gives up is forgotten (`giveUp`).
 */
export function useLeaving(isUnsaved: () => boolean, giveUp: () => void) {
  async function mayLeave(): Promise<boolean> {
    if (isUnsaved() && !(await agreed('填写的内容还没有保存，确定离开吗？'))) return false
    giveUp()
    return true
  }
  closeOnBack(isUnsaved, () => void mayLeave().then(isAgreed => void (isAgreed && goback())))
  return { mayLeave }
}
