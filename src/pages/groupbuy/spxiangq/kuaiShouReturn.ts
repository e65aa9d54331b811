import { push, readdress, replace, router } from '@/core/router'
import { kept } from '@/core/storage'
import { getDBColInt } from '@/core/values'

/**
 * Kuaishou leads back to the product page. Takes up the product that the user left for it and, if he has shared, the order
 * that the share was for. Answers whether that has led away from the page.
 */
export async function backFromKuaiShou(): Promise<boolean> {
  const { algt, aust, state } = router.currentRoute.value.query
  if (getDBColInt(algt) <= 0) return false
  const entry = kept.kuaiShouParams.read()
  const order = kept.kuaiShouOrderInfo.read()
  const isOwn = Boolean(state) && state === kept.kuaiShouAuthState.read()
  kept.kuaiShouParams.remove()
  kept.kuaiShouOrderInfo.remove()
  kept.kuaiShouAuthState.remove()

  if (entry) await readdress(entry)
  else await replace('/')
  if (isOwn && order && getDBColInt(aust) === 1) {
    // The order doesn't wait for its share any more.
    kept.srcSMOrder.remove()
    await push({ name: 'toddxq', query: order })
  }
  return !entry || router.currentRoute.value.path !== '/spxiangq'
}
