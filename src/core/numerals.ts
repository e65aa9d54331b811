import { myTrim } from './values'

export interface Numerals {
  digits: string
  places: string[]
  groups: string[]
  emptyGroup: string
}
const plain: Numerals = { digits: '零一二三四五六七八九', places: ['', '十', '百', '千'], groups: ['', '万', '亿', '兆'], emptyGroup: '零' }

/** Reads groups of four digits; a run of zeros before another digit is one 零, zeros at the end are silent. */
export function spell(whole: string, { digits, places, groups, emptyGroup }: Numerals): string {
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
export function numToChinese(value: number | string | null | undefined): string {
  const text = myTrim(value)
  if (!text) return '零'
  const [, minus, whole, part] = /^(-?)0*(\d{0,16})(?:\.(\d*))?$/.exec(text) ?? []
  if (whole === undefined || !/\d/.test(text)) return 'NaN'
  const decimals = part && `点${[...part].map(digit => plain.digits[Number(digit)]).join('')}`
  return (minus && '负') + (spell(whole, plain) || '零') + (decimals ?? '')
}

/** For counts before a measure word: 2 gives 两, 12 gives 一十二. */
export const numToChinese2 = (number: number) => numToChinese(number).replace(/^二/, '两')
