import { appPop } from '@/components/pops/pop'

/** The page that has an order paid outside the app. */
export interface PayOpener {
  /** A payment step is in progress. */
  isDowithing?: boolean
  /** How far the payment is; 0 = none. */
  isPayTag?: number
  dowithFinishPayforOrder?(): unknown
}

export const payModuleYSFPop = appPop(() => import('./MPayModuleYSFPop.vue'))
export const payforWeitingPop = appPop(() => import('./MPayforWeitingPop.vue'))
export const openByBrowserPop = appPop(() => import('./OpenByBrowserPop.vue'))
