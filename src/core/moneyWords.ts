import { type Numerals, spell } from './numerals'
import { myTrim } from './values'

// Figures that fit, and sums as receipts have them.

const scales: [unit: string, scale: number][] = [
  ['', 0],
  ['千', 1e3],
  ['万', 1e4],
  ['亿', 1e8],
  ['兆', 1e12],
  ['京', 1e16],
]

/** Fits a figure into a small tile, where a unit makes it shorter: 12345678.9 gives 1234.57万. */
export function formatNumberWithLengthLimit(number: number, maxLen: number): string {
  let best = String(number)
  if (best.length <= maxLen) return best
  // Only units that the number reaches: 123456 would be shortest as 0.00亿.
  for (const [unit, scale] of scales.filter(([, scale]) => Math.abs(number) >= scale)) {
    const text = (number / (scale || 1)).toFixed(2) + unit
    if (text.length < best.length) best = text
    if (best.length <= maxLen / 2) break
  }
  return best
}

const capital: Numerals = {
  digits: '零壹贰叁肆伍陆柒捌玖',
  places: ['', '拾', '佰', '仟'],
  groups: ['', '万', '亿', '万亿'],
  emptyGroup: '',
}

/** The amount as it is written on receipts, rounded to 分. Whole parts have up to 16 digits. */
export function numToMoneyChinese(amount: number | string | null | undefined): string {
  const text = myTrim(amount)
  if (!text) return '零元整'
  const [, minus, whole, part = ''] = /^(-?)0*(\d{1,16})(?:\.(\d+))?$/.exec(text) ?? []
  if (whole === undefined) return '无效金额'
  const cents = BigInt(whole + part.slice(0, 2).padEnd(2, '0')) + (Number(part[2] ?? 0) >= 5 ? 1n : 0n)
  const [jiao, fen] = [Number((cents / 10n) % 10n), Number(cents % 10n)]
  const decimals = [jiao && `${capital.digits[jiao]}角`, !jiao && fen && '零', fen && `${capital.digits[fen]}分`].filter(Boolean).join('')
  return (minus && '负') + (spell(String(cents / 100n), capital) || '零') + '元' + (decimals || '整')
}
