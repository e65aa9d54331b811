import { type JsSdk, loadJsSdk } from '@/platform/wechat'
import { getWXShareConfigAPI } from '@/core/requestApi'
import { store } from '@/core/store'
import { toast } from '@/core/toast'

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
