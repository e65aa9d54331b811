import { getDateTimeStr } from '@/core/dates'

/** 0 a day, 1 a week, 2 a month, 3 a quarter, 4 a year, 5 from one day to another. */
export type DateType = 0 | 1 | 2 | 3 | 4 | 5

export interface DatePeriodSelection {
  /** 2026-02-23 00:00:00 */
  dtStrStart: string
  /** 2026-03-01 23:59:59 */
  dtStrEnd: string
  dateType: DateType
  /** The number of the day, week, month or quarter, or the year. Weeks are counted within the month that the calendar has shown. */
  period: number
  year: number
  /** 0 for periods longer than a month. */
  month: number
}

/** The weeks of a month, from Monday to Sunday, with the days of its neighbours that belong to them. `month` counts from 1. */
export function getMonthDataList(year: number, month: number): Date[][] {
  const daysBefore = (new Date(year, month - 1, 1).getDay() + 6) % 7
  const weeks = Math.ceil((daysBefore + new Date(year, month, 0).getDate()) / 7)
  const day = (at: number) => new Date(year, month - 1, 1 - daysBefore + at)
  return Array.from({ length: weeks }, (_, week) => Array.from({ length: 7 }, (_, weekday) => day(week * 7 + weekday)))
}

export const startOf = (day: Date) => `${getDateTimeStr(day, '-')} 00:00:00`
const endOf = (day: Date) => `${getDateTimeStr(day, '-')} 23:59:59`

/** The period of a kind that holds a day, while the calendar shows the month of `shown`. */
export function periodOf(dateType: Exclude<DateType, 5>, day: Date, shown: Date): DatePeriodSelection {
  const [year, month] = [day.getFullYear(), day.getMonth() + 1]
  const [shownYear, shownMonth] = [shown.getFullYear(), shown.getMonth() + 1]
  const selection = (from: Date, to: Date, period: number, ofYear = year, ofMonth = 0) => ({
    dtStrStart: startOf(from),
    dtStrEnd: endOf(to),
    dateType,
    period,
    year: ofYear,
    month: ofMonth,
  })
  const kinds = {
    0: () => selection(day, day, day.getDate(), year, month),
    1: () => {
      const weeks = getMonthDataList(shownYear, shownMonth)
      const at = weeks.findIndex(week => week.some(cell => startOf(cell) === startOf(day)))
      return selection(weeks[at][0], weeks[at][6], at + 1, shownYear, shownMonth)
    },
    2: () => selection(new Date(year, month - 1, 1), new Date(year, month, 0), month, year, month),
    3: () => {
      const quarter = Math.ceil(month / 3)
      return selection(new Date(year, quarter * 3 - 3, 1), new Date(year, quarter * 3, 0), quarter)
    },
    4: () => selection(new Date(year, 0, 1), new Date(year, 11, 31), year),
  }
  return kinds[dateType]()
}

/** From one day to another, tapped in any order. The last tap names the period. */
export function rangeOf(first: Date, last: Date): DatePeriodSelection {
  const [from, to] = first < last ? [first, last] : [last, first]
  return { ...periodOf(0, last, last), dateType: 5, dtStrStart: startOf(from), dtStrEnd: endOf(to) }
}
