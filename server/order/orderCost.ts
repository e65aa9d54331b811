import { createHash } from 'node:crypto'
import { sumOf } from '@/core/money'
import { getSourceType, type Id } from '@/core/values'
import { Way } from '@/services/terms'
import { platformId } from '../data/shops'
import { balanceOf, cents } from '../wallet/ledger'
import { cardAt, freeOrdersOf, levelOf } from '../member/members'
import { type Asked, refuse } from '../operation'
import type { State } from '../state'
import type { OrderRow } from '../rows/orders'
import { isOfCoins } from './boughtCoins'

// What a payment costs, worked out from the orders, the shop, the coupons and the member's card alone. All amounts are in cents.

/** Rounded once. */
const timesThousandths = (amount: number, thousandths: number) => Math.round((amount * thousandths) / 1000)

/** What its shop takes for the packing and the way of an order that is brought. `fgfee` 1: it pays the way itself. */
export function chargesOf({ way, companyId }: Pick<OrderRow, 'way' | 'companyId'>, { shops }: State) {
  const { packingCharges: bgfee, shippingFree: exfee, coverCostUse: fgfee } = shops.find(({ id }) => id === companyId)!
  return way === Way.brought ? { bgfee, exfee, fgfee } : { bgfee: 0, exfee: 0, fgfee: 0 }
}
/** What of that its buyer pays. */
export function feesOf(order: Pick<OrderRow, 'way' | 'companyId'>, state: State): number {
  const { bgfee, exfee, fgfee } = chargesOf(order, state)
  return cents(bgfee) + (fgfee ? 0 : cents(exfee))
}

/** The coupons that were chosen for a payment, if they are the buyer's own, not used, not over, and good for what he buys. */
function couponsOf(orders: OrderRow[], goods: number, { userId }: Asked, { coupons }: State) {
  const [{ couponids, companyId }] = orders
  const ids = couponids.split(',').filter(Boolean)
  const types = orders.map(({ spellType }) => getSourceType(spellType))
  const usable = coupons.filter(
    coupon =>
      ids.includes(String(coupon.id)) &&
      coupon.userId === userId &&
      !coupon.isUsed &&
      new Date(coupon.over_date) > new Date() &&
      [platformId, companyId].includes(coupon.companyId) &&
      coupon.useType.split(',').some(type => types.includes(Number(type))) &&
      cents(coupon.fullMoney) <= goods,
  )
  return usable.length === ids.length ? usable : refuse('优惠券已失效，请重新选择')
}

interface Cost {
  goods: number
  /** What everybody pays, and what a member pays with his stored value. */
  due: number
  asMember: number
  /** What coupons and a free order have taken off, and what share is left to a member, in thousandths. */
  byCoupons: number
  byFreeOrder: number
  share: number
  levelName: string
  /** Why the orders leave their draws, see `isflag`. */
  leavesDraw: number
}

export function costOf(orders: OrderRow[], freeOrderId: Id, asked: Asked, state: State): Cost {
  const [first] = orders
  const lines = orders.flatMap(order => order.lines)
  const goods = sumOf(lines.map(({ amount }) => cents(amount)))
  const fees = feesOf(first, state)

  const coupons = couponsOf(orders, goods, asked, state)
  const money = (mold: number) => sumOf(coupons.filter(coupon => coupon.mold === mold).map(({ couponMoney }) => cents(couponMoney)))
  const rest = Math.max(0, goods - money(1) - money(0))
  const discount = Math.max(0, ...coupons.filter(({ mold }) => mold === 2).map(coupon => coupon.discount))
  const payable = (discount > 0 ? timesThousandths(rest, Math.round(discount * 100)) : rest) + fees

  const card = cardAt(first.companyId, asked, state)
  const free = freeOrdersOf(first.companyId, asked, state).find(({ id }) => id === freeOrderId)
  if (freeOrderId && (!free || coupons.length)) refuse('免单额度已失效，请重新选择')
  if ((free || coupons.length) && orders.some(order => isOfCoins(order, state))) refuse('购买购物币不能使用优惠')
  const due = Math.max(0, payable - (free?.freeOrderAmount ?? 0))

  const level = card && levelOf(card, state)
  const share = level?.preMode === 1 ? Math.round(level.discount * 10) : 1000
  const excluded = level?.dishesList.find(({ dishType }) => dishType === Number(first.way === Way.brought))?.dishIds ?? []
  const priceOf = ({ product_id, amount }: (typeof lines)[number]) => cents(amount) * (excluded.includes(product_id) ? 1000 : share)
  const asMember = payable === goods + fees && !free ? Math.round(sumOf(lines.map(priceOf)) / 1000) + fees : timesThousandths(due, share)
  const leavesDraw = free ? 2 : coupons.some(({ lottery }) => lottery === 0) ? 3 : 0
  return {
    goods,
    due,
    asMember,
    byCoupons: goods + fees - payable,
    byFreeOrder: payable - due,
    share,
    levelName: level?.levelName ?? '',
    leavesDraw,
  }
}

// ---- The check before a payment ----

/** Reckoned from yuan by the same rule as the client does. */
const checkNumber = (key: string, ...amounts: number[]) =>
  Number.parseInt(
    createHash('md5')
      .update([...amounts, key].join())
      .digest('hex')
      .slice(0, 8),
    16,
  )

/** What the client is going to have paid. `m1` and `m2` stand for the amounts, which don't travel themselves. */
interface AmountCheck {
  m1?: number
  m2?: number
  isflag?: number
}

/** Agrees to a payment in full, as a member or not, and to one whose rest is left after the user's cash or his coins. */
export function checkAmounts({ m1, m2, isflag }: AmountCheck, orders: OrderRow[], asked: Asked, state: State) {
  const frees = isflag === 2 ? freeOrdersOf(orders[0].companyId, asked, state).map(({ id }) => id) : [0]
  const { userId } = asked
  const [cash, coins] = [balanceOf('purse', { userId }, state), balanceOf('coins', { userId }, state)]
  const isRight = frees.some(freeOrderId => {
    const { goods, due, asMember } = costOf(orders, freeOrderId, asked, state)
    const ways = [
      [due, 0, 0],
      [asMember, 0, 0],
      [due - cash, cash, 0],
      [due - coins, 0, coins],
    ]
    const is = (number: number | undefined, ...amounts: number[]) => number === checkNumber(state.amountKey, ...amounts)
    return ways.some(([rest, ofCash, ofCoins]) => is(m1, goods, rest) && is(m2, ofCash, ofCoins, goods))
  })
  if (!isRight) refuse('订单金额已变动，请刷新后重新支付')
}
