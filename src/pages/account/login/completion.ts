import { useRoute } from 'vue-router'
import { reportLogin } from '@/components/login/login'
import { usePop } from '@/components/pops/pop'
import { ask } from '@/core/ask'
import { replace, router } from '@/core/router'
import * as AppCommon from '@/services/AppCommon'

/** Who has just been registered, and got a bonus for it, is shown the picture that says so. */
async function bonusPicture(userId: number): Promise<string | undefined> {
  const { data: isRewarded } = await ask(AppCommon.dowithUserRegister, userId)
  if (!isRewarded) return undefined
  const { data: pops } = await ask(AppCommon.getSysPagePopList, userId, [1], true)
  return pops?.[0]?.photos
}

/** What follows a login on a page of its own. At its end the page is left. */
export function useLoginCompletion(leave: () => unknown) {
  const { name } = useRoute()
  const { Pop: NewUserPop, ready } = usePop(() => import('./NewUserPop.vue'))

  async function completeLogin(userId: number) {
    reportLogin(userId)
    const picture = await bonusPicture(userId)
    // The user may have gone on by himself.
    if (router.currentRoute.value.name !== name) return
    if (picture && (await (await ready())?.show(picture))) await replace({ path: '/kuaipinqu', query: { lp: 1 } })
    else await leave()
  }
  return { NewUserPop, completeLogin }
}
