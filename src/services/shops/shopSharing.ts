import { getDouyinShareId, getDouyinTicket, openDouyinShare } from '@/platform/douyin'
import { broughtData, clsCall, dataOf, restCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { encryptByMD5 } from '@/core/signing'
import { generateRandomString } from '@/core/text'
import { getDBColStr } from '@/core/values'
import { settings } from '@/settings'
import { fields, type RawRow } from '../rows'

/** What a shop asks of its customers: to publish its video. */
interface MiniPushConfig {
  /** The page on which they can. Its query names the video by "uuid". */
  forwardUrl?: string
  /** Where they are asked, joined by commas: 1 before a purchase, 2 with the result of a draw, 3 on the page of an order. */
  displayAreas?: string
}

export const getMiniPushConfig = restCall('getMiniPushConfig', {
  path: 'company/miniPush/selectByCompanyId/{companyId}',
  label: '获取短视频推广设置',
  answer: ({ data }: { data: MiniPushConfig | null }) => data ?? {},
})

/** Without `url` the shop has no video to share. */
export const getShopShareVideo = restCall('getShopShareVideo', {
  path: 'queryByCompanyId',
  label: '获取店铺分享视频',
  answer: dataOf<{ url?: string } | null>(),
})

/** A picture for friends that tells what the user has won (`money`) at a shop (`companyId`). The answer is its stored path. */
export const generateFriendPoster = restCall('generateFriendPoster', {
  path: 'poster/friends/generate',
  method: 'POST',
  label: '生成好友海报',
  success: broughtData,
  answer: dataOf<string | null>(),
})

export const getShareWechatMomentsDataInfo = clsCall('getShareWechatMomentsDataInfo', {
  cls: 'main_wxPengYouQuan',
  action: 'getPYQData',
  label: '获取朋友圈转发信息',
  before: ['companyId'],
  answer: ({ data }: { data: RawRow | null }) => data && fields(data, ['title', 'subtitle', 'link', 'photos'], getDBColStr),
})

// ---- Douyin ----

/** The server asks Douyin for it: it alone holds the secret that this takes. */
const getDouyinClientToken = restCall('getDouyinClientToken', {
  path: 'auth/douyin-client-token',
  label: '获取抖音授权',
  answer: dataOf<{ access_token: string }>(),
})

/** Leaves for the Douyin app, to publish a video there. */
export async function shareDouyinVideo(video_path: string) {
  const { data, failure } = await ask(getDouyinClientToken)
  if (failure) throw new Error(failure.message)
  const token = data.access_token
  const ticket = await getDouyinTicket(settings.dyOpenSite, token)
  const state = await getDouyinShareId(settings.dyOpenSite, token)
  const nonce_str = generateRandomString(17)
  const timestamp = String(Math.floor(Date.now() / 1000))
  const signature = encryptByMD5(`nonce_str=${nonce_str}&ticket=${ticket}&timestamp=${timestamp}`)
  openDouyinShare({ client_key: settings.dyShareId, nonce_str, timestamp, signature, state, video_path })
}
