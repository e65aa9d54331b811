import { getDouyinShareId, getDouyinTicket, openDouyinShare } from '@/platform/douyin'
import type { RestResponse } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'
import { encryptByMD5 } from '@/core/signing'
import { generateRandomString } from '@/core/text'
import { settings } from '@/settings'
import { isGranted } from './AuthApi'

/** What a shop asks of its customers: to publish its video. */
export interface MiniPushConfig {
  /** The page on which they can. Its query names the video by "uuid". */
  forwardUrl?: string
  /** Where they are asked, joined by commas: 1 before a purchase, 2 with the result of a draw, 3 on the page of an order. */
  displayAreas?: string
}

export const getMiniPushConfig = (companyId: number) =>
  requestClient<RestResponse<MiniPushConfig>>({ url: `spell/company/miniPush/selectByCompanyId/${companyId}`, method: 'GET' })

/** Without `url` the shop has no video to share. */
export const getShopShareVideo = (params: { companyId: number }) =>
  requestClient<RestResponse<{ url?: string } | null>>({ url: 'spell/queryByCompanyId', method: 'GET', params })

/** A picture for friends that tells what the user has won at a shop. The answer is its stored path. */
export const generateFriendPoster = (params: { companyId: number; money: number }) =>
  requestClient<RestResponse<string | null>>({ url: 'spell/poster/friends/generate', method: 'POST', params })

// ---- Douyin ----

/** The server asks Douyin for it: it alone holds the secret that this takes. */
async function getDouyinClientToken(): Promise<string> {
  const answer = await requestClient<RestResponse<{ access_token: string } | null>>({
    url: 'spell/auth/douyin-client-token',
    method: 'GET',
  })
  if (!isGranted(answer)) throw new Error(answer.msg)
  return answer.data.access_token
}

/** Leaves for the Douyin app, to publish a video there. */
export async function shareDouyinVideo(video_path: string) {
  const token = await getDouyinClientToken()
  const ticket = await getDouyinTicket(token)
  const state = await getDouyinShareId(token)
  const nonce_str = generateRandomString(17)
  const timestamp = String(Math.floor(Date.now() / 1000))
  const signature = encryptByMD5(`nonce_str=${nonce_str}&ticket=${ticket}&timestamp=${timestamp}`)
  openDouyinShare({ client_key: settings.dyShareId, nonce_str, timestamp, signature, state, video_path })
}
