import { watch } from 'vue'
import { reportLogin } from '@/components/login/login'
import { usePop } from '@/components/pops/pop'
import { Zone } from '@/components/products/productLinks'
import { replace } from '@/core/router'
import { useLeft } from './lastPage'

/** What follows a login on a page of its own. At its end the page is left. */
export function useLoginCompletion(leave: () => unknown) {
  const { Pop: NewUserPop, ready } = usePop(() => import('./NewUserPop.vue'))

  const isLeft = useLeft()
  /** The client doesn't wait for the answer of a user who has gone on. */
  const left = () => new Promise<void>(done => watch(isLeft, () => done(), { once: true }))

  async function completeLogin(userId: number) {
    reportLogin(userId)
    const picture = await import('./bonus').then(({ bonusPicture }) => bonusPicture(userId)).catch(console.info)
    if (isLeft()) return
    const wantsZone = picture && (await Promise.race([left(), ready().then(pop => pop?.show(picture))]))
    if (isLeft()) return
    if (wantsZone) await replace({ path: '/kuaipinqu', query: { lp: Zone.newcomers } })
    else await leave()
  }
  return { NewUserPop, completeLogin }
}
