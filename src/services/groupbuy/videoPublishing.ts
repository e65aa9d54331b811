/*
 * Asks an outside publishing service for the address that opens a video app, using a fixed table
 * of platforms. The caller's key picks a row of publishingPlatforms, whose apiKey and needScheme
 * go into the request, and the same row comes back beside the address. A missing uuid, a refusal
 * and a thrown request all give null, but only the first raises a toast here.
 */
import type { OtherApp } from '@/platform/appLink'
import { knownApps } from '@/platform/knownApps'
import { http, withBody } from '@/core/http'
import { toast } from '@/core/toast'
import { settings } from '@/settings'

export interface PublishingPlatform {
  platform: 'douyin' | 'xiaohongshu' | 'wechat_video' | 'kuaishou'
  /** How the publishing service calls it. */
  apiKey: string
  text: string
  needScheme: 0 | 1
  app: OtherApp
}
const row = (platform: PublishingPlatform['platform'], apiKey: string, text: string, needScheme: 0 | 1, app: OtherApp) =>
  ({ platform, apiKey, text, needScheme, app }) satisfies PublishingPlatform

export const publishingPlatforms = {
  DOUYIN: row('douyin', 'douyin_publish', '抖音', 0, knownApps.douyin),
  XIAOHONGSHU: row('xiaohongshu', 'redbook_publish', '小红书', 1, knownApps.xiaohongshu),
  WECHAT_VIDEO: row('wechat_video', 'sph_publish', '微信视频号', 1, knownApps.wechat),
  KUAISHOU: row('kuaishou', 'kwai_publish', '快手', 1, knownApps.kuaishou),
}
/**
 * Derived from the table, so a row added there is at once a key that callers may pass.
 */
export type PublishingKey = keyof typeof publishingPlatforms

/** The address that opens a platform's app with the video `uuid`, ready to be published. */
export async function fetchTouchRedirectScheme(
  uuid: string,
  key: PublishingKey,
): Promise<{ scheme: string; platform: PublishingPlatform } | null> {
  if (!uuid) {
    toast('分享链接信息缺失! 请联系客服')
    return null
  }
  const platform = publishingPlatforms[key]
  const wanted = { key: platform.apiKey, need_scheme: platform.needScheme, staff_uuid: '', uuid }
  try {
    // An outside server: it gets neither our headers nor our tokens.
    const { data: body } = await http.send(
      withBody({ url: `${settings.videoPublishing}mobile/touch/redirect_url`, method: 'POST', data: wanted }),
    )
    const { code, data } = body as { code?: number; data?: { redirect_url?: { scheme?: string } | null } | null }
    // A code of '0' passes as well as 0, while a missing one becomes NaN and fails.
    const scheme = Number(code) === 0 && data?.redirect_url?.scheme
    if (scheme) return { scheme, platform }
    // Code 0 without an address ends here too.
    console.error('短视频分享', code)
  } catch (failure) {
    console.error('短视频分享', failure)
  }
  return null
}
