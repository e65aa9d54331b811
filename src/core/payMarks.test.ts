/*
 * Checks how long an order counts as being paid, and what an unset tag reads as.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { checkIOSPayCache, getEsPayTag, setEsPayTag, setIOSPayCache } from './payMarks'

afterEach(() => void vi.useRealTimers())

// The limit is inclusive: 20 minutes still count. An empty order number never matches, whatever is
// kept.
test.each([
  ['P1', 20, true],
  ['P1', 21, false],
  ['P2', 0, false],
  ['', 0, false],
])('the order %j, %i minutes later: %s', (payNo, minutes, isPaying) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  setIOSPayCache('P1')
  vi.setSystemTime(Date.now() + minutes * 60_000)
  expect(checkIOSPayCache(payNo)).toBe(isPaying)
})

test('a tag is 0 until it is set', () => {
  expect(getEsPayTag()).toBe(0)
  setEsPayTag(3)
  expect(getEsPayTag()).toBe(3)
})
