import { getStrlengthB } from './text'
import { toast } from './toast'

const forbidden = /[`~!@#$%^&<>?:"{},/;'[\]]/

/** Full-width signs are fine; the merchant's printers and price lists stumble over these. */
export const checkPMStrNoPunc = (text: string) => forbidden.test(text)

/** What is wrong with a name, or nothing. `maxLen` counts a Chinese character as two; 0 sets no limit. */
export function nameFault(label: string, text: string, maxLen: number): string | undefined {
  if (checkPMStrNoPunc(text)) return `“${label}”包含非法字符！`
  if (maxLen > 0 && getStrlengthB(text) > maxLen) return `“${label}”长度超过限制(${maxLen}个半角字符)！`
}

/** Whether a name can be saved. The user is told why not. */
export function checkCommonInputStr(label: string, text: string, maxLen: number): boolean {
  const fault = nameFault(label, text, maxLen)
  if (fault) toast(fault)
  return !fault
}
