import { store } from '@/core/store'
import { appPop } from '@/components/pops/pop'

/** The drag-slider check that stands before an SMS code. */
const sildeVerifyPop = appPop(() => import('./MSildeVerifyPop.vue'))
const puzzleVerifyPop = appPop(() => import('./PuzzleVerifyPop.vue'))

/** The check of this deployment: a plain slider, or a slider that moves the piece of a puzzle. */
export const verifyPop = () => (store.sidebar.isUseSelfSildeVerifyPop ? sildeVerifyPop : puzzleVerifyPop)
