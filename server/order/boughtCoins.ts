import { sumOf } from '@/core/money'
import { LedgerType, OrderStatus, PaidBy, PayMeans } from '@/services/terms'
import { isGoods } from '../groupbuy/draws'
import { coinsIn } from '../groupbuy/offers'
import { refuse } from '../operation'
import { isGivenBack, isPaid, type OrderRow } from '../rows/orders'
import type { State } from '../state'
import { balanceOf, book, cents, centsIn } from '../wallet/ledger'
import { bookCoins } from '../wallet/shopLedger'
import { piecesBought, placesIn } from './pieces'

// Shops sell shopping coins like other goods. Customers pay with them everywhere: so the shop pays for what it sells, and what is paid back comes back.

const productOf = ({ product_id }: OrderRow['lines'][number], { products }: State) => products.find(({ id }) => String(id) === product_id)

/** An order of coins alone: there is nothing to send, or to hand over. */
export const isOfCoins = ({ lines }: OrderRow, state: State) =>
  lines.length > 0 &&
  lines.every(line => {
    const product = productOf(line, state)
    return product && coinsIn(product) > 0
  })

/** Whether an order counts as bought: for a ranking, a level or an inviter. Coins count when they are spent. */
export const isPurchase = (order: OrderRow, state: State) => isPaid(order) && !isGivenBack(order) && !isOfCoins(order, state)

/** The buyer has them at once, and never more than he has paid for, whatever the shop has changed since he ordered. */
export function handCoins(order: OrderRow, state: State, now = new Date()) {
  const { userId, payNo: partner_trade_no, orderId, pay } = order
  for (const line of order.lines) {
    const product = productOf(line, state)
    const amount = product ? cents(Math.min(coinsIn(product), line.price)) * line.number : 0
    if (!amount) continue
    const bought = { type: LedgerType.recharged, money: amount / 100, pay_type: pay === PayMeans.purse ? PaidBy.purse : Number(pay) }
    book('coins', { userId, remark: line.productName, partner_trade_no, orderId, ...bought }, state, now)
    bookCoins(order, amount, state, now)
  }
  // Goods that were won with coins are still to be fetched.
  if (isOfCoins(order, state) && !placesIn(order, state).some(({ prizes }) => prizes.some(isGoods))) order.ostatus = OrderStatus.done
}

/** What is left in cents of those that came with an order. */
const boughtWith = ({ orderId }: OrderRow, { coins }: State) =>
  centsIn(coins.filter(entry => entry.type === LedgerType.recharged && entry.orderId === orderId))

/** So many pieces of an order are about to be paid back. */
interface Returned {
  order: OrderRow
  num: number
}
const coinsFor = ({ order, num }: Returned, state: State) =>
  Math.round((boughtWith(order, state) * num) / (piecesBought(order) - order.refundNum))

/** Refuses a refund where the buyer has spent the coins already. */
export function checkCoinsLeft(returned: Returned[], state: State) {
  for (const userId of new Set(returned.map(({ order }) => order.userId))) {
    const own = returned.filter(({ order }) => order.userId === userId)
    const wanted = sumOf(own, back => coinsFor(back, state))
    if (wanted > 0 && wanted > balanceOf('coins', { userId }, state)) refuse('购买的购物币已被使用，不能退款')
  }
}
export function takeCoinsBack(returned: Returned, state: State, now: Date) {
  const { order } = returned
  const amount = coinsFor(returned, state)
  if (!amount) return
  const { userId, payNo: partner_trade_no, orderId } = order
  const remark = order.lines[0].productName
  book('coins', { userId, type: LedgerType.recharged, money: -amount / 100, remark, partner_trade_no, orderId }, state, now)
  bookCoins(order, -amount, state, now)
}
