import type { ShareJson } from '@/services/WXAPI'
import { isWechat } from '@/components/frame/screenHelpers'

/** Tells WeChat what its own menu passes on from this page, to Moments something else if need be. */
export async function offerToWechat(share: ShareJson, moments?: ShareJson) {
  if (!isWechat()) return
  const { initWXShareConfig } = await import('@/services/WXAPI')
  // WeChat shares the bare address when it does not trust the page.
  await initWXShareConfig(location.href.split('#')[0], share, moments).catch(console.info)
}
