import type { LocationQueryRaw } from 'vue-router'
import { askKuaiShou } from '@/platform/kuaishou'
import { leaveTo } from '@/platform/outside'
import { router } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getJsonFromUrlParam } from '@/core/urls'
import { settings } from '@/settings'
import { dowithKuaiShouAuth, randomState } from '../account/authorisation'

/**
 * Has the user allow Kuaishou to publish a shop's video. Answers whether it is published. A web site has to leave its page for that:
 * the user comes back to the product, and goes on to the order if he has shared.
 */
export async function shareKuaiShou(companyId: number, order: LocationQueryRaw): Promise<boolean> {
  const { authKSUrl, curUserId, hand, ksAppId, ksCallBackUrl } = store.sidebar
  const state = [1, curUserId, companyId, hand, randomState()].join('|')
  const address = [ksAppId, ksCallBackUrl, state].reduce((text, value, at) => text.replace(`{${at}}`, encodeURIComponent(value)), authKSUrl)
  kept.kuaiShouAuthState.write(state)
  if (hand === 'h5' && settings.ksAuthorizeUrl) {
    kept.kuaiShouParams.write(router.currentRoute.value.query)
    kept.kuaiShouOrderInfo.write(order)
    leaveTo(address)
    return false
  }

  const answer = settings.ksAuthorizeUrl ? await askKuaiShou(address) : 'absent'
  if (answer === 'absent') toast('打开快手授权窗失败！')
  if (typeof answer === 'string') return false
  let isShared = false
  await dowithKuaiShouAuth({ dowithAfterKSAuth: ({ aust }) => (isShared = aust === 1) }, getJsonFromUrlParam(answer.returned), 1)
  kept.kuaiShouAuthState.remove()
  return isShared
}
