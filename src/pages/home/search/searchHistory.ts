const limit = 10

/** The keywords with another one at their end. Each stands there once, and the oldest go. */
export const withKeyword = (keywords: readonly string[], keyword: string): string[] =>
  [...keywords.filter(known => known !== keyword), keyword].slice(-limit)
