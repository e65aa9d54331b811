import { onBeforeUnmount, onDeactivated } from 'vue'
import { verifyPop } from '@/components/login/sildeVerify'

/** The slider check of a page, which is closed with it. The promise never resolves when the user gives the check up. */
export function useSlide() {
  const close = () => verifyPop().closeComponentPop()
  onDeactivated(close)
  onBeforeUnmount(close)
  return () => new Promise<true>(resolve => verifyPop().showComponentPop({ dowithSildeVerifySucceedPop: () => resolve(true) }, '', 0))
}
