import { OrderStatus } from '@/services/terms'
import { lastDayOf } from '../order/pieces'
import type { OrderRow } from '../rows/orders'
import type { AccountType } from '../rows/shopLedger'
import type { State } from '../state'
import { entriesAt, sumOf } from './shopLedger'

/** Payments whose goods the customer has not got yet: until then he can have his money back. */
export function frozenNumbers(companyId: number, state: State, now = new Date()) {
  const open: number[] = [OrderStatus.paid, OrderStatus.underWay, OrderStatus.shipped]
  const isWaiting = (order: OrderRow) => open.includes(order.ostatus) && (lastDayOf(order, state) ?? now) >= now
  const waiting = state.orders.filter(order => order.companyId === companyId && isWaiting(order))
  return new Set(waiting.map(({ payNo }) => payNo))
}
/** In cents: all that lies there, and what of it is frozen. */
export function balanceAt(companyId: number, state: State, accountType?: AccountType, now = new Date()) {
  const [entries, numbers] = [entriesAt(companyId, state, accountType), frozenNumbers(companyId, state, now)]
  const total = sumOf(entries)
  const frozen = Math.max(0, sumOf(entries.filter(({ transactionNo }) => numbers.has(transactionNo))))
  return { total, frozen, available: Math.max(0, total - frozen) }
}
