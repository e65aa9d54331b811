import { useRoute } from 'vue-router'
import { reportLogin } from '@/components/login/login'
import { usePop } from '@/components/pops/pop'
import { answerOf } from '@/core/answer'
import { push, router } from '@/core/router'
import { kept } from '@/core/storage'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'

/** Who has just been registered, and got a bonus for it, is shown the picture that says so. */
async function bonusPicture(userId: number): Promise<string | undefined> {
  const [bonus] = await answerOf(AppCommon.dowithUserRegister, userId)
  if (!bonus?.isGetRegisterMoney) return undefined
  const [pops] = await answerOf(AppCommon.getSysPagePopList, userId, [1], true, 0)
  return pops?.[0]?.photos
}

/** What follows a login on a page of its own. At its end the page is left. */
export function useLoginCompletion(leave: () => unknown) {
  const { name } = useRoute()
  const { Pop: NewUserPop, ready } = usePop(() => import('./NewUserPop.vue'))

  async function completeLogin(userId: number) {
    reportLogin(userId, getDBColInt(kept.shareSaveUserId.read()))
    const picture = await bonusPicture(userId)
    // The user may have gone on by himself.
    if (router.currentRoute.value.name !== name) return
    if (picture && (await (await ready())?.show(picture))) await push({ path: '/kuaipinqu', query: { lp: 1 } })
    else await leave()
  }
  return { NewUserPop, completeLogin }
}
