import type { Fault } from '@/components/forms/form'
import { roundToDecimals } from '@/core/money'
import type { MemberRechargeItem } from '@/services/member/member'
import type { MemberRule, MemberRuleItem } from '@/services/merchant/memberProgramme'

export const activities = [
  { value: 0, text: '充值赠送（默认）' },
  { value: 1, text: '充值免单' },
] as const

export const emptyOffer = (type: number): MemberRuleItem => ({ id: 0, type, payAmount: 0, giveAmount: 0, delFlag: 0 })

/** An offer as customers see it, in the fields of the rule. */
export const offerOf = ({ id, type, pay_amount, give_amount, free_order_amount }: MemberRechargeItem): MemberRuleItem => ({
  id,
  type,
  delFlag: 0,
  payAmount: pay_amount,
  giveAmount: type === 1 ? free_order_amount : give_amount,
})

/** All that the server has to hear of: an offer that is no longer shown is deleted there. */
export const changedOffers = (shown: readonly MemberRuleItem[], stored: readonly MemberRuleItem[]): MemberRuleItem[] => [
  ...stored.filter(({ id }) => !shown.some(offer => offer.id === id)).map(offer => ({ ...offer, delFlag: 1 })),
  ...shown,
]

/** Two offers for the same amount. One that was deleted just now still counts. */
export function duplicateFault({ type, payAmount }: MemberRuleItem, offers: readonly MemberRuleItem[]): string | undefined {
  const same = offers.filter(offer => offer.type === type && roundToDecimals(offer.payAmount, 2) === roundToDecimals(payAmount, 2))
  if (same.length > 1) return `${type === 1 ? '充值免单' : '充值赠送'}：充值金额重复！`
}

type Points = 'pay' | 'consumption'
/** What has to be mended first: the points that a recharge or a purchase brings, or the offer at its place. */
export const ruleFault = (rule: MemberRule, stored: readonly MemberRuleItem[]): Fault<Points | `${number}`> =>
  pointsFault(rule) ?? offersFault(rule.list, stored)

/** Nothing is no fault here: then there are no points. */
function pointsFault({ payAmount, payIntegral, consumptionAmount, consumptionIntegral }: MemberRule): Fault<Points> {
  if (payAmount < 0) return { pay: '充值金额值无效！' }
  if (payIntegral < 0) return { pay: '积分数值无效！' }
  if (consumptionAmount < 0) return { consumption: '消费金额值无效！' }
  if (consumptionIntegral < 0) return { consumption: '积分数值无效！' }
}

function offersFault(shown: readonly MemberRuleItem[], stored: readonly MemberRuleItem[]): Fault<`${number}`> {
  const offers = changedOffers(shown, stored)
  for (const [at, offer] of shown.entries()) {
    const fault =
      offer.payAmount < 0.01
        ? '充值金额值无效！'
        : offer.giveAmount < 0.01
          ? `${offer.type === 1 ? '免单' : '获得'}金额值无效！`
          : offer.id <= 0 && duplicateFault(offer, offers)
    if (fault) return { [`${at}`]: fault } as Fault<`${number}`>
  }
}
