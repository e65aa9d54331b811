import { checkCommandInjection, checkSQLInjection, checkXSS } from '@/core/checks'
import { getStrlengthB } from '@/core/text'

/** What is wrong with a free text. A character beyond Latin counts as two; a `maxLength` of 0 sets no limit. */
export function checkCommonStr(text: string, maxLength: number): { isCheck: boolean; msg: string } {
  if (maxLength > 0 && getStrlengthB(text) > maxLength) return { isCheck: false, msg: '内容超长！' }
  const isHarmless = !text || [checkXSS, checkSQLInjection, checkCommandInjection].every(passes => passes(text))
  return { isCheck: isHarmless, msg: isHarmless ? '' : '不能输入非法字符！' }
}
