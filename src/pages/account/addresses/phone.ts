/** Where a phone can be from, and what a mobile number looks like there. */
export const diallingCodes = [
  { value: '+86', text: '中国大陆 +86', mobile: /^1[3-9]\d{9}$/ },
  { value: '+852', text: '中国香港 +852', mobile: /^[4-9]\d{7}$/ },
  { value: '+853', text: '中国澳门 +853', mobile: /^6\d{7}$/ },
  { value: '+886', text: '中国台湾 +886', mobile: /^0?9\d{8}$/ },
]

/** An address keeps a phone as "+86 13800138000"; older ones leave out the code, or its sign. */
export function phoneOf(text: string) {
  const [first, number = first] = text.split(/\s+/)
  const known = diallingCodes.find(({ value }) => value === `+${first.replace('+', '')}`)
  return { code: known?.value ?? '+86', number }
}

/** Many keep their number from the mainland wherever they are. */
export const isMobileOf = (code: string, number: string) =>
  diallingCodes.some(({ value, mobile }) => [code, '+86'].includes(value) && mobile.test(number))
