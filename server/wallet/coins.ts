import type { PrePayRequest } from '@/services/order/payment'
import { BillType, LedgerType, PaidBy, PayTag } from '@/services/terms'
import { rechargeCoupon } from '../data/coupons'
import { coinPlans } from '../data/members'
import { longId, matching, pagedShort, sorted } from '../lists'
import { type Asked, maskedMobile, type Operations, refuse, Whole } from '../operation'
import type { LedgerEntry } from '../rows/ledger'
import { paidFor } from '../rows/orders'
import { type Due, providerOf } from '../rows/payments'
import type { State } from '../state'
import { book } from './ledger'

// ---- Recharges ----

/** Whether a user has bought a plan as often as he may. */
const isUsedUp = ({ name, tries_limit }: (typeof coinPlans)[number], userId: number, { coins }: State) =>
  tries_limit > 0 &&
  coins.filter(({ type, buserId, remark }) => type === LedgerType.recharged && buserId === userId && remark === name).length >= tries_limit

/** Coins for oneself, or for somebody else. */
export function coinsDue(
  { payNo = '', businessId, receiveUserId, payAmount, payTag }: PrePayRequest,
  { userId }: Asked,
  state: State,
): Due {
  const plan = coinPlans.find(({ id }) => id === businessId) ?? refuse('充值档位不存在')
  const receiver = receiveUserId ?? userId
  if (!(payAmount > 0) || (!plan.freely && payAmount !== plan.price)) refuse('充值金额有误')
  if (!state.users.some(({ id }) => id === receiver)) refuse('充值用户不存在')
  // Under the number of an order it would pass for coins that a shop has sold.
  if (!payNo.startsWith(`CZ-${receiver}-`)) refuse('充值单号有误')
  if (isUsedUp(plan, userId, state)) refuse('该档位已达到限充次数')
  if (state.coins.some(({ partner_trade_no }) => partner_trade_no === payNo)) refuse('该充值已完成')
  const entry = {
    userId: receiver,
    type: LedgerType.recharged,
    money: plan.freely ? payAmount : plan.num,
    bmoney: payAmount,
    buserId: userId,
  }
  const pay_type = payTag === PayTag.purse ? PaidBy.purse : providerOf(payTag)
  const grant = () => {
    book('coins', { ...entry, pay_type, remark: plan.name, partner_trade_no: payNo }, state)
    if (plan.num >= 200) state.coupons.push(rechargeCoupon(userId, payNo, longId(8001 + state.coupons.length)))
  }
  return { number: payNo, name: plan.name, companyId: plan.companyId, grant }
}

// ---- What has moved ----

const { ownRecharge, rechargeGiven, rechargeGot } = BillType
const typeNames: Record<number, string> = {
  [LedgerType.exchanged]: '购物额度兑换',
  [LedgerType.recharged]: '充值购物币',
  [LedgerType.paidWithCoins]: '购物币支付',
  [LedgerType.coinsPaidBack]: '购物币退款',
  52: '抽奖获得的购物币',
  [ownRecharge]: '自己充值购物币',
  [rechargeGiven]: '帮他人充值购物币',
  [rechargeGot]: '他人给我充值购物币',
}
/** Coins that were won have a number of their own here. A recharge has one for each of its sides, too. */
const coinType = ({ type }: LedgerEntry) => (type === LedgerType.won ? 52 : type)
const sidesOf = ({ userId, buserId }: LedgerEntry): number[] =>
  !buserId || buserId === userId ? [ownRecharge] : [rechargeGiven, rechargeGot]
/** The side that was asked for, or that of who asks. */
function sideType(entry: LedgerEntry, asker: number, wanted = 0): number {
  const [paid, got = paid] = sidesOf(entry)
  return sidesOf(entry).includes(wanted) ? wanted : entry.buserId === asker ? paid : got
}
/** With those who have paid and who have got it. What coins have cost that a shop has sold is known by their order. */
function coinEntry(entry: LedgerEntry, asked: Asked, { users, orders }: State) {
  const { id, type, money, remark, partner_trade_no, pay_type, createDate, userId, buserId = 0 } = entry
  const order = type === LedgerType.recharged && money > 0 ? orders.find(({ orderId }) => orderId === entry.orderId) : undefined
  const bmoney = order ? paidFor(order) : entry.bmoney
  const [owner, payer] = [userId, buserId].map(wanted => users.find(({ id }) => id === wanted))
  return {
    ...{ id, type, money, bmoney, remark, partner_trade_no, pay_type, createDate },
    typeValue: typeNames[type] ?? '',
    userId,
    contact: owner?.contact,
    headerImg: owner?.headerImg,
    mobile: userId === asked.userId ? owner?.mobile : maskedMobile(owner?.mobile),
    buserId,
    bcontact: payer?.contact,
    bheaderImg: payer?.headerImg,
  }
}

export const coinOperations: Operations = {
  'GET moneyChangeRecord/check': {
    owner: 'userId',
    answer: ({ params, userId }, state) =>
      Number(isUsedUp(coinPlans.find(({ id }) => String(id) === params.productId) ?? refuse('充值档位不存在'), userId, state)),
  },
  'main_member/memberList': {
    answer: asked => ({ payRankList: matching(coinPlans, asked, { companyId: 'companyId' }) }),
  },
  'redEnvelope_surplusMoney/saveIsRead': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer({ params, userId }, { coins }) {
      const ids = (params.ids ?? '').split(',')
      for (const entry of coins) if (entry.userId === userId && ids.includes(entry.id)) entry.isRead = 1
    },
  },
  'redEnvelope_changePurse/getChongZhiList': {
    role: 'personal',
    forGuests: true,
    answer(asked, state) {
      const { type = '', gtype, isRead } = asked.params
      const number = asked.params.partner_trade_no?.trim()
      if (!number && asked.isGuest) refuse('登录已过期', 401)
      // Whoever knows the number of a recharge was sent its receipt, and may see it. Of any other movement of coins he learns nothing.
      const own = state.coins.filter(
        ({ userId, buserId, type }) =>
          [userId, buserId].includes(asked.userId) || (number && type === LedgerType.recharged && buserId !== undefined),
      )
      const rows = own.filter(
        entry =>
          (gtype !== '2' || sideType(entry, asked.userId) === rechargeGot) &&
          (isRead === undefined || Number(isRead) === (entry.isRead ?? 0)),
      )
      const bySide = [ownRecharge, rechargeGiven, rechargeGot].some(side => String(side) === type) || (number && !type)
      const typed = rows.map(entry => ({
        ...entry,
        type: bySide && entry.type === LedgerType.recharged ? sideType(entry, asked.userId, Number(type)) : coinType(entry),
      }))
      const fitting = matching(typed, asked, { type: 'type', status: 'status', partner_trade_no: 'partner_trade_no' })
      const newest = sorted(fitting, { ...asked, params: { orderby: 'createDate desc' } }, 'createDate')
      return new Whole({ data: pagedShort(newest, asked).map(entry => coinEntry(entry, asked, state)) })
    },
  },
}
