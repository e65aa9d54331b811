/*
 * Shows profiles, cards, recharges and receipts to members and shops, and takes in new or
 * corrected profiles. What is found depends on who asks: isSeen lets a card through for its shop
 * and for its owner. A receipt starts from a ledger entry or a free order, finds the sale by its
 * payment number, cuts it down to the returned part where money went back, and splits what was not
 * paid into the level's discount and the rest.
 */
import { sumOf } from '@/core/money'
import type { MemberProfile } from '@/core/user'
import { atTill, LedgerType, Way } from '@/services/terms'
import { sampleTillSales } from '../data/members'
import { cents } from '../wallet/ledger'
import { matching, nextId, pagedShort } from '../lists'
import { cardRow, entriesWith, levelOf, type MemberCard, totalsOf } from './members'
import { type Asked, onlyFor, type Operations, refuse } from '../operation'
import { isPurchase } from '../order/boughtCoins'
import { feesOf } from '../order/orderCost'
import type { State } from '../state'
import type { LedgerEntry } from '../rows/ledger'
import { paidFor, payerOf } from '../rows/orders'

// Who members are, and what they have done with their cards. They see their own, a shop those of its members.

const isSeen = (card: MemberCard, { userId, shopId }: Asked, { members }: State) =>
  card.companyId === shopId || members.profiles.some(({ id, ...profile }) => id === card.memberId && profile.userId === userId)

/**
 * A card that the asker may not see is refused with the same words as one that doesn't exist. Ids
 * can come as text or numbers; a missing one matches nothing.
 */
export function cardOf({ companyId, memberId }: { companyId?: unknown; memberId?: unknown }, asked: Asked, state: State): MemberCard {
  const card = state.members.cards.find(card => card.companyId === Number(companyId) && card.memberId === Number(memberId))
  return card && isSeen(card, asked, state) ? card : refuse('会员不存在')
}

/**
 * Relies on each card having a profile with its memberId.
 */
const profileOf = ({ memberId }: MemberCard, { members }: State) => members.profiles.find(({ id }) => id === memberId)!
const { paidBack: refunded, recharged, paidWithStored: spent } = LedgerType
/** When a member has last bought something at the shop, in the app or at the till. Empty before that. */
function lastPurchaseOf(card: MemberCard, state: State): string {
  const { userId } = profileOf(card, state)
  const { companyId } = card
  const sales = sampleTillSales.filter(sale => sale.userId === userId && sale.companyId === companyId && !sale.paidBack)
  // Goes by payerOf, not by the userId of the order.
  const orders = state.orders.filter(order => order.companyId === companyId && payerOf(order) === userId && isPurchase(order, state))
  // Sorted as text, so the dates of till sales and orders must share one form with the year first.
  return [...sales.map(({ date }) => date), ...orders.map(({ create_date }) => create_date)].sort().at(-1) ?? ''
}
/** A member as the shop sees him in its list. */
function memberRow(card: MemberCard, state: State) {
  const { nickName, sex, address } = profileOf(card, state)
  // Both sums are in cents, as totalsOf gives them.
  const { recharged: czamt, spent: xfamt } = totalsOf(card, state)
  return { ...cardRow(card, state), nickName, sex, address, czamt, xfamt, lasttime: lastPurchaseOf(card, state) }
}

// ---- What was paid with a card ----

/** What was bought with a payment, in the app or at the till. */
function saleOf(payNo: string, state: State) {
  // Till sales are searched before the orders of the app. A number found in neither gives
  // undefined, and recordsOf then leaves the entry out.
  const till = sampleTillSales.find(sale => sale.payNo === payNo)
  if (till) return { way: Way.eatenIn, odtype: atTill, amount: cents(till.amount), dtls: till.lines }
  const orders = state.orders.filter(order => order.payNo === payNo)
  if (!orders.length) return undefined
  // One payment can cover several orders: their lines are put together, while way and odtype are
  // those of the first.
  const [{ way, odtype }] = orders
  const dtls = orders.flatMap(({ lines }) => lines).map(({ productName, number, price }) => ({ productName, number, price }))
  // In cents: two pieces at 10 and one at 5 make 2500, plus the fees.
  const amount = sumOf(dtls, ({ number, price }) => cents(price) * number) + feesOf(orders[0], state)
  return { way, odtype, amount, dtls }
}
type Sale = NonNullable<ReturnType<typeof saleOf>>

