/** Turns typed text into an amount: digits, a point, two decimals, and no leading zeros. */
export function amountText(typed: string): string {
  const [whole, ...rest] = typed.replace(/[^\d.]/g, '').split('.')
  const digits = whole.slice(0, 9).replace(/^0+(?=\d)/, '')
  return rest.length ? `${digits || '0'}.${rest.join('').slice(0, 2)}` : digits
}
