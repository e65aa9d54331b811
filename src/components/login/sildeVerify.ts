import { store } from '@/core/store'
import { appPop } from '@/components/pops/pop'

/** The drag-slider check that stands before an SMS code. */
const sildeVerifyPop = appPop(() => import('./MSildeVerifyPop.vue'))
const puzzleVerifyPop = appPop(() => import('./PuzzleVerifyPop.vue'))

/** The check of this deployment: the slider alone, or a puzzle that it solves. */
export const verifyPop = () => (store.sidebar.isUseSelfSildeVerifyPop ? sildeVerifyPop : puzzleVerifyPop)
