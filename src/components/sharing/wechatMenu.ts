import { store } from '@/core/store'
import type { ShareJson } from '@/services/system/WXAPI'
import { isWechat } from '@/components/frame/screenHelpers'

/** Tells WeChat what its own menu passes on from this page, to Moments something else if need be. `onMoments` hears when it is used for that. */
export async function offerToWechat(share: ShareJson, moments?: ShareJson, onMoments?: () => void) {
  if (!isWechat()) return
  const { initWXShareConfig } = await import('@/services/system/WXAPI')
  // WeChat shares the bare address when it does not trust the page.
  await initWXShareConfig(location.href.split('#')[0], share, moments, onMoments).catch(console.info)
}

/** Lets it pass on a page of this app, in the name of the user. `address` is its route. */
export function offerPage(address: string, desc: string) {
  const { curUserId, DataUrl, sysAppName, Url } = store.sidebar
  const sharer = curUserId > 0 ? `${address.includes('?') ? '&' : '?'}suid=${curUserId}` : ''
  return offerToWechat({ title: sysAppName, desc, linkurl: `${Url}#${address}${sharer}`, img: `${DataUrl}/images/qzv-logo.png` })
}
