/*
 * Puts a record of a member's card into words: a title and a sign, and a receipt made of pairs of
 * label and text. `receiptOf` sets the order of the lines and takes those about discounts from
 * `discountsOf`, which gives between none and three. An unknown kind still gets a receipt, with
 * the label 订单金额.
 */
import { accSub, yuan } from '@/core/money'
import { payModeList } from '@/services/choices'
import type { MemberConsumeRecord } from '@/services/member/memberRecords'
import { levelShare } from '@/services/order/orderMoney'
import { money } from '@/services/rows'
import { atTill, Way } from '@/services/terms'

type Of<Names extends keyof MemberConsumeRecord> = Pick<MemberConsumeRecord, Names>

/** What was done, by `business_type`, in the list and on the receipt. */
const kinds: Record<number, [inList: string, onReceipt: string]> = {
  1: ['充值', '充值'],
  2: ['消费', '订单'],
  3: ['赠送', '赠送'],
  4: ['退款', '退款'],
  5: ['免单', '订单'],
}
const refund = 4

/** 会员消费-到店 消费 */
export function consumptionTitle({ business_type, way, odtype }: Of<'business_type' | 'way' | 'odtype'>): string {
  // The `way` is looked at first, so an order that was brought is 外卖 whatever its `odtype`.
  const place = way === Way.brought ? '外卖' : odtype === atTill ? '收银机' : '到店'
  return `会员消费-${place} ${kinds[business_type]?.[0] ?? ''}`
}

/** Only a refund has a sign: it came back to the card. */
export const signOf = ({ business_type }: Of<'business_type'>) => (business_type === refund ? '+' : '')

const storedValue = 56
/**
 * Empty when the list has no such way of paying.
 */
export const payName = ({ pay }: Of<'pay'>) => payModeList.find(({ type }) => type === pay)?.dtname ?? ''

const minus = (a: number, b: number) => money(accSub(a, b))

/** What was taken off: by the member's level, by the order's own discount, and by an order that he had free. */
function discountsOf(record: MemberConsumeRecord): [string, string][] {
  const { amount, damount, yh, pay, payamount, pre_mode, discount, level_name, free_order_cnt, free_order_amount } = record
  const saved = minus(amount, damount)
  // The gap between `amount` and `damount` counts as the level's discount only for payments from
  // stored value.
  const byLevel = pay === storedValue && saved > 0
  // Without a mode or a positive discount the line stays, but shows the sum alone.
  const share = byLevel && pre_mode && discount > 0 ? `${levelShare(level_name, discount)} ` : ''
  // What there was to pay starts from `damount` for stored value and from `amount` otherwise. With
  // 42.5 to pay and a `payamount` of 0, a limit of 30 gives 30 and a limit of 100 gives 42.5.
  const free = Math.min(free_order_amount, minus(pay === storedValue ? damount : amount, payamount))
  const limit = free_order_amount > 0 ? `扣除免单额度${free_order_amount}元 ` : ''
  return [
    ...(byLevel ? [['会员优惠', `${share}-${yuan(saved)}`] as [string, string]] : []),
    ...(yh > 0 ? [['订单优惠', `-${yuan(yh)}`] as [string, string]] : []),
    ...(free_order_cnt > 0 ? [['充值免单', `${limit}-${yuan(free)}`] as [string, string]] : []),
  ]
}

export function receiptOf(record: MemberConsumeRecord): [string, string][] {
  const { business_type: kind, amount, payTime, payNo } = record
  return [
    [`${kinds[kind]?.[1] ?? '订单'}金额`, yuan(amount)],
    ...discountsOf(record),
    ...(kind === refund ? [] : [['支付方式', payName(record)] as [string, string]]),
    [kind === refund ? '退款时间' : '支付时间', payTime],
    ['交易单号', payNo],
  ]
}
