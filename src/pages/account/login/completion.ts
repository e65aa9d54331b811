import { useRoute } from 'vue-router'
import { reportLogin } from '@/components/login/login'
import { usePop } from '@/components/pops/pop'
import { replace, router } from '@/core/router'

/** What follows a login on a page of its own. At its end the page is left. */
export function useLoginCompletion(leave: () => unknown) {
  const { name } = useRoute()
  const { Pop: NewUserPop, ready } = usePop(() => import('./NewUserPop.vue'))

  async function completeLogin(userId: number) {
    reportLogin(userId)
    const picture = await import('./bonus').then(({ bonusPicture }) => bonusPicture(userId)).catch(console.info)
    // The user may have left the page by himself.
    if (router.currentRoute.value.name !== name) return
    if (picture && (await (await ready())?.show(picture))) await replace({ path: '/kuaipinqu', query: { lp: 1 } })
    else await leave()
  }
  return { NewUserPop, completeLogin }
}
