/*
 * Plays sequences of showing and closing the notice on a fake clock, and asks at the end whether
 * it would appear once more. The state lives in a cookie, which is removed before each case so
 * that none inherits the closings of another.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { removeCookie } from '@/core/storage'
import { isNoticeDue, noticeClosed } from './luckDrawNotice'

const day = 86_400_000
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 20) })
  removeCookie('QZVCK-DpShopMall-LuckDrawAlertPop')
})
afterEach(() => void vi.useRealTimers())

// The count starts at 1 and grows with each closing, so 不再显示 takes effect when the count read is
// 2, or when two days have passed.
test.each<[string, [after: number, isForGood: boolean][], boolean]>([
  ['comes again after a first 不再显示', [[0, true]], true],
  [
    'stays away after the second',
    [
      [0, true],
      [0, true],
    ],
    false,
  ],
  [
    'stays away when it was known already',
    [
      [0, false],
      [0, true],
    ],
    false,
  ],
  ['stays away when it has been there for two days', [[2 * day, true]], false],
  [
    'comes again for who only closes it',
    [
      [0, false],
      [3 * day, false],
    ],
    true,
  ],
  [
    'keeps away once it does',
    [
      [2 * day, true],
      [0, false],
    ],
    false,
  ],
])('the notice %s', (_, closings, expected) => {
  // Asking first matters: it stores the date of the first showing, from which the days are
  // counted.
  for (const [after, isForGood] of closings) {
    isNoticeDue()
    vi.advanceTimersByTime(after)
    noticeClosed(isForGood)
  }
  expect(isNoticeDue()).toBe(expected)
})
