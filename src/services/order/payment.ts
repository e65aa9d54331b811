import { clsCall, dataOf, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { gotoWXOperationUrl } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { getMD5Sign } from '@/core/signing'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr, type Id } from '@/core/values'
import { settings } from '@/settings'
import { getUserOpenId } from '../account/AuthApi'
import { getMbrRechargeStat } from '../member/member'
import { getRechargeSubAccountList } from '../merchant/shopPayouts'
import { getOrderList } from './order'
import { fields, type RawRow } from '../rows'
import { OrderStatus, PayKind } from '../terms'
import { getRechangePageList } from '../wallet/wallet'

// ---- Before a payment ----

/** What the server needs to take a payment, or to have a provider take it. Which fields there are follows from the kind. */
export interface PrePayRequest {
  /** The way, a `PayTag`. */
  payTag: number
  orderType: PayKind
  userId: number
  /** Yuan, or cents where a merchant recharges. Where cash or coins pay a part (`otherPayAmount`), the rest. */
  payAmount: number
  /** Who pays is known to WeChat by this. */
  openId: string
  attach: string

  payNo?: string
  /** 1: `comboPayType` is the way of the rest, a `PayTag` too. */
  comboPay?: 0 | 1
  comboPayType?: number
  otherPayAmount?: number | null
  couponId?: Id | null
  freeOrderId?: Id | null
  /** In hundredths: 85 takes 15 % off. */
  memberDiscount?: number | null

  /** The plan that coins are bought by, and for whom, if not for the payer himself (mode 1). */
  businessId?: number
  receiveUserId?: number | null
  rechargeMode?: 1 | 2

  companyId?: number
  memberRechargeRuleId?: number

  /** The login of the merchant who recharges. */
  guserId?: number | ''
}

/** What a provider needs to take the payment. Where the server has taken it itself, all of it is empty. */
export type PrePayInfo = ReturnType<typeof prePayOf>
const prePayOf = (row: RawRow) => ({
  ...fields(
    row,
    [
      'tradeNo', // The number of a member's recharge from now on.
      'mweb_url', // WeChat's page for other browsers than its own.
      'body', // Alipay's order, or the form that leads to it.
    ],
    getDBColStr,
  ),
  /** The payment goes through Yinsheng: by a mini program that is handed `businessData`, or on a page of its own. */
  isByProvider: getDBColStr(row.payChannel) === 'YIN_SHEN_PAY',
  businessData: row.businessData,
  providerPage: getDBColStr((row.qrcodePayData as RawRow | null | undefined)?.sourceQrCodeUrl),
  /** What WeChat wants to see, signed by the server: some for its app, some for its browser. */
  signMap: fields(
    (row.signMap ?? {}) as RawRow,
    ['appId', 'partnerid', 'prepayid', 'package', 'noncestr', 'timestamp', 'sign', 'timeStamp', 'nonceStr', 'signType'],
    getDBColStr,
  ),
})
export const getJavaPrePayInfo2 = restCall('getJavaPrePayInfo2', {
  path: 'app/pay/getPayPreInfo',
  label: '获取预支付ID',
  record: sent<PrePayRequest>(),
  answer: ({ data }: { data: RawRow | null }) => prePayOf(data ?? {}),
})

export const getJavaPrePayInfo = restCall('getJavaPrePayInfo', {
  path: 'sybpay/getPrePayInfo',
  label: '获取预支付ID',
  callback: 'dowitGetPrePayInfo',
  answer: dataOf<unknown>(),
})
export const getPrePayInfo = clsCall('getPrePayInfo', {
  cls: 'main_payment',
  action: 'WLQXCXpayment',
  label: '获取预支付ID',
  callback: 'dowitGetPrePayInfo',
  answer: dataOf<unknown>(),
})

// ---- After it ----

/**
 * How far a merchant's recharge is: 1 when it is paid, 0 while nobody knows. Who follows the payments doesn't know each of them: then the
 * records of the shop tell.
 */
