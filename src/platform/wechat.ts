import { fromOtherApp } from './otherApp'

/** WeChat is reached through its app SDK from the phone app, and through its JS-SDK from a page in its own browser. */

export interface WechatSdk {
  isInstalled(answer: (isInstalled: boolean | number) => void, failed: () => void): void
  auth(scope: 'snsapi_userinfo', state: string, done: (answer: { code?: string }) => void, failed: (reason: unknown) => void): void
  openMiniProgram(
    target: { userName: string; path: string; miniprogramType: 0 | 1 | 2 },
    done: () => void,
    failed: (reason: unknown) => void,
  ): void
  share(message: { scene: 0 | 1; message: WechatMessage }, done: () => void, failed: (reason: unknown) => void): void
}
interface WechatMessage {
  title: string
  description: string
  thumb: string
  media: { type: 7; webpageUrl: string } | { type: 4; image: string }
}
const appSdk = () => (window as { Wechat?: Partial<WechatSdk> }).Wechat

/** Whether the WeChat app is on the phone. */
export const isWechatInstalled = () =>
  new Promise<boolean | 'absent' | 'failed'>(resolve => {
    const sdk = appSdk()
    if (!sdk?.isInstalled) return resolve('absent')
    sdk.isInstalled(
      isInstalled => resolve(Boolean(isInstalled)),
      () => resolve('failed'),
    )
  })

const isCancelled = (reason: unknown) => /取消|cancel/i.test(String(reason))

export const hasWechatLogin = () => Boolean(appSdk()?.auth)

/** Opens WeChat, where the user may agree to log in. The code that comes back is valid once. */
export const askWechat = () =>
  fromOtherApp<{ code: string } | 'cancelled' | 'failed' | 'absent'>(resolve => {
    const sdk = appSdk()
    if (!sdk?.auth) return resolve('absent')
    const failed = (reason: unknown) => resolve(isCancelled(reason) ? 'cancelled' : 'failed')
    sdk.auth('snsapi_userinfo', `_${Date.now()}`, ({ code }) => resolve(code ? { code } : 'failed'), failed)
  }, 'cancelled')

/**
 * Opens a mini program: the released version, unless `miniprogramType` says another (1 in development, 2 on trial). What the user does
 * there isn't reported.
 */
export const openMiniProgram = (target: { userName: string; path: string; miniprogramType?: 0 | 1 | 2 }) =>
  new Promise<'done' | 'cancelled' | 'failed' | 'absent'>(resolve => {
    const sdk = appSdk()
    if (!sdk?.openMiniProgram) return resolve('absent')
    const failed = (reason: unknown) => resolve(isCancelled(reason) ? 'cancelled' : 'failed')
    sdk.openMiniProgram({ miniprogramType: 0, ...target }, () => resolve('done'), failed)
  })

const sendToWechat = (place: 'chat' | 'moments', message: WechatMessage) =>
  new Promise<'done' | 'cancelled' | 'absent' | { failed: string }>(resolve => {
    const sdk = appSdk()
    if (!sdk?.share) return resolve('absent')
    const failed = (reason: unknown) => resolve(isCancelled(reason) ? 'cancelled' : { failed: String(reason) })
    sdk.share({ scene: place === 'chat' ? 0 : 1, message }, () => resolve('done'), failed)
  })

/** Shares a page, with a chat that the user chooses or in his Moments. */
export const shareToWechat = (place: 'chat' | 'moments', { title, desc, link, imgUrl }: SharedPage) =>
  sendToWechat(place, { title, description: desc ?? '', thumb: imgUrl, media: { type: 7, webpageUrl: link } })
/** Shares a picture in the same ways. */
export const sharePictureToWechat = (place: 'chat' | 'moments', { title, desc, imgUrl }: Omit<SharedPage, 'link'>) =>
  sendToWechat(place, { title, description: desc ?? '', thumb: imgUrl, media: { type: 4, image: imgUrl } })

interface SharedPage {
  title: string
  desc?: string
  link: string
  imgUrl: string
  /** The user has chosen this way of sharing, or given it up. */
  trigger?(): void
  cancel?(): void
}
export interface JsSdk {
  config(options: {
    debug: boolean
    appId: string
    timestamp: number
    nonceStr: string
    signature: string
    jsApiList: string[]
    openTagList: string[]
  }): void
  ready(done: () => void): void
  error(failed: (reason: unknown) => void): void
  updateAppMessageShareData(page: SharedPage): void
  updateTimelineShareData(page: SharedPage): void
  onMenuShareQQ(page: SharedPage): void
  onMenuShareWeibo(page: SharedPage): void
  chooseWXPay(order: {
    appId: string
    timestamp: number
    nonceStr: string
    package: string
    signType: string
    paySign: string
    success(): void
    cancel(): void
    fail(reason: { errMsg?: string }): void
  }): void
  miniProgram?: { postMessage(message: { data: object }): void }
}

/** Hands a page to the mini program that shows this site. It shares that page when the user opens WeChat's own menu. */
export async function handToMiniProgram(data: object): Promise<'done' | 'absent'> {
  const sdk = await loadJsSdk()
  if (sdk === 'absent' || !sdk.miniProgram) return 'absent'
  sdk.miniProgram.postMessage({ data })
  return 'done'
}

let loading: Promise<JsSdk | 'absent'> | undefined

/** The JS-SDK, loaded once. Outside WeChat's browser, or when it can't be loaded, it is absent. */
export const loadJsSdk = () => (loading ??= /micromessenger/i.test(navigator.userAgent) ? addJsSdk() : Promise.resolve('absent'))

const addJsSdk = () =>
  new Promise<JsSdk | 'absent'>(resolve => {
    const script = document.createElement('script')
    script.src = 'https://res.wx.qq.com/open/js/jweixin-1.6.0.js'
    script.onload = () => resolve((window as { wx?: JsSdk }).wx ?? 'absent')
    script.onerror = () => {
      loading = undefined
      script.remove()
      resolve('absent')
    }
    document.head.append(script)
  })
