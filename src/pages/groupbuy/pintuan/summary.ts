import { accSub } from '@/core/money'
import { levelShare } from '@/services/order/orderMoney'
import { money } from '@/services/rows'
import { Way } from '@/services/terms'
import type { GWPayOrderData } from './order'

/** What a member had off with a purchase, as the shop's books have it: a discount of 8.5 is 8.5折. */
export interface MbrConsRecord {
  discount: number
  level_name: string
  pre_mode: number
}

/** A line of the sum: an amount, and what is to be said of it. */
export interface SumRow {
  title: string
  amount: number
  words?: string
  /** The amount was taken off the price. */
  isSaved?: boolean
}

/** Some orders keep 85 for 8.5折, others 8.5. */
const tenth = (share: number) => (share > 10 ? Math.round(share) / 10 : share)

/** 会员享8.5折 */
function memberDiscountText(order: GWPayOrderData, record: MbrConsRecord | null): string {
  const { haveSaveDiscount, couponMbrAmount, couponMbrDiscount, pay } = order
  if (couponMbrAmount <= 0) return ''
  if (haveSaveDiscount) {
    const discount = couponMbrDiscount > 0 ? tenth(couponMbrDiscount) : (record?.discount ?? 0)
    return discount > 0 ? `会员享${discount}折` : ''
  }
  if (!record || !pay.includes(56) || !record.pre_mode || record.discount <= 0) return ''
  return levelShare(record.level_name, record.discount)
}

/** What was saved, and by what. Older orders only have the sum. */
export function discountsOf(order: GWPayOrderData, record: MbrConsRecord | null): SumRow[] {
  const { haveSaveDiscount, usedCoupon, couponAmount, couponMbrAmount, freeOrderAmount, freeOrderCnt, pay, realPayAmount } = order
  const isFree = freeOrderAmount > 0 && freeOrderCnt > 0
  const isMember = pay.includes(56)
  const saved = (title: string, amount: number, words = ''): SumRow => ({ title, amount, words, isSaved: true })

  if (haveSaveDiscount) {
    const coupon = usedCoupon ? [saved('用券优惠', couponAmount)] : []
    if (!isFree) return isMember ? [...coupon, saved('会员优惠', couponMbrAmount, memberDiscountText(order, record))] : coupon
    const ofLevel = money(accSub(couponMbrAmount, freeOrderAmount))
    const level = realPayAmount > 0 && ofLevel > 0 ? `+会员等级折扣${ofLevel}元` : ''
    return [...coupon, saved('会员优惠', couponMbrAmount, `充值免单抵${freeOrderAmount}元${level}`)]
  }

  if (isFree) {
    const free = Math.min(freeOrderAmount, money(accSub(isMember ? order.orderDAmount : order.orderAllAmount, realPayAmount)))
    return free > 0 ? [saved('充值免单', free, `扣除免单额度${freeOrderAmount}元`)] : []
  }
  const amount = Math.max(couponAmount, isMember ? couponMbrAmount : 0)
  const title = isMember && !usedCoupon ? '会员优惠' : '用券优惠'
  return amount > 0 ? [saved(title, amount, memberDiscountText(order, record))] : []
}

/** The lines from what the order cost, with packing and delivery, down to what was paid. */
export function summaryOf(order: GWPayOrderData, record: MbrConsRecord | null): SumRow[] {
  const { way, orderAllAmount, bgfee, exfee, fgfee } = order
  const fee = (title: string, amount: number): SumRow => ({ title, amount, words: amount > 0 ? '含' : '' })
  const fees = [fee('打包费', bgfee), fee('配送费', fgfee === 0 ? exfee : 0)]
  return [{ title: '订单金额', amount: orderAllAmount }, ...(way === Way.brought ? fees : []), ...discountsOf(order, record)]
}

/** What came free, without what went back. */
export const getGWFreeGiftDescribe = ({ giftList }: GWPayOrderData) =>
  giftList.map(({ giftName, giftNum, refundNum }) => `${giftName}x${giftNum - refundNum}`).join('+')
