import { payInAlipay, submitAlipayForm } from '@/platform/alipay'
import { isWebAddress, leaveTo } from '@/platform/outside'
import { isWechatInstalled, openMiniProgram } from '@/platform/wechat'
import { payInWechat, payInWechatBrowser, type PayOutcome } from '@/platform/wechatPay'
import { notice } from '@/core/question'
import { isInnerSys, store } from '@/core/store'
import { saveDBError } from '@/core/errorLog'
import type { PrePayInfo } from '@/services/order/payment'
import { settings } from '@/settings'
import type { OrderPayParams, ValidPayAmount } from './payment'
import { payModeCode, type Place, payPlace } from './payWays'
import { attachOf, isCombined } from './prePay'

/** "outside": the payment goes on in a mini program, or on a page that takes the place of this one. Neither tells this page how it ends. */
export type HandOff = PayOutcome | 'outside'

type Online = 'wx' | 'zfb'
type Road = (info: PrePayInfo) => HandOff | Promise<HandOff>

function openPage(address: string): HandOff {
  if (!isWebAddress(address)) return 'absent'
  leaveTo(address)
  return 'outside'
}
const byAlipayForm: Road = ({ body }) => (submitAlipayForm(body) === 'leaving' ? 'outside' : 'absent')

const roads: Record<Online, Record<Place, Road>> = {
  wx: {
    app: ({ signMap: { appId: appid, partnerid, prepayid, package: packed, noncestr, timestamp, sign } }) =>
      payInWechat({ appid, partnerid, prepayid, package: packed, noncestr, timestamp, sign }),
    wechat: ({ signMap: { appId, timeStamp, nonceStr, package: packed, signType, sign: paySign } }) =>
      payInWechatBrowser({ appId, timeStamp, nonceStr, package: packed, signType, paySign }),
    async browser({ mweb_url }) {
      await notice('支付完成后请刷新界面查看订单状态。')
      return openPage(mweb_url)
    },
  },
  zfb: { app: ({ body }) => payInAlipay(body), wechat: byAlipayForm, browser: byAlipayForm },
}

const byProvider: Record<Online, Road> = {
  wx: ({ businessData }) => payInMiniProgram(businessData),
  zfb: ({ providerPage }) => openPage(providerPage),
}

/** Hands the prepared payment to the provider that takes the money. */
export async function handOver(way: Online, info: PrePayInfo): Promise<HandOff> {
  try {
    return await (info.isByProvider ? byProvider[way] : roads[way][payPlace()])(info)
  } catch (fault) {
    return { failed: `调起支付失败！错误：${fault}` }
  }
}

// ---- The payment mini program ----

const troubles = { absent: '当前版本不支持微信跳转，请使用 支付宝 支付', failed: '微信环境检测失败，请重试' }

/** The mini program gets the request itself, or what a provider has made of it. */
export async function payInMiniProgram(payload: unknown): Promise<HandOff> {
  const isInstalled = await isWechatInstalled()
  if (typeof isInstalled === 'string') return { failed: troubles[isInstalled] }
  if (!isInstalled) return { failed: '未检测到微信，请使用 支付宝 支付' }

  const { curUserId, payAppletSrcWXId, payInnerAppletSrcWXId } = store.sidebar
  const path = `pages/index/index?suid=${curUserId}&hd=app&pay=${encodeURIComponent(JSON.stringify(payload))}`
  const outcome = await openMiniProgram({ userName: isInnerSys() ? payInnerAppletSrcWXId : payAppletSrcWXId, path })
  return outcome === 'done' ? 'outside' : { failed: '暂无法打开支付小程序，请重试或使用 支付宝 支付' }
}

/** Where the mini program takes over WeChat Pay as a whole (`wxPayMode`), it gets the amount and the attach in its path. */
export function miniProgramOf(params: OrderPayParams, choice: ValidPayAmount): { userName: string; path: string } {
  const { curUserId, payAPI, ysfWXSrcAppID } = store.sidebar
  const code = payModeCode(choice.payType, isCombined(choice))
  const facts = { suid: curUserId, pf: choice.payAmount, at: attachOf(params, choice), hd: settings.hand, pt: code, api: payAPI }
  const query = Object.entries({ ...facts, iwt: params.isWOType ?? 0 }).map(([name, value]) => `${name}=${value}`)
  return { userName: ysfWXSrcAppID, path: `pages/index/index.html?${query.join('&')}` }
}
export async function launchMiniProgram(params: OrderPayParams, choice: ValidPayAmount): Promise<HandOff> {
  const outcome = await openMiniProgram(miniProgramOf(params, choice))
  if (outcome === 'done') return 'outside'
  saveDBError(`App打开微信小程序错误：${JSON.stringify(outcome)}`, 'App打开微信小程序错误')
  return { failed: outcome === 'absent' ? troubles.absent : '调起支付失败！' }
}
