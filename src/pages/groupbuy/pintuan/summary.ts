import { accSub } from '@/core/money'
import { levelShare } from '@/services/order/orderMoney'
import { money } from '@/services/rows'
import type { GWPayOrderData } from './order'

/** What a member had off with a purchase, as the shop's books have it: a discount of 8.5 is 8.5折. */
export interface MbrConsRecord {
  discount: number
  level_name: string
  pre_mode: number
}

export interface SummaryRow {
  title: string
  text: string
  /** Money that was saved. */
  isSaved?: boolean
}

const tenth = (percent: number) => Math.round(percent) / 10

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

/** What was saved, and by what. An order of before the server kept it says only the sum. */
export function discountsOf(order: GWPayOrderData, record: MbrConsRecord | null): SummaryRow[] {
  const { haveSaveDiscount, usedCoupon, couponAmount, couponMbrAmount, freeOrderAmount, freeOrderCnt, pay, realPayAmount } = order
  const isFree = freeOrderAmount > 0 && freeOrderCnt > 0
  const isMember = pay.includes(56)
  const saved = (title: string, amount: number, words = ''): SummaryRow => ({ title, text: `${words}- ¥ ${amount}`, isSaved: true })

  if (haveSaveDiscount) {
    const coupon = usedCoupon ? [saved('用劵优惠', couponAmount)] : []
    if (!isFree) return isMember ? [...coupon, saved('会员优惠', couponMbrAmount, memberDiscountText(order, record))] : coupon
    const ofLevel = money(accSub(couponMbrAmount, freeOrderAmount))
    const level = realPayAmount > 0 && ofLevel > 0 ? `+会员等级折扣${ofLevel}元` : ''
    return [...coupon, { ...saved('会员优惠', couponMbrAmount), text: `- ¥ ${couponMbrAmount} （充值免单抵${freeOrderAmount}元${level}）` }]
  }

  if (isFree) {
    const free = Math.min(freeOrderAmount, money(accSub(isMember ? order.orderDAmount : order.orderAllAmount, realPayAmount)))
    return free > 0 ? [saved('充值免单', free, `扣除免单额度${freeOrderAmount}元`)] : []
  }
  const amount = Math.max(couponAmount, isMember ? couponMbrAmount : 0)
  const title = isMember && !usedCoupon ? '会员优惠' : '用券优惠'
  return amount > 0 ? [saved(title, amount, memberDiscountText(order, record))] : []
}

/** What came free, without what went back. */
export const getGWFreeGiftDescribe = ({ giftList }: GWPayOrderData) =>
  giftList.map(({ giftName, giftNum, refundNum }) => `${giftName}x${giftNum - refundNum}`).join('+')
