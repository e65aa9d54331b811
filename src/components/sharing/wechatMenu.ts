import { store } from '@/core/store'
import type { ShareJson } from '@/services/system/WXAPI'
import { isWechat } from '@/components/frame/screenHelpers'

/** Counts what the menu was told to share: only the last one is valid. */
let said = 0
const pauses = [1000, 3000, 10_000]

/**
 * Tells WeChat what its own menu shares from this page, with something else for Moments if need be. `onMoments` is called when the user
 * shares there.
 */
export async function offerToWechat(share: ShareJson, moments?: ShareJson, onMoments?: () => void) {
  if (!isWechat()) return
  const own = ++said
  const { initWXShareConfig } = await import('@/services/system/WXAPI')
  // WeChat shares only the bare address until it trusts the page, and its signature can come late or empty: so it is told several times.
  for (const pause of [...pauses, 0]) {
    if (own !== said) return
    try {
      return await initWXShareConfig(location.href.split('#')[0], share, moments, onMoments)
    } catch (failure) {
      console.info(failure)
      await new Promise(done => setTimeout(done, pause))
    }
  }
}

/** Lets the menu share a page of this app, in the name of the user. `address` is its route. */
export function offerPage(address: string, desc: string) {
  const { curUserId, DataUrl, sysAppName, Url } = store.sidebar
  const sharer = curUserId > 0 ? `${address.includes('?') ? '&' : '?'}suid=${curUserId}` : ''
  return offerToWechat({ title: sysAppName, desc, linkurl: `${Url}#${address}${sharer}`, img: `${DataUrl}/images/qzv-logo.png` })
}
