import { kept } from '@/core/storage'

const limit = 10

/** The keywords with another one at their end. Each stands there once, and the oldest go. */
export const withKeyword = (keywords: readonly string[], keyword: string): string[] =>
  [...keywords.filter(known => known !== keyword), keyword].slice(-limit)

/** Notes what shops were searched by. Who types on has meant one word, not each of its beginnings. */
export function noteSearch(keyword: string, begun = '') {
  const known = (kept.searchHistory.read() ?? []).filter(word => word !== begun || !keyword.startsWith(begun))
  if (keyword) kept.searchHistory.write(withKeyword(known, keyword))
}
