/*
 * Checks the calendar's arithmetic at the edges of weeks, months, quarters and years. The first
 * table looks at the grid of weeks alone, the second at the periods of `periodOf`, whose weeks are
 * rows of that grid, and the last test at ranges between two days.
 */
import { expect, test } from 'vitest'
import { type DateType, getMonthDataList, periodOf, rangeOf } from './datePeriod'

/**
 * With a time and no zone the text is read as local time. A date alone would be read as UTC, and
 * could fall on the day before.
 */
const day = (text: string) => new Date(`${text}T00:00`)
const dayMonth = (date: Date) => `${date.getMonth() + 1}/${date.getDate()}`

// March 2026 begins on a Sunday, so 6 days of February come first: 6 + 31 = 37 days need 6 weeks.
// February 2027 begins on a Monday and has 28 days, which is 4 weeks exactly.
test.each([
  ['that fills its weeks', 2027, 2, 4, '2/1', '2/28'],
  ['that begins on a Sunday', 2026, 3, 6, '2/23', '4/5'],
  ['that begins on a Monday', 2026, 6, 5, '6/1', '7/5'],
  ['at the end of a year', 2026, 12, 5, '11/30', '1/3'],
  ['at its beginning', 2026, 1, 5, '12/29', '2/1'],
])('the calendar of a month %s', (_, year, month, weeks, first, last) => {
  const days = getMonthDataList(year, month)
  expect([days.length, dayMonth(days[0][0]), dayMonth(days.at(-1)![6])]).toEqual([weeks, first, last])
})

// A week takes its number, year and month from the calendar shown: the one from 23 February is row
// 5 of February and row 1 of March. The other kinds go by the tapped day, so 2020 stays 2020 while
// 2026 is shown.
test.each<[string, Exclude<DateType, 5>, string, string, string, string, number, number, number]>([
  ["a day of the month before, in this month's calendar", 0, '2026-01-31', '2026-02', '2026-01-31', '2026-01-31', 31, 2026, 1],
  ['a week that ends in the next month', 1, '2026-02-26', '2026-02', '2026-02-23', '2026-03-01', 5, 2026, 2],
  ["the same week in the next month's calendar", 1, '2026-02-26', '2026-03', '2026-02-23', '2026-03-01', 1, 2026, 3],
  ['the week of New Year', 1, '2027-01-02', '2026-12', '2026-12-28', '2027-01-03', 5, 2026, 12],
  ['February in a leap year', 2, '2028-02-01', '2028-02', '2028-02-01', '2028-02-29', 2, 2028, 2],
  ['December', 2, '2026-12-31', '2026-12', '2026-12-01', '2026-12-31', 12, 2026, 12],
  ['the quarter of a last day', 3, '2026-03-31', '2026-03', '2026-01-01', '2026-03-31', 1, 2026, 0],
  ['the last quarter', 3, '2026-10-01', '2026-10', '2026-10-01', '2026-12-31', 4, 2026, 0],
  ['a year', 4, '2020-01-01', '2026-12', '2020-01-01', '2020-12-31', 2020, 2020, 0],
])('%s', (_, dateType, tapped, shown, from, to, period, year, month) =>
  expect(periodOf(dateType, day(tapped), day(`${shown}-01`))).toEqual({
    dtStrStart: `${from} 00:00:00`,
    dtStrEnd: `${to} 23:59:59`,
    dateType,
    period,
    year,
    month,
  }),
)

test('a range runs forward, whichever end was tapped first', () => {
  const range = { dtStrStart: '2026-12-30 00:00:00', dtStrEnd: '2027-01-03 23:59:59', dateType: 5 }
  // Only the two ends are sorted. Period, year and month come from the second argument, so they
  // differ between these two calls.
  expect(rangeOf(day('2026-12-30'), day('2027-01-03'))).toEqual({ ...range, period: 3, year: 2027, month: 1 })
  expect(rangeOf(day('2027-01-03'), day('2026-12-30'))).toEqual({ ...range, period: 30, year: 2026, month: 12 })
})
