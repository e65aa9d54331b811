/*
 * Pins down how strictly each function takes a date: inside other text, with mixed separators,
 * short of a digit, or beyond the calendar.
 */
import { expect, test } from 'vitest'
import * as dates from './writtenDates'

test('dates in texts', () => {
  expect(['有效期2024.1.5止', '20240105', '长期'].map(text => dates.formatDateByStr(text, '-'))).toEqual([
    '2024-01-05',
    '2024-01-05',
    '长期',
  ])
  // The second text ends in 日, so only its digits are left to go by: 202415 has six, not eight,
  // and gives nothing.
  expect(['2024/1/5', '2024年1月5日', '2024年01月05日'].map(dates.formatDateToYYYYMMDD)).toEqual(['20240105', '', '20240105'])
  expect(dates.formatYYYYMMDDToDate('20240105')).toBe('2024-01-05')
})

test.each([
  ['2024/02.29', true],
  ['2023-02-29', false],
  ['2024-13-01', false],
  ['2024-1-5', false],
  ['2024-01-05 ', false],
])('%j is a date: %j', (text, real) => expect(dates.isDateFormat(text)).toBe(real))

// February 2024 has 29 days, so its 30th rolls over to March 1. A time after the day turns that
// part into NaN, hence undefined.
test.each([
  ['2024.01.05', new Date(2024, 0, 5)],
  ['20240105', new Date(2024, 0, 5)],
  ['2024-02-30', new Date(2024, 2, 1)],
  ['2024-01-05 09:03', undefined],
  ['', undefined],
])('%j parsed', (text, parsed) => expect(dates.parseDate(text)).toEqual(parsed))

test('months end where they end', () => {
  expect(dates.getLastDayOfMonth(2024, 2, 0)).toBe(29)
  expect(dates.getLastDayOfMonth(2023, 12, 1)).toBe('2023-12-31')
  expect(() => dates.getLastDayOfMonth(2024, 13, 0)).toThrow('Invalid month value')
  expect(dates.getMonthStartAndEndStr(new Date(2024, 1, 5), '.')).toEqual({ firstDay: '2024.02.01', lastDay: '2024.02.29' })
})
