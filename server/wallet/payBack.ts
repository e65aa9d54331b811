import { type Part, shareOf, sharesOf, sumOf } from '@/core/money'
import { LedgerType, OrderStatus, PayMeans } from '@/services/terms'
import { takeRebateBack } from '../commander/earnings'
import { takeRewardBack } from '../commander/promoters'
import { takePointsBack } from '../merchant/memberProgramme'
import { takeCoinsBack } from '../order/boughtCoins'
import { payForGifts } from '../order/giftSubsidy'
import { piecesBought } from '../order/pieces'
import { moveStock } from '../order/stock'
import { isServed, type OrderRow, payerOf } from '../rows/orders'
import type { Ledger, Purse } from '../rows/ledger'
import type { State } from '../state'
import { timeText } from '../time'
import { takeExchangeBack } from './coinExchange'
import { book, cents } from './ledger'
import { bookRefund } from './shopLedger'

/** By the main means of a payment. All others are WeChat and Alipay. */
const purses: Record<string, Purse> = { [PayMeans.purse]: 'purse', [PayMeans.coins]: 'coins', [PayMeans.stored]: 'stored' }

/** Gives whoever has paid for an order what he has paid for a part of it, the way he has paid it, and says how much that was. */
export function returnMoney(order: OrderRow, part: Part, outside: 'outside' | 'purse', state: State, now: Date): number {
  const { companyId, payNo, orderId, pay, payamount, coinsAmount, otamount, lines } = order
  const remark = lines[0].productName
  const given: [Ledger, number][] = [
    [purses[pay] ?? outside, payamount],
    ['coins', coinsAmount],
    ['purse', otamount],
  ]
  const means = given.map(([, yuan]) => cents(yuan))
  const [from, until, all] = part
  // The sum falls to the part, and then to the means: rounded each for itself, they could miss it by a cent.
  const [before, after] = [from, until].map(count => sharesOf(shareOf(sumOf(means), [0, count, all]), means))
  const parts = given.map(([purse], at) => ({ purse, money: (after[at] - before[at]) / 100 })).filter(({ money }) => money > 0)
  for (const { purse, money } of parts) {
    const kind =
      purse === 'coins'
        ? { type: LedgerType.coinsPaidBack }
        : { type: LedgerType.paidBack, ...(purse === 'stored' && { companyId, orderId }) }
    book(purse, { userId: payerOf(order), remark, partner_trade_no: payNo, ...kind, money }, state, now)
  }
  return sumOf(parts, ({ money }) => money)
}

/**
 * How many portions go back into stock with so many more pieces: those that still lie in the shop. What was handed over can have been bad, and
 * is paid back as well, but it has left the stock for good, as has what was eaten at a table or is on its way.
 */
function portionsBack(order: OrderRow, num: number): number {
  const { ostatus, hxcnt, refundNum, synid } = order
  const inShop = ostatus === OrderStatus.paid && !isServed(order) ? piecesBought(order) - hxcnt : 0
  const until = (pieces: number) => Math.floor(Math.min(pieces, inShop) / Math.max(1, Number(synid) || 1))
  return until(refundNum + num) - until(refundNum)
}

/**
 * Takes so many pieces of an order back and pays for each what was paid for it: for the shop, and for a draw that has given them to others. All
 * else that hangs on the purchase follows. What came from WeChat or Alipay goes back there, or into the payer's purse.
 */
export function giveBack(order: OrderRow, num: number, state: State, now: Date, outside: 'outside' | 'purse' = 'outside'): number {
  takeCoinsBack({ order, num }, state, now)
  const { payNo, orderId, refundNum, hxcnt } = order
  const pieces = piecesBought(order)
  const amount = returnMoney(order, [refundNum, refundNum + num, pieces], outside, state, now)
  bookRefund(order, order.lines[0].productName, cents(amount), state, now)
  state.refunds.unshift({ payNo, orderId, num, amount, createDate: timeText(now) })
  const number = portionsBack(order, num)
  moveStock({ lines: order.lines.map(line => ({ ...line, number })) }, 1, state)
  Object.assign(order, { refundNum: refundNum + num, refundAmount: sumOf([order.refundAmount, amount]) })
  if (order.refundNum >= pieces) order.ostatus = OrderStatus.refunded
  else if (order.refundNum + hxcnt >= pieces) Object.assign(order, { status: 2, ostatus: OrderStatus.done })
  order.update_date = timeText(now)
  payForGifts(order, state, now)
  takeRewardBack(payNo, state, now)
  takeRebateBack(payNo, cents(amount), state, now)
  takePointsBack(order, cents(amount), state)
  takeExchangeBack(payerOf(order), payNo, state, now)
  return amount
}
