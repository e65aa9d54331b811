import { isInnerSys } from '@/core/store'

/** The number of a payment, which a customer's order carries; or that of a gift or of a part of a group buy: an order and a number. */
export type WriteOffCode = { payNo: string } | { orderCode: string }

/**
 * What a code means that was scanned, typed or came with a link. Of a pay number only the digits count: its letter says from which deployment
 * it is, and that is the one that is asked. Short numbers have a B before it.
 */
export function writeOffCodeOf(text: string): WriteOffCode | undefined {
  const [first, ...others] = text.split('-')
  const digits = [first, ...others].map(piece => piece.replace(/\D/g, '')).join('-')
  if (!/\d/.test(digits)) return undefined
  if (others.length) return { orderCode: digits }
  const isShort = digits.length <= 12 || /B[TU]/i.test(first)
  return { payNo: (isShort ? 'B' : '') + (isInnerSys() ? 'T' : 'U') + digits }
}
