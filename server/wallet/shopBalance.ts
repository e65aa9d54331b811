import { sumOf } from '@/core/money'
import { OrderStatus, ShopAccount } from '@/services/terms'
import { lastDayOf } from '../order/pieces'
import type { OrderRow } from '../rows/orders'
import type { ShopEntry } from '../rows/shopLedger'
import type { State } from '../state'
import { entriesAt, totalOf } from './shopLedger'

/** Payments whose goods the customer has not got yet: until then he can have his money back. */
export function frozenNumbers(companyId: number, state: State, now = new Date()) {
  const open: number[] = [OrderStatus.paid, OrderStatus.underWay, OrderStatus.shipped]
  const isWaiting = (order: OrderRow) => open.includes(order.ostatus) && (lastDayOf(order, state) ?? now) >= now
  const waiting = state.orders.filter(order => order.companyId === companyId && isWaiting(order))
  return new Set(waiting.map(({ payNo }) => payNo))
}
/**
 * What a shop has got by the payments of these numbers, in cents. Where it has already given more to a winner than it got, nothing is left to
 * be frozen.
 */
export function frozenIn(entries: ShopEntry[], numbers: ReadonlySet<string>): Map<string, number> {
  const sums = new Map<string, number>()
  for (const entry of entries)
    if (numbers.has(entry.transactionNo)) sums.set(entry.transactionNo, (sums.get(entry.transactionNo) ?? 0) + totalOf([entry]))
  return new Map([...sums].filter(([, sum]) => sum > 0))
}
/**
 * In cents: all that lies in an account, what of it is frozen, and what can be taken out. A shop that pays back what it has taken out already
 * owes it: then there is less than nothing, and its other account has to make up for it first.
 */
export function balanceAt(companyId: number, state: State, accountType: ShopAccount, now = new Date()) {
  const numbers = frozenNumbers(companyId, state, now)
  const [own, other] = [accountType, accountType === ShopAccount.yinsheng ? ShopAccount.platform : ShopAccount.yinsheng].map(type => {
    const entries = entriesAt(companyId, state, type)
    const total = totalOf(entries)
    const frozen = sumOf([...frozenIn(entries, numbers).values()])
    return { total, frozen, rest: total - frozen }
  })
  const madeUp = (owing: number, having: number) => Math.min(Math.max(0, -owing), Math.max(0, having))
  return { total: own.total, frozen: own.frozen, available: own.rest + madeUp(own.rest, other.rest) - madeUp(other.rest, own.rest) }
}
