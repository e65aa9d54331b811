import { appPop } from '@/components/pops/pop'

/** The drag-slider check that stands before an SMS code. */
export const sildeVerifyPop = appPop(() => import('./MSildeVerifyPop.vue'))
