import { appPop } from '@/components/pops/pop'

export const openByBrowserPop = appPop(() => import('./OpenByBrowserPop.vue'))
