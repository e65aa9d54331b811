import { formatAmount, yuan } from '@/core/money'
import { levelShare } from '@/services/order/orderMoney'
import { PayKind } from '@/services/terms'
import type { OrderPayParams, PayWay } from './payment'

export const wayNames: Record<PayWay, string> = {
  wx: '微信支付',
  zfb: '支付宝支付',
  balance: '余额支付',
  coin: '购物币支付',
  mbr: '会员储值',
}

/**
 * The texts beside the name of a way. `short` is the amount that is missing to pay with it, `tag` a word in a colour that warns or
 * invites.
 */
export interface WayText {
  about: string
  short?: string
  tag?: string
  tone?: 'pick' | 'warn'
}

/** What a member gets for paying with his stored value. */
function memberText({ curMbrInfo, payMbrDiscount = 0 }: OrderPayParams, stored: number): string {
  const balance = `储值余额${yuan(stored)}`
  if (payMbrDiscount <= 0) return balance
  const level = curMbrInfo?.leveInfo
  const offer = level && (curMbrInfo.premode === 1 && level.discount > 0 ? levelShare(level.levelName, level.discount) : balance)
  return [offer, `优惠￥${payMbrDiscount}`].filter(Boolean).join()
}

/** The texts for merchants. */
const toMerchants: Partial<Record<PayWay, string>> = { wx: '推荐使用微信支付', zfb: '支持花呗、余额宝' }

/** `held` is what the user has for this way, if that is known, `missing` how much more he would need. */
export function wayText(way: PayWay, params: OrderPayParams, held: number | undefined, missing: number): WayText {
  if (params.kind === PayKind.shop) return { about: toMerchants[way] ?? '' }
  const isShort = held !== undefined && missing > 0
  const texts: Record<PayWay, () => WayText> = {
    wx: () => ({ about: '亿万用户的首选支付方式', tag: '推荐', tone: 'pick' }),
    zfb: () => ({ about: '数亿用户的安全支付平台' }),
    balance: () => ({
      about: held === undefined ? '红包余额: --' : `红包余额: ${yuan(held)}`,
      ...(isShort && { short: `(差 ${yuan(missing)})`, tag: '余额不足', tone: 'warn' }),
    }),
    coin: () => ({
      about: held === undefined ? '可用购物币: --' : `可用购物币: ${formatAmount(held)} 枚`,
      ...(isShort && { short: `(差 ${formatAmount(missing)} 枚)` }),
      ...(isShort && params.isGWBRecharge && { tag: '差额可充值', tone: 'pick' }),
    }),
    mbr: () => ({ about: memberText(params, held ?? 0), ...(isShort && { tag: '储值不足', tone: 'warn' }) }),
  }
  return texts[way]()
}
