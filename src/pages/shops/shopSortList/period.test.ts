/*
 * Checks the newest period and its text together, on fixed days in the middle, at the end and at
 * the start of a year.
 */
import { expect, test } from 'vitest'
import { newestPeriod, periodText } from './period'

// 31 May must give April: the day is left out of the calculation, as a 31 April would roll over
// into May.
test.each([
  ['2025-05-15', false, ['2025年5月', '2025年第二季度(04~06月)', '2025年']],
  ['2025-05-31', true, ['2025年4月', '2025年第二季度(04~06月)', '2025年']],
  ['2025-01-10', true, ['2024年12月', '2024年第四季度(10~12月)', '2024年']],
])('on %s, past: %s', (day, isPast, texts) =>
  expect(([1, 2, 3] as const).map(type => periodText(type, newestPeriod(type, isPast, new Date(`${day}T12:00`))))).toEqual(texts),
)
