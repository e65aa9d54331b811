import { sumOf } from '@/core/money'
import { LedgerType, PayMeans } from '@/services/terms'
import { type OrderRow, payerOf } from '../rows/orders'
import type { Ledger, Purse } from '../rows/ledger'
import type { State } from '../state'
import { book, cents, type Part, shareOf } from './ledger'
import { bookRefund } from './shopLedger'

/** By the main means of a payment. All others are WeChat and Alipay. */
const purses: Record<string, Purse> = { [PayMeans.purse]: 'purse', [PayMeans.coins]: 'coins', [PayMeans.stored]: 'stored' }

/**
 * Gives whoever has paid for an order what he has paid for a part of it, the way he has paid it, and says how much that was. What came from
 * WeChat or Alipay goes back there, or into his purse.
 */
export function payBack(order: OrderRow, part: Part, outside: 'outside' | 'purse', state: State, now: Date): number {
  const { companyId, payNo, pay, payamount, coinsAmount, otamount, lines } = order
  const remark = lines[0].productName
  const given: [Ledger, number][] = [
    [purses[pay] ?? outside, payamount],
    ['coins', coinsAmount],
    ['purse', otamount],
  ]
  const parts = given.map(([purse, yuan]) => ({ purse, money: shareOf(cents(yuan), part) / 100 })).filter(({ money }) => money > 0)
  for (const { purse, money } of parts) {
    const kind =
      purse === 'coins' ? { type: LedgerType.coinsPaidBack } : { type: LedgerType.paidBack, ...(purse === 'stored' && { companyId }) }
    book(purse, { userId: payerOf(order), remark, partner_trade_no: payNo, ...kind, money }, state, now)
  }
  const amount = sumOf(parts, ({ money }) => money)
  bookRefund(order, remark, cents(amount), state, now)
  return amount
}
