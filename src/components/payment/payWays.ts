import { store } from '@/core/store'
import { isWXMinProm } from '@/core/urls'
import { getDBColInt, getDBColStr } from '@/core/values'
import { PayKind, PayTag } from '@/services/terms'
import { settings } from '@/settings'
import type { OrderPayParams, PayWay } from './payment'

/** The place where the client runs decides how money can be paid: the phone app, or the site in WeChat's browser or in any other. */
export type Place = 'app' | 'wechat' | 'browser'
export function payPlace(): Place {
  if (settings.hand === 'app') return 'app'
  return store.sidebar.curBrowserType === 1 ? 'wechat' : 'browser'
}

type ByPlace = Readonly<Record<Place, number>>
const everywhere = (number: number): ByPlace => ({ app: number, wechat: number, browser: number })

/** In a plain browser WeChat Pay is missing: users read that before they choose what to buy. */
export const missingWayNote = () => (payPlace() === 'browser' ? '在浏览器中请用支付宝付款，微信支付请到禾木集APP' : '')

interface Way {
  places: readonly Place[]
  /** The way's number in the attach, and in the request for the payment. */
  code: ByPlace
  tag: ByPlace
}
const anywhere: Place[] = ['app', 'wechat', 'browser']

export const payWays: Record<PayWay | 'zero', Way> = {
  wx: {
    places: ['app', 'wechat'],
    code: { app: 1, wechat: 0, browser: 10 },
    tag: { app: PayTag.wechat, wechat: PayTag.wechatPage, browser: PayTag.wechatPage },
  },
  zfb: { places: ['app', 'browser'], code: { app: 21, wechat: 2, browser: 2 }, tag: everywhere(PayTag.alipay) },
  balance: { places: anywhere, code: everywhere(5), tag: everywhere(PayTag.purse) },
  coin: { places: anywhere, code: everywhere(8), tag: everywhere(PayTag.coins) },
  mbr: { places: anywhere, code: everywhere(51), tag: everywhere(PayTag.stored) },
  /** For orders of which nothing is left to pay. */
  zero: { places: [], code: everywhere(4), tag: everywhere(PayTag.purse) },
}
/** WeChat Pay inside the payment mini program, by the system's `wxPayMode`. */
const inMiniProgram: Record<number, ByPlace> = {
  1: { app: 31, wechat: 30, browser: 30 },
  2: { app: 33, wechat: 32, browser: 32 },
  3: { app: 35, wechat: 34, browser: 34 },
}
/** The mini program takes no payments of shops to the platform. */
export const isPaidInMiniProgram = (way: string, kind?: PayKind) =>
  way === 'wx' && kind !== PayKind.shop && store.sidebar.wxPayMode in inMiniProgram

/** Added to the code of the online way when cash or coins pay a part. */
const combined = 700
export function payModeCode(way: PayWay | 'zero', isCombined = false): number {
  const codes = isPaidInMiniProgram(way) ? inMiniProgram[store.sidebar.wxPayMode] : payWays[way].code
  return codes[payPlace()] + (isCombined ? combined : 0)
}
/** A page inside a mini program pays as the app does. */
export const payTag = (way: PayWay | 'zero') => (way === 'wx' && isWXMinProm() ? PayTag.wechat : payWays[way].tag[payPlace()])

/** The ways that go through a payment provider. They can also pay the rest that cash or coins don't cover. */
export const isOnline = (way: string): way is 'wx' | 'zfb' => way === 'wx' || way === 'zfb'

// ---- What is offered ----

export interface OfferedWay {
  way: PayWay
  /** What the system parameters call it, if they do. */
  name: string
  isDefault: boolean
  /** 1: a mini program takes over WeChat Pay as a whole. */
  payChannel: number
}
const usual = (['wx', 'zfb', 'balance', 'coin', 'mbr'] as const).map(way => ({ way, default: Number(way === 'wx'), enabled: 1 }))
const isWay = (way: string): way is PayWay => way !== 'zero' && way in payWays

/** The ways that are open for this payment, here. The system parameters can switch some off, and set their order. */
export function offeredWays(
  { kind, isWithBlance = kind === PayKind.order, isVirtual = false }: Pick<OrderPayParams, 'kind' | 'isWithBlance' | 'isVirtual'>,
  stored: number,
): OfferedWay[] {
  const { payforTypeList, appPTList } = store.sidebar
  const isAllowed: Record<PayWay, boolean> = {
    wx: true,
    zfb: true,
    balance: isWithBlance,
    coin: kind === PayKind.order && !isVirtual,
    mbr: stored > 0 && !isVirtual,
  }
  return (payforTypeList.length ? payforTypeList : usual).flatMap((row: Record<string, unknown>) => {
    const way = getDBColStr(row.way)
    const ranked = appPTList.length ? appPTList.find(entry => entry.way === way) : row
    if (!isWay(way) || !ranked || getDBColInt(row.enabled) !== 1) return []
    const isHere = payWays[way].places.includes(payPlace()) || (kind === PayKind.shop && isOnline(way))
    if (!isAllowed[way] || !isHere) return []
    return { way, name: getDBColStr(row.name), isDefault: getDBColInt(ranked.default) === 1, payChannel: getDBColInt(row.payChannel) }
  })
}

export const firstWay = (ways: readonly OfferedWay[], wanted?: PayWay) =>
  ways.find(({ way }) => way === wanted) ?? ways.find(({ isDefault }) => isDefault && !wanted) ?? ways[0]
