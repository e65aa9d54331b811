/*
 * Checks how dates are read from server values, written in several layouts and compared. Expected
 * dates are built from local time parts, because the functions read and write local time as well.
 */
import { afterEach, expect, test, vi } from 'vitest'
import * as dates from './dates'

const date = new Date(2024, 0, 5, 9, 3, 7)
const now = new Date(2026, 1, 23, 12)
afterEach(() => void vi.useRealTimers())

test.each([
  [date, date],
  [date.getTime(), date],
  [String(date.getTime() / 1000), date],
  ['2024-01-05 09:03:07', date],
  ['2024/01/05 09:03:07.0', date],
  ['2024-01-05', new Date(2024, 0, 5)],
  [null, now],
  ['长期', now],
])('%j from the server', (value, read) => {
  // What can't be read gives the current time, so the clock must stand still for the result to
  // equal `now`.
  vi.useFakeTimers({ now })
  expect(dates.getDBColDate(value)).toEqual(read)
})

test.each([
  [0, '2024-01-05 09:03:07'],
  [1, '2024-01-05'],
  [13, '2024年'],
  [16, '2024年1月'],
  [102, '2024-01-05 09:03'],
  [104, '01-05 09:03'],
] as const)('layout %j', (code, text) => expect(dates.getDateTimeStr3(date, '-', code)).toBe(text))

test('a key tells orders apart to the second', () => expect(dates.getDateTimeStr3(date, '', 105)).toBe('20240105090307'))

test('what is no date has no text', () => {
  expect(dates.getDateTimeStr(new Date('?'), '-', true)).toBe('')
  expect(dates.getDateTimeStr3(undefined, '-', 1)).toBe('')
})

test('dates in texts', () => {
  expect(dates.getDateByTimeStr('2024-01-05 09:03', true)).toEqual(new Date(2024, 0, 5, 9, 3))
  expect(dates.getDateByTimeStr('2024-01-05 09:03', false)).toEqual(new Date(2024, 0, 5))
  expect(['2024-01-05 09:03', '2024-01-05'].map(text => dates.getMDStrDateByTimeStr(text, true))).toEqual(['1月5日 09:03:00', '1月5日'])
})

test('time that passes', () => {
  const later = (ms: number) => new Date(date.getTime() + ms)
  expect([59_999, 60_000].map(ms => dates.getTimesByDateTime(date, later(ms), 2))).toEqual([0, 1])
  // The 900 ms are cut off first, which leaves a full hour; the bare difference of 3,599,100 ms
  // would give 0. Unit 1 means hours here.
  expect(dates.getTimeInterval(later(900), later(3_600_000), 1)).toBe(1)
  expect(dates.getTimeInterval('2024-01-05 09:03:07', later(2 * 86_400_000), 2)).toBe(2)
  expect(dates.getDateTimeAddTime(date, 2, 1)).toEqual(later(7_200_000))
  // January has 31 days, so 5 + 30 - 31 gives 4 February.
  expect(dates.dateAddDay(date, 30)).toBe('2024-2-4 9:3:7')
})
