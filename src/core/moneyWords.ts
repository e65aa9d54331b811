import { myTrim } from './values'

// Figures and sums in words.

type Amount = number | string | null | undefined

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

interface Numerals {
  digits: string
  places: string[]
  groups: string[]
  emptyGroup: string
}
const plain: Numerals = { digits: '零一二三四五六七八九', places: ['', '十', '百', '千'], groups: ['', '万', '亿', '兆'], emptyGroup: '零' }
const capital: Numerals = {
  digits: '零壹贰叁肆伍陆柒捌玖',
  places: ['', '拾', '佰', '仟'],
  groups: ['', '万', '亿', '万亿'],
  emptyGroup: '',
}

/** Reads groups of four digits; a run of zeros before another digit is one 零, zeros at the end are silent. */
function spell(whole: string, { digits, places, groups, emptyGroup }: Numerals): string {
  const fours = whole.match(/\d{1,4}(?=(?:\d{4})*$)/g) ?? []
  const spellFour = (four: string) =>
    [...four]
      .map((digit, i) => (digit === '0' ? '零' : digits[Number(digit)] + places[four.length - 1 - i]))
      .join('')
      .replace(/零+$/, '')
  return fours
    .map(spellFour)
    .map((text, i) => (text ? text + groups[fours.length - 1 - i] : emptyGroup))
    .join('')
    .replace(/零+/g, '零')
    .replace(/^零|零$/g, '')
}

/** 10 gives 一十, 3.14 gives 三点一四. Whole parts have up to 16 digits. */
export function numToChinese(value: Amount): string {
  const text = myTrim(value)
  if (!text) return '零'
  const [, minus, whole, part] = /^(-?)0*(\d{0,16})(?:\.(\d*))?$/.exec(text) ?? []
  if (whole === undefined || !/\d/.test(text)) return 'NaN'
  const decimals = part && `点${[...part].map(digit => plain.digits[Number(digit)]).join('')}`
  return (minus && '负') + (spell(whole, plain) || '零') + (decimals ?? '')
}

/** The amount as it is written on receipts, rounded to 分. Whole parts have up to 16 digits. */
export function numToMoneyChinese(amount: Amount): string {
  const text = myTrim(amount)
  if (!text) return '零元整'
  const [, minus, whole, part = ''] = /^(-?)0*(\d{1,16})(?:\.(\d+))?$/.exec(text) ?? []
  if (whole === undefined) return '无效金额'
  const cents = BigInt(whole + part.slice(0, 2).padEnd(2, '0')) + (Number(part[2] ?? 0) >= 5 ? 1n : 0n)
  const [jiao, fen] = [Number((cents / 10n) % 10n), Number(cents % 10n)]
  const decimals = [jiao && `${capital.digits[jiao]}角`, !jiao && fen && '零', fen && `${capital.digits[fen]}分`].filter(Boolean).join('')
  return (minus && '负') + (spell(String(cents / 100n), capital) || '零') + '元' + (decimals || '整')
}
