import { fromOtherApp } from './otherApp'
import { loadJsSdk } from './wechat'

/** Payments by WeChat: through its app SDK from the phone app, and through the bridge that its own browser has in every page. */

/** "done" is what the payment app says. Only the server knows whether the money has arrived. */
export type PayOutcome = 'done' | 'cancelled' | 'absent' | { failed: string }

/** The order for the app SDK, signed by the server. */
interface WechatAppOrder {
  appid: string
  partnerid: string
  prepayid: string
  package: string
  noncestr: string
  timestamp: string
  sign: string
}
export interface WechatPaySdk {
  sendPaymentRequest(order: WechatAppOrder, done: () => void, failed: (reason: unknown) => void): void
}

export const payInWechat = (order: WechatAppOrder) =>
  new Promise<PayOutcome>(resolve => {
    const sdk = (window as { Wechat?: Partial<WechatPaySdk> }).Wechat
    if (!sdk?.sendPaymentRequest) return resolve('absent')
    const failed = (reason: unknown) => resolve(/取消|cancel/i.test(String(reason)) ? 'cancelled' : { failed: String(reason) })
    sdk.sendPaymentRequest(order, () => resolve('done'), failed)
  })

/** The order for WeChat's browser, signed by the server. */
export interface WechatBrowserOrder {
  appId: string
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}
interface Bridge {
  invoke(call: 'getBrandWCPayRequest', order: WechatBrowserOrder, answer: (answer: { err_msg?: string }) => void): void
  invoke(call: 'requestMerchantTransfer', transfer: MerchantTransferPackage, answer: (answer: { err_msg?: string }) => void): void
  invoke(call: 'setPayResultRedirectUrl', target: { url: string }, answer: (answer: unknown) => void): void
}

/** WeChat's browser adds the bridge some time after the page has loaded. Other browsers never have it. */
const wechatBridge = (patience = 10_000) =>
  new Promise<Bridge | 'absent'>(resolve => {
    const answer = () => resolve((window as { WeixinJSBridge?: Bridge }).WeixinJSBridge ?? 'absent')
    if ('WeixinJSBridge' in window || !/micromessenger/i.test(navigator.userAgent)) return answer()
    for (const event of ['WeixinJSBridgeReady', 'onWeixinJSBridgeReady']) document.addEventListener(event, answer, { once: true })
    setTimeout(answer, patience)
  })

export async function payInWechatBrowser(order: WechatBrowserOrder): Promise<PayOutcome> {
  const bridge = await wechatBridge()
  if (bridge === 'absent') return bridge
  const { err_msg: said = '' } = await new Promise<{ err_msg?: string }>(resolve => bridge.invoke('getBrandWCPayRequest', order, resolve))
  if (said === 'get_brand_wcpay_request:ok') return 'done'
  return said === 'get_brand_wcpay_request:cancel' ? 'cancelled' : { failed: said }
}

/** Pays by the JS-SDK, on a page to which WeChat has granted that. WeChat leads to `returnTo` if this page is gone by then. */
export async function payOnGrantedPage({ timeStamp, ...order }: WechatBrowserOrder, returnTo: string): Promise<PayOutcome> {
  const [sdk, bridge] = await Promise.all([loadJsSdk(), wechatBridge()])
  if (sdk === 'absent') return sdk
  if (bridge !== 'absent') bridge.invoke('setPayResultRedirectUrl', { url: returnTo }, console.info)
  return new Promise(resolve => {
    const fail = ({ errMsg = '' }: { errMsg?: string }) => resolve({ failed: errMsg })
    sdk.chooseWXPay({
      ...order,
      timestamp: Number(timeStamp),
      signType: order.signType || 'MD5',
      success: () => resolve('done'),
      cancel: () => resolve('cancelled'),
      fail,
    })
  })
}

// ---- Transfers to the user: WeChat asks him to take the money ----

/** The transfer that the server has prepared at WeChat. */
export interface MerchantTransferPackage {
  mchId: string
  appId: string
  package: string
}
interface TransferPlugin {
  requestMerchantTransfer(
    transfer: MerchantTransferPackage,
    answer: (answer: { err_msg?: string }) => void,
    failed: (reason: { errStr?: string }) => void,
  ): void
}

const takenOf = ({ err_msg: said = '' }: { err_msg?: string }): PayOutcome => {
  if (said === 'requestMerchantTransfer:ok') return 'done'
  return said === 'requestMerchantTransfer:cancel' ? 'cancelled' : { failed: said }
}
/** Opens WeChat, where the user takes the money or leaves it. */
export const takeWechatTransfer = (transfer: MerchantTransferPackage) =>
  fromOtherApp<PayOutcome>(resolve => {
    const plugin = (window as { WechatTransfer?: TransferPlugin }).WechatTransfer
    if (!plugin) return resolve('absent')
    plugin.requestMerchantTransfer(
      transfer,
      answer => resolve(takenOf(answer)),
      ({ errStr = '' }) => resolve({ failed: errStr }),
    )
  }, 'cancelled')
/** Asks the user on a page in WeChat's browser. */
export async function takeTransferInBrowser(transfer: MerchantTransferPackage): Promise<PayOutcome> {
  const bridge = await wechatBridge()
  if (bridge === 'absent') return bridge
  return new Promise(resolve => bridge.invoke('requestMerchantTransfer', transfer, answer => resolve(takenOf(answer))))
}
