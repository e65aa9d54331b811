import { isInnerSys } from '@/core/store'

/** The number of a payment, which a customer's order carries; or, with a number behind it, that of the order whose gift is meant. */
type WriteOffCode = { payNo: string } | { orderId: string }

/**
 * What a code means that was scanned, typed or came with a link. Of a pay number only the digits count: its letter says from which deployment
 * it is, and that is the one that is asked. Short numbers have a B before it.
 */
export function writeOffCodeOf(text: string): WriteOffCode | undefined {
  const [first, ...others] = text.split('-')
  const digits = first.replace(/\D/g, '')
  if (!digits) return undefined
  if (others.length) return { orderId: digits }
  const isShort = digits.length <= 12 || /B[TU]/i.test(first)
  return { payNo: (isShort ? 'B' : '') + (isInnerSys() ? 'T' : 'U') + digits }
}
