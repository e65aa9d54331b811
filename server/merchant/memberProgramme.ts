/*
 * Keeps a shop's membership scheme, that is its levels, its points rule with the offers and its
 * switches, and applies it to the cards. rewardMember does the applying: it adds points and raises
 * the level. rewardBuyer calls it for a purchase and notes the points on the order, where
 * takePointsBack finds them when money is returned. Since levels are judged by booked totals, a
 * payment has to be in the state before it is rewarded, and a refund before its points are taken.
 */
import { sumOf } from '@/core/money'
import { Way } from '@/services/terms'
import { matching, nextId } from '../lists'
import { cardAt, totalsOf } from '../member/members'
import { type Asked, onlyAtCounter, type Operations, refuse, Whole } from '../operation'
import type { State } from '../state'
import { type OrderRow, payerOf, spentOn } from '../rows/orders'

// What a shop lays down for its members. Amounts are in cents.

type Members = State['members']
type Card = Members['cards'][number]
type Level = Members['levels'][number]
type Rule = Members['rules'][number]
type Offer = Members['offers'][number]

/** An offer as the shop's rule holds it. */
const ruleItemOf = ({ id, type, pay_amount, give_amount, free_order_amount, delFlag }: Offer) => ({
  id,
  type,
  payAmount: pay_amount,
  giveAmount: give_amount,
  freeOrderAmount: free_order_amount,
  freeOrderDay: 0,
  delFlag,
})
/**
 * The same shape goes both ways: sent with the rule, and read back by keepOffer.
 */
type RuleItem = ReturnType<typeof ruleItemOf>

/**
 * Takes the id as text or number, since it comes from parameters as well as from records. Without
 * a rule the result is undefined.
 */
export const ruleOf = (companyId: unknown, { rules }: Members) => rules.find(rule => rule.companyId === Number(companyId))

// ---- Levels ----

function levelAt(id: unknown, asked: Asked, { members }: State): Level {
  const level = members.levels.find(({ memberLevelId }) => memberLevelId === Number(id)) ?? refuse('会员等级不存在')
  // The check uses the shop that the stored level belongs to, not one that the request names.
  onlyAtCounter(level.companyId, asked)
  return level
}

function checkLevel({ levelName, preMode, discount, requiredAmount }: Level) {
  if (!levelName?.trim()) refuse('请填写等级名称')
  // The discount is kept out of 100 while the message speaks of tenths: 85 is 8.5 to the reader.
  // Written as a negation, the test also refuses a missing value.
  if (preMode === 1 && !(discount > 0 && discount <= 100)) refuse('折扣须大于0，且不超过10')
  // Whole cents; 0 is allowed, as for a level that members begin at.
  if (!Number.isInteger(requiredAmount) || requiredAmount < 0) refuse('升级金额有误')
}

/** New members begin at one level only. */
function keepOneDefault(level: Level, { levels }: Members) {
  if (!level.isDefault) return
  // Compares by identity, so the level passed in must be the stored object itself. With a copy
  // every level of the shop would lose the mark.
  for (const other of levels) if (other.companyId === level.companyId) other.isDefault = Number(other === level)
}

// ---- What members get by it ----

/** What has to reach the amount of a level, by its `upgradeType`. */
const reached: Record<number, (recharged: number, spent: number) => number> = {
  0: recharged => recharged,
  1: (_, spent) => spent,
  2: (recharged, spent) => recharged + spent,
  3: (recharged, spent) => Math.max(recharged, spent),
}

/** Points for what a member has recharged or spent (it says how many), and the highest level that he has reached by it. Nobody falls back. */
export function rewardMember(card: Card, kind: 'recharged' | 'spent', amount: number, state: State) {
  const { levels } = state.members
  const rule = ruleOf(card.companyId, state.members)
  const [each, points] = kind === 'recharged' ? [rule?.payAmount, rule?.payIntegral] : [rule?.consumptionAmount, rule?.consumptionIntegral]
  // Only full steps count: 25000 cents at 10 points per 10000 give 20, not 25. Without a rule, or
  // with a step of 0, nothing is earned and nothing is divided by 0.
  const earned = each && points ? Math.floor(amount / each) * points : 0
  card.points += earned

  // The amount is not added to these totals here, so the caller must have booked it already.
  const { recharged, spent } = totalsOf(card, state)
  const own = levels.find(({ memberLevelId }) => memberLevelId === card.memberLevelId)
  // Only levels that require more than the present one are considered, which is why nobody falls.
  // The highest one reached wins: from 0, a total of 120000 goes past a level at 50000 straight to
  // one at 100000. An unknown upgradeType counts as 0 reached.
  const [next] = levels
    .filter(level => level.companyId === card.companyId && level.requiredAmount > (own?.requiredAmount ?? 0))
    .filter(({ upgradeType, requiredAmount }) => (reached[upgradeType]?.(recharged, spent) ?? 0) >= requiredAmount)
    .toSorted((a, b) => b.requiredAmount - a.requiredAmount)
  // Only the gift points of the level arrived at are added, not those of levels passed over. They
  // are not in the returned number, so points taken back for a refund leave them alone.
  if (next) Object.assign(card, { memberLevelId: next.memberLevelId, points: card.points + next.giftPoints })
  return earned
}