export const getShopRechargeStat = ownCall('getShopRechargeStat', async (orderId: string): Promise<Outcome<number>> => {
  const { data, failure } = await ask(getMbrRechargeStat, { tradeNo: orderId, orderType: PayKind.shop })
  if (data?.payStatus != null) return { data: getDBColInt(data.payStatus) }
  if (failure?.refused === false) return { failure }
  const wanted = { guserid: store.sidebar.adminAccountInfo?.id, orderId, sField: 'createdate', sOrder: 'desc' }
  const records = await ask(getRechargeSubAccountList, wanted, { size: 1, index: 1 })
  return records.failure ? records : { data: records.data.find(({ orderid }) => orderid === orderId)?.status ?? 0 }
})
const paidBy: Record<PayKind, (number: string) => Promise<boolean | undefined>> = {
  async [PayKind.order](payNo) {
    const { data: orders } = await ask(getOrderList, { payNo }, { size: 500, index: 1 })
    const wanted = orders?.filter(({ status }) => status !== OrderStatus.cancelled)
    return wanted && wanted.length > 0 && wanted.every(({ status }) => status !== OrderStatus.unpaid)
  },
  // The number names the user whose coins grow: CZ-1028846-17350000001.
  async [PayKind.coins](number) {
    const found = { userId: getDBColInt(number.split('-')[1]), partner_trade_no: number }
    const { data: recharges } = await ask(getRechangePageList, found, { size: 1, index: 1 })
    return recharges && recharges.length > 0
  },
  async [PayKind.member](tradeNo) {
    const { data, failure } = await ask(getMbrRechargeStat, { tradeNo, orderType: PayKind.member })
    return failure ? undefined : data?.payStatus === 1
  },
  async [PayKind.shop](number) {
    const { data, failure } = await ask(getShopRechargeStat, number)
    return failure ? undefined : data === 1
  },
}
/** Whether a number is paid by now. Nothing when the server did not say. */
export const isPaid = (kind: PayKind, number: string) => paidBy[kind](number)

// ---- Who pays, as WeChat knows him ----

/** Pages that WeChat's authorisation can lead back to: the server knows them by a mark, and an iPhone keeps the address under a name. */
const returns: Record<string, [mark: string, cacheKey: string]> = {
  toddxq: ['11', 'QZV_WXPayOpenIdUrl'],
  exchangeRecharge: ['2', 'QZV_WXRCPayOpenIdUrl'],
  mbrRecharge: ['4', 'QZV_WXRCPayOpenIdUrl'],
}

/**
 * A payment in WeChat's browser takes the id that the official account has for the user. The user leaves for WeChat's authorisation, and
 * comes back to his page with `openid`, `oid` (the number) and `sign`. Where there is no way back the server is asked, and it goes on at once.
 */
export async function findWXPublicOpenId(page: string, number: string): Promise<'known' | 'leaving' | 'failed'> {
  const { curUserId } = store.sidebar
  if (page in returns && settings.wxAuthorizeUrl) {
    const [mark, cacheKey] = returns[page]
    const time = Math.floor(Date.now() / 1000)
    kept.wxpTimeStamp.write(String(time))
    gotoWXOperationUrl(0, ['1', time, '2', '1', curUserId, number, mark].join('|'), cacheKey)
    return 'leaving'
  }
  const { data, failure } = await ask(getUserOpenId, { userId: curUserId, loginType: 'app' })
  if (!data?.openId) toast(failure?.message ? `获取openId失败: ${failure.message}` : '获取用户openId失败')
  else store.tooggleWXPublicOpenId(data.openId)
  return data?.openId ? 'known' : 'failed'
}

/** Whether an id that came with an address was asked for here, by this user: `sign` says so. */
export const isOwnWXReturn = (sign: unknown) =>
  sign === getMD5Sign(`userId=${store.sidebar.curUserId}&timestamp=${kept.wxpTimeStamp.read()}`, settings.signKey)
