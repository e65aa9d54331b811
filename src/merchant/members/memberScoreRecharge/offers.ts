import { laidOver } from '@/components/forms/editing'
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

const isSameAmount = (one: MemberRuleItem, other: MemberRuleItem) =>
  one.type === other.type && roundToDecimals(one.payAmount, 2) === roundToDecimals(other.payAmount, 2)

export const isStored = ({ id }: MemberRuleItem) => id > 0

/**
 * The offers as the server has them `now`, with what was changed on the screen since they were `read`: one that is no longer shown is deleted. One
 * for an amount that has an offer by now is that one: it was stored already, and no answer came.
 */
export function offersOver(now: readonly MemberRuleItem[], shown: readonly MemberRuleItem[], read: readonly MemberRuleItem[]) {
  const readOf = ({ id }: MemberRuleItem) => read.find(offer => offer.id === id)
  const added = shown.filter(offer => !isStored(offer))
  const known = now.filter(isStored).map(offer => {
    const before = readOf(offer)
    const own = before ? shown.find(({ id }) => id === offer.id) : added.find(other => isSameAmount(other, offer))
    if (own) return { ...laidOver(offer, own, before), id: offer.id }
    return before ? { ...offer, delFlag: 1 } : offer
  })
  const isKnown = (offer: MemberRuleItem) => known.some(other => !readOf(other) && isSameAmount(offer, other))
  return [...known, ...added.filter(offer => !isKnown(offer))]
}

const filledIn = ({ list }: Offering) => JSON.stringify(list.filter(({ payAmount }) => payAmount > 0))
type Offering = Pick<MemberRule, 'id' | 'type' | 'list'>
/**
 * Whether the merchant has chosen the kind of offers, or changed them: then that kind is saved. Otherwise it is the one that the server has, which
 * the page may not have shown. Where the rule was not read, only a choice can have brought offers that are stored.
 */
export const isOffering = (mine: Offering, before: Offering) =>
  mine.type !== before.type || filledIn(mine) !== filledIn(before) || (!before.id && mine.list.some(isStored))

/** Two offers for the same amount. One that was deleted just now still counts. */
export function duplicateFault(offer: MemberRuleItem, offers: readonly MemberRuleItem[]): string | undefined {
  if (offers.filter(other => isSameAmount(offer, other)).length > 1) return `${offer.type === 1 ? '充值免单' : '充值赠送'}：充值金额重复！`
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
  const offers = offersOver(stored, shown, stored)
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
