import { getStrlengthB } from './text'
import { toast } from './toast'

const forbidden = /[`~!@#$%^&<>?:"{},/;'[\]]/

/** Full-width signs are fine; the merchant's printers and price lists stumble over these. */
export const checkPMStrNoPunc = (text: string) => forbidden.test(text)

/** Whether a name may be saved. It says what is wrong. `maxLen` counts a Chinese character as two; 0 sets no limit. */
export function checkCommonInputStr(label: string, text: string, maxLen: number): boolean {
  const isTooLong = maxLen > 0 && getStrlengthB(text) > maxLen
  if (checkPMStrNoPunc(text)) toast(`“${label}”包含非法字符！`)
  else if (isTooLong) toast(`“${label}”长度超过限制(${maxLen}个半角字符)！`)
  else return true
  return false
}
