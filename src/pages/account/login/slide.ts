import { onBeforeUnmount, onDeactivated } from 'vue'
import { sildeVerifyPop } from '@/components/login/sildeVerify'

/** The drag-slider check of a page, which is closed with it. Whoever gives the check up gets no answer. */
export function useSlide() {
  onDeactivated(sildeVerifyPop.closeComponentPop)
  onBeforeUnmount(sildeVerifyPop.closeComponentPop)
  return () => new Promise<true>(resolve => sildeVerifyPop.showComponentPop({ dowithSildeVerifySucceedPop: () => resolve(true) }, '', 0))
}
