import { type JsSdk, loadJsSdk } from '@/platform/wechat'
import { clsCall, dataOf, notRefused, restCall, sent, wholeBody } from '@/core/answer'
import { getWXShareConfigAPI, GetWXAPI } from '@/core/requestApi'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import type { UserBody } from '@/core/user'

// ---- The JS-SDK: what pages may do in WeChat's own browser ----

/** What is passed on when a user shares a page. */
export interface ShareJson {
  title: string
  desc: string
  linkurl: string
  img: string
}

/** Has WeChat grant a page the use of some interfaces. Outside its browser there is nothing to grant. */
async function granted(url: string, jsApiList: string[], openTagList: string[]): Promise<JsSdk | 'absent'> {
  const sdk = await loadJsSdk()
  if (sdk === 'absent') return sdk
  const { timestamp, nonceStr, signature } = (await getWXShareConfigAPI(url)).data.data ?? {}
  if (!signature) throw new Error('no signature')
  return new Promise((resolve, reject) => {
    sdk.config({ debug: false, appId: store.sidebar.publicWXId, timestamp, nonceStr, signature, jsApiList, openTagList })
    sdk.ready(() => resolve(sdk))
    sdk.error(reject)
    setTimeout(() => reject(new Error('wx.config timeout')), 10_000)
  })
}

export async function initWXJSSDKConfig(url: string, jsApiList: string[] = [], openTagList: string[] = []): Promise<true> {
  shareable = undefined
  await granted(url, jsApiList, openTagList)
  return true
}

/** The page that may be shared at present. A later grant takes the place of an earlier one. */
let shareable: { url: string; sdk: Promise<JsSdk | 'absent'> } | undefined

const sharing = ['updateAppMessageShareData', 'onMenuShareQQ', 'updateTimelineShareData', 'onMenuShareWeibo', 'downloadImage']

/** What WeChat's own menu shares from now on, to Moments something else if need be. The grant is asked for once for each address. */
export async function initWXShareConfig(url: string, share: ShareJson, moments = share, onMoments?: () => void) {
  if (shareable?.url !== url) {
    const asked = { url, sdk: granted(url, sharing, ['wx-open-launch-app']) }
    shareable = asked
    asked.sdk.catch(() => {
      if (shareable === asked) shareable = undefined
    })
  }
  if ((await shareable.sdk) === 'absent') return
  await setWXShareData(share, moments, onMoments)
}

async function setWXShareData({ title, desc, linkurl: link, img: imgUrl }: ShareJson, moments: ShareJson, onMoments?: () => void) {
  const sdk = await loadJsSdk()
  if (sdk === 'absent') return
  const cancel = () => toast('已取消')
  sdk.updateAppMessageShareData({ title, desc, link, imgUrl })
  const { title: momentsTitle, linkurl, img } = moments
  const trigger = () => {
    toast('用户点击分享到朋友圈')
    onMoments?.()
  }
  sdk.updateTimelineShareData({ title: momentsTitle, link: linkurl, imgUrl: img, trigger, cancel })
  sdk.onMenuShareQQ({ title, desc, link, imgUrl, cancel })
  sdk.onMenuShareWeibo({ title, desc, link, imgUrl, trigger: () => toast('用户点击分享到微博'), cancel })
}

// ---- Who the user is to WeChat ----

/** The server exchanges the code of an authorisation: it alone holds the secret that this takes. */
export const getWXToken = restCall('getWXToken', {
  path: 'auth/wx-access-token',
  label: '获取微信授权',
  record: sent<{ code: string }>(),
  answer({ data }: { data: { access_token: string; openid: string } | null }) {
    if (!data?.openid) throw new Error('WeChat has not said who the user is')
    return data
  },
})

export const getWXUser = (accessToken: string, openid: string) =>
  GetWXAPI<{ openid: string; unionid: string; nickname: string; headimgurl: string }>(
    `https://api.weixin.qq.com/sns/userinfo?${new URLSearchParams({ access_token: accessToken, openid })}`,
  )

/** Whether WeChat's user is one of ours, with `loginType` 3. */
export const checkWXAppLogin = clsCall('checkWXAppLogin', {
  cls: 'main_user',
  action: 'ckAppLogin',
  label: '获取用户信息',
  before: ['unionid'],
  answer: wholeBody<UserBody>(),
})

// ---- Withdrawals to WeChat: an order first, then the payment. Amounts are yuan. ----

/** `status` 2 means that no order was made, `error` says why. */
interface WithdrawOrder {
  partner_trade_no?: string
  status?: number
  error?: string
}
const order = {
  action: 'appCashOut',
  before: ['openid', 'userId', 'money'],
  success: (code: number) => code === 1,
  answer: dataOf<WithdrawOrder>(),
} as const
/** With `appType` 1. */
export const getWXPersonWithdrawOrderID = clsCall('getWXPersonWithdrawOrderID', {
  cls: 'main_cashOperation',
  label: '获取个人提现单号',
  ...order,
})
/** With `appType` 1, and `guserid` for the merchant's account. */
export const getWXShopWithdrawOrderID = clsCall('getWXShopWithdrawOrderID', {
  cls: 'main_cashOperationguser',
  label: '获取商家提现单号',
  ...order,
})

/** With the state "WAIT_USER_CONFIRM" the user has to confirm the transfer in WeChat, which takes the other three. */
export const getWXPersonWithdraw = clsCall('getWXPersonWithdraw', {
  cls: 'redEnvelope_withdrawDeposit',
  action: 'WithdrawDeposit',
  label: '获取微信个人提现操作',
  before: ['userId', 'partner_trade_no'],
  success: notRefused,
  answer: dataOf<{ state: string; mchId: string; appId: string; package: string } | null>(),
})
