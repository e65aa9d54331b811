import { textOf } from './values'

type Text = string | null | undefined

/** Half-width units: a character outside Latin-1 takes two. */
export const getStrlengthB = (text: Text) => textOf(text).replace(/[^\0-\xff]/g, '**').length

/** Never longer than `n` half-width units, and never ends in half an emoji. */
export function strLeft(text: Text, n: number): string {
  let [end, room] = [0, n]
  for (const char of textOf(text)) {
    room -= getStrlengthB(char)
    if (room < 0) break
    end += char.length
  }
  return textOf(text).slice(0, end)
}

function shortened(text: Text, n: number, dots: number): string {
  const left = strLeft(text, n)
  return left.trim() === textOf(text).trim() ? left : `${strLeft(text, n - dots)}...`
}
export const getStrLen = (text: Text, n: number) => shortened(text, n, 2)
export const getStrLen2 = (text: Text, n: number) => shortened(text, n, 4)

/** Masks what stands between the two ends; a text too short for that stays as it is. */
export function replaceStrMiddleChar(text: Text, keepStart: number, keepEnd: number, maskChar: string): string {
  const chars = [...textOf(text)]
  const end = Math.max(keepStart, chars.length - keepEnd)
  return chars.map((char, i) => (i < keepStart || i >= end ? char : maskChar)).join('')
}

export const getNoGroupNum = (text: Text) => textOf(text).replace(/\D/g, '')
export const getGroupNum = (text: Text) => getNoGroupNum(text).replace(/\d{4}(?=\d)/g, '$& ')

export const stripscript = (text: Text) => textOf(text).replace(/[!#$%&'()*+,\-./:;<=>?@[\]^{}~`|—‘“”…、。【】！（），：；？￥]/g, '')
/** Takes out the first such character only. */
export const replaceStr = (text: Text) => textOf(text).replace(/[~!@#$^&*()={}':;,[\]<>《》/?`|！￥…（）—【】‘；：”“。，、？]/, '')

/** Pictures, and the invisible signs that join or colour them. Digits and the signs of trade marks only look like emoji to the pattern. */
const emoji = /[\u{1F000}-\u{1FAFF}\u{E0020}-\u{E007F}]|\u200D|\uFE0F|\u20E3|(?![\d#*©®™])\p{Emoji}/gu
export const filterEmoj = (text: Text) => textOf(text).replace(emoji, '')
export const filterContent = filterEmoj
export const filterTitle = (text: Text) => textOf(text).replace(/[\r\n&]/g, '')

/** A text that is looked for as it stands. */
export const regScapeStr = (text: Text) => textOf(text).replace(/[-/\\^$*+?.()|[\]{}]/g, '\\$&')

/** For plain text out of rich text. It does not make HTML safe to show. */
export const filterHtmlContent = (text: Text) => textOf(text).replace(/<[^>]*>/g, '')

/** Full-width forms become the characters of a keyboard. */
export const toCDB = (text: Text) =>
  textOf(text)
    .replace(/\u3000/g, ' ')
    .replace(/[\uff01-\uff5e]/g, char => String.fromCharCode(char.charCodeAt(0) - 65248))

const drawn = (chars: string, n: number) =>
  Array.from(crypto.getRandomValues(new Uint32Array(n)), number => chars[number % chars.length]).join('')
export const getRandom = (n: number) => drawn('0123456789', n)
export const generateRandomString = (n: number) => drawn('ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789', n)