/** Of a sale what was paid back with an entry: so many pieces, or the one that a draw has made a present of. Till sales are paid back whole. */
function returnedWith({ orderId, createDate }: LedgerEntry, sale: Sale, { refunds, orders }: State): Sale {
  // The refund and its ledger entry are matched by order and by the same createDate, so both must
  // be written with one time. Without a match, one piece is assumed below.
  const refund = refunds.find(refund => refund.orderId === orderId && refund.createDate === createDate)
  const order = orders.find(order => order.orderId === orderId)
  if (!order) return sale
  // A line's price is for the whole package: 30 with a synid of 3 makes 10 a piece. An empty
  // synid, 0 or one that is no number counts as 1.
  const inPackage = Math.max(1, Number(order.synid) || 1)
  const dtls = order.lines.map(({ productName, price }) => ({
    productName,
    number: refund?.num ?? 1,
    price: Math.round(cents(price) / inPackage) / 100,
  }))
  const costOf = (lines: Sale['dtls']) => sumOf(lines, ({ number, price }) => cents(price) * number)
  // sale.amount holds fees too, so the returned part is taken in proportion. Of 3300 cents for
  // goods worth 3000, a piece of 1000 gets 1100. The goods of the sale must not add up to 0.
  return { ...sale, dtls, amount: Math.round((sale.amount * costOf(dtls)) / costOf(sale.dtls)) }
}

function recordsOf(card: MemberCard, state: State) {
  const taken = state.members.freeOrders.filter(free => free.payNo && free.memberId === card.memberId && free.companyId === card.companyId)
  const payments = entriesWith(card, state).filter(({ type }) => type === spent || type === refunded)
  // A member can take a free order and pay the rest without his card: that is listed as well.
  const otherwise = taken
    .filter(({ payNo }) => !payments.some(({ partner_trade_no }) => partner_trade_no === payNo))
    .map(({ id, payNo }) => {
      const orders = state.orders.filter(order => order.payNo === payNo)
      // A free order that has a payNo needs at least one order with that number, or this fails.
      const [{ pay, update_date }] = orders
      return {
        id,
        type: spent,
        money: sumOf(orders, paidFor),
        partner_trade_no: payNo,
        createDate: update_date,
        pay: Number(pay),
        memberLevelId: 0,
      }
    })
  const all = [...payments.map(entry => ({ ...entry, pay: 56 })), ...otherwise]
  return all.flatMap(entry => {
    const { id, type, money, partner_trade_no: payNo = '', createDate: payTime, pay } = entry
    // Entries without a known sale drop out here, as flatMap adds nothing for an empty list.
    const whole = saleOf(payNo, state)
    if (!whole) return []
    const sale = type === refunded ? returnedWith(entry, whole, state) : whole
    // The level is the one stored with the payment, so a later change of level doesn't alter old
    // receipts. A refund takes it from the payment with the same number. Where no level is found,
    // the defaults below mean no discount.
    const memberLevelId = payments.find(({ type, partner_trade_no }) => type === spent && partner_trade_no === payNo)?.memberLevelId ?? 0
    const { discount = 100, levelName: level_name = '', preMode: pre_mode = 0 } = levelOf({ memberLevelId }, state) ?? {}
    // Payments with a card are negative in the ledger, while refunds and the sums in otherwise are
    // positive.
    const paid = Math.abs(cents(money))
    const off = sale.amount - paid
    // Works back from what was paid to the price before the level's discount. For a sale of 1000
    // cents, 810 paid at a discount of 90 was 900 before: 90 of the 190 not paid is due to the
    // level, and 100 goes to yh. Math.min keeps rounding from giving the level more than the whole
    // difference.
    const byLevel = pre_mode ? Math.min(off, Math.round((paid * 100) / discount) - paid) : 0
    const freeOrder = taken.find(free => free.payNo === payNo)
    // Up to here sums are in cents. Here amount, damount, sf, yh and free_order_amount are divided
    // by 100, but money stays in cents.
    return {
      ...sale,
      id,
      payNo,
      payTime,
      pay,
      level_name,
      pre_mode,
      discount,
      companyName: state.shops.find(shop => shop.id === card.companyId)!.companyName,
      business_type: type === refunded ? 4 : freeOrder ? 5 : 2,
      sf: paid / 100,
      money: paid,
      amount: sale.amount / 100,
      damount: (sale.amount - byLevel) / 100,
      yh: freeOrder ? 0 : (off - byLevel) / 100,
      free_order_cnt: Number(Boolean(freeOrder)),
      free_order_amount: (freeOrder?.freeOrderAmount ?? 0) / 100,
    }
  })
}

