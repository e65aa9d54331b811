import { kept } from '@/core/storage'

const limit = 10

/** Adds a keyword at the end. Each keyword is kept once, and the oldest ones go. */
export const withKeyword = (keywords: readonly string[], keyword: string): string[] =>
  [...keywords.filter(known => known !== keyword), keyword].slice(-limit)

/**
 * Notes a keyword that shops were searched by. It replaces `begun`, the beginning of the same word, which was searched while the user was
 * still typing.
 */
export function noteSearch(keyword: string, begun = '') {
  const known = (kept.searchHistory.read() ?? []).filter(word => word !== begun || !keyword.startsWith(begun))
  if (keyword) kept.searchHistory.write(withKeyword(known, keyword))
}