/** A member who buys something, where the shop lets membership count: at the shop, or for what is brought. */
export function rewardBuyer(order: OrderRow, amount: number, asked: Asked, state: State) {
  const { companyId, way } = order
  const card = cardAt(companyId, asked, state)
  // A comma-separated list in which '0' stands for the shop and '1' for what is brought; '0,1'
  // rewards both.
  const places = state.shops.find(({ id }) => id === companyId)!.memberTakeOut.split(',')
  if (card && places.includes(way === Way.brought ? '1' : '0')) order.points = rewardMember(card, 'spent', amount, state)
}
/** The points for so many cents that have just been paid back. Who has swapped them already begins below 0. */
export function takePointsBack({ payNo, companyId }: OrderRow, amount: number, { orders, members }: State) {
  const payment = orders.filter(order => order.payNo === payNo)
  // The points of a payment are looked for on its first order that has some, which need not be the
  // one being paid back.
  const rewarded = payment.find(({ points }) => points > 0)
  const profile = rewarded && members.profiles.find(({ userId }) => userId === payerOf(rewarded))
  // Cards refer to the id of the profile, not to the user's.
  const card = members.cards.find(card => card.memberId === profile?.id && card.companyId === companyId)
  if (!rewarded || !card) return
  // Expects the refund to be in the orders already: left is what remains in cents, and left plus
  // amount is what stood before. With 9 points on 10000 cents and 3000 returned, 9 * 7000 / 10000
  // is 6.3, so 6 remain and 3 are taken.
  const left = sumOf(payment, spentOn) * 100
  const points = Math.floor((rewarded.points * left) / (left + amount))
  card.points -= rewarded.points - points
  // Stored anew, so that the next refund starts from the 6 that remain; returning the other 7000
  // cents then leaves 0.
  rewarded.points = points
}

export const memberProgrammeOperations: Operations = {
  'GET member/level/list': {
    answer: (asked, { members }) => new Whole({ rows: matching(members.levels, asked, { companyId: 'companyId' }) }),
  },
  'GET member/level/:id': {
    answer: ({ params }, { members }) =>
      members.levels.find(({ memberLevelId }) => String(memberLevelId) === params.id) ?? refuse('会员等级不存在'),
  },
  'POST member/level': {
    shop: 'companyId',
    answer({ body }, { members }) {
      const level = body as Level
      checkLevel(level)
      // Ids run across all shops. The new one is set last and so replaces any id in the request.
      const added = { ...level, memberLevelId: Math.max(...members.levels.map(({ memberLevelId }) => memberLevelId)) + 1 }
      // Must come before keepOneDefault, which finds the level among the stored ones.
      members.levels.push(added)
      keepOneDefault(added, members)
    },
  },
  'PUT member/level': {
    role: 'personal',
    answer(asked, state) {
      const change = asked.body as Level
      const level = levelAt(change.memberLevelId, asked, state)
      checkLevel(change)
      // companyId is put back last, so a change cannot move the level to another shop.
      Object.assign(level, change, { companyId: level.companyId })
      keepOneDefault(level, state.members)
    },
  },
  // Members who were at the level go back to the one for beginners.
  'DELETE member/level/:id': {
    role: 'personal',
    answer(asked, state) {
      const { members } = state
      const level = levelAt(asked.params.id, asked, state)
      // The default level has to stay, as members of deleted levels are moved to it.
      if (level.isDefault) refuse('默认等级无法删除！')
      members.levels = members.levels.filter(other => other !== level)
      const first = members.levels.find(({ companyId, isDefault }) => companyId === level.companyId && isDefault)
      // Cards get 0 where the shop has no default level; their points do not change.
      for (const card of members.cards) if (card.memberLevelId === level.memberLevelId) card.memberLevelId = first?.memberLevelId ?? 0
    },
  },

  'GET member/memberRule/selectByCompanyId': {
    answer({ params }, { members }) {
      const rule = ruleOf(params.companyId, members) ?? refuse('该店铺未设置积分规则')
      const offers = members.offers.filter(({ companyId, type }) => companyId === rule.companyId && type === rule.type)
      return { ...rule, list: offers.map(ruleItemOf) }
    },
  },
  'POST member/memberRule/:step': {
    shop: 'companyId',
    answer({ body }, { members }) {
      // The offers are split off so that they are not stored within the rule.
      const { list, ...change } = body as Rule & { list: RuleItem[] }
      const { companyId } = change
      const own = ruleOf(companyId, members)
      // A shop has one rule: an existing one is overwritten but keeps its id.
      if (own) Object.assign(own, change, { id: own.id })
      else members.rules.push({ ...change, id: nextId(members.rules) })
      for (const item of list) keepOffer(item, companyId, members)
    },
  },

  'POST member/companyMemberSwitch/update': {
    shop: 'id',
    answer({ body }, { shops }) {
      const { id, memberSwitch, memberTakeOut, memberQrCode } = body as (typeof shops)[number]
      const shop = shops.find(shop => shop.id === id)!
      if (shop.memberFunction !== 1) refuse('会员功能未开启')
      // Once membership is on, only the other two settings can still change.
      if (shop.memberSwitch && !memberSwitch) refuse('会员功能开启后，不支持关闭')
      Object.assign(shop, { memberSwitch, memberTakeOut, memberQrCode })
    },
  },
}

function keepOffer({ id, type, payAmount, giveAmount, freeOrderAmount, delFlag }: RuleItem, companyId: number, members: Members) {
  // An id counts only together with the shop. One that belongs to another shop leads to a new
  // offer with a fresh id instead of changing that shop's offer.
  const known = members.offers.find(offer => offer.id === id && offer.companyId === companyId)
  const amounts = { pay_amount: payAmount, give_amount: giveAmount, free_order_amount: freeOrderAmount }
  // A known offer keeps its type. Removal is just a delFlag; the row stays in the list.
  if (known) Object.assign(known, amounts, { delFlag })
  else members.offers.push({ id: nextId(members.offers), companyId, type, delFlag, ...amounts })
}