export const memberProfileOperations: Operations = {
  'GET member/selectByUserId': {
    role: 'personal',
    answer(asked, state) {
      const { profiles, cards } = state.members
      const profile = profiles.find(({ userId }) => String(userId) === asked.params.userId)
      // Whoever sees a card of this member may read the profile; for others onlyFor decides. It
      // comes before the search result is used, so the check also applies where no profile exists.
      if (!cards.some(card => card.memberId === profile?.id && isSeen(card, asked, state))) onlyFor(asked.params.userId, asked)
      return profile ?? refuse('会员不存在')
    },
  },
  'POST member/register': {
    role: 'personal',
    answer(asked, { members }) {
      const { nickName, mobile, ...profile } = asked.body as MemberProfile
      onlyFor(profile.userId, asked)
      if (!nickName?.trim() || !mobile?.trim()) refuse('请填写姓名和手机号')
      if (members.profiles.some(({ userId }) => userId === profile.userId)) refuse('您已注册会员')
      const id = nextId(members.profiles)
      // The id comes last so that one sent in the request can't replace it; birthday comes first,
      // as a mere default.
      members.profiles.push({ birthday: '', ...profile, nickName, mobile, id })
    },
  },
  'POST member/update': {
    role: 'personal',
    answer(asked, state) {
      // userId is taken out, so an update can't hand a profile over to another user.
      const { id, userId: _, ...changes } = asked.body as MemberProfile
      const { profiles, cards } = state.members
      // The profile is reached through a card: a member without any card is refused here, even for
      // his own profile.
      if (!cards.some(card => card.memberId === id && isSeen(card, asked, state))) refuse('会员不存在')
      Object.assign(
        profiles.find(profile => profile.id === id)!,
        changes,
      )
    },
  },

  'GET memberCompany/list': {
    role: 'personal',
    answer(asked, state) {
      const { companyId, keyword = '' } = asked.params
      const isShop = Boolean(companyId) && Number(companyId) === asked.shopId
      // Other members are listed only when a shop asks for its own companyId. Otherwise shopId is
      // taken away, and the user gets just his own cards, even if he runs a shop.
      const seen = state.members.cards.filter(card => isSeen(card, isShop ? asked : { ...asked, shopId: undefined }, state))
      const rows = matching(seen, asked, { companyId: 'companyId', memberId: 'memberId' }).map(card => memberRow(card, state))
      // An empty keyword is part of every text and so keeps all rows.
      const found = rows.filter(({ nickName, mobile }) => `${nickName} ${mobile}`.includes(keyword))
      return pagedShort(
        found.toSorted((a, b) => b.createDate.localeCompare(a.createDate)),
        asked,
      )
    },
  },

  'GET memberCompany/records': {
    role: 'personal',
    answer(asked, state) {
      const card = cardOf(asked.params, asked, state)
      const { companyName } = state.shops.find(({ id }) => id === card.companyId)!
      const recharges = entriesWith(card, state).filter(({ type }) => type === recharged)
      // money in the ledger includes what was given: 330 with 30 given goes out as 30000 and 3000
      // cents.
      return pagedShort(recharges, asked).map(({ partner_trade_no: orderId, createDate, money, given = 0, givenOrder = 0 }) => ({
        orderId,
        createDate,
        companyName,
        money: cents(money - given),
        zsmoney: cents(given),
        freeOrderCnt: Number(givenOrder > 0),
        freeOrderAmount: cents(givenOrder),
      }))
    },
  },
  'GET memberCompany/QueryOrdRecords': {
    role: 'personal',
    answer(asked, state) {
      const cards = matching(state.members.cards, asked, { companyId: 'companyId', memberId: 'memberId' })
      const seen = cards.filter(card => isSeen(card, asked, state)).flatMap(card => recordsOf(card, state))
      // The id and payment number are matched on the finished receipts, since cards don't have
      // them.
      const newest = matching(seen, asked, { id: 'id', payno: 'payNo' }).toSorted((a, b) => b.payTime.localeCompare(a.payTime))
      return pagedShort(newest, asked)
    },
  },
}
