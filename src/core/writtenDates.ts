/*
 * Rewrites, checks and parses dates held as text, and works out where a month ends. The functions
 * that only rewrite don't check the calendar, while isDateFormat does, with the help of
 * getLastDayOfMonth. Text that can't be used comes back as text, empty, false or undefined,
 * depending on the function.
 */
import { getDateTimeStr, twoDigits } from './dates'
import { textOf } from './values'

// Days as papers have them and people type them.

type Text = string | null | undefined

/** The first date in the text; a text without one, 长期 for example, comes back as it is. */
export function formatDateByStr(text: Text, separator: string): string {
  // `\2` wants the first separator again, or none both times: 2024.1.5 and 20240105 match,
  // 2024.1-5 doesn't.
  const [, year, , month, day] = /(\d{4})([-/ .]?)(\d{1,2})\2(\d{1,2})/.exec(textOf(text)) ?? []
  return year ? [year, twoDigits(month), twoDigits(day)].join(separator) : textOf(text)
}

export function isDateFormat(text: Text): boolean {
  const [, year, month, day] = /^(\d{4})[-/. ](\d\d)[-/. ](\d\d)$/.exec(textOf(text))?.map(Number) ?? []
  // The month has to be tested first, for getLastDayOfMonth throws outside 1 to 12. Without a
  // match it is undefined, and the comparison is false.
  return month >= 1 && month <= 12 && day >= 1 && day <= getLastDayOfMonth(year, month, 0)
}

/** Days and months beyond their range roll over. */
export function parseDate(text: Text): Date | undefined {
  const dashed = textOf(text).replace(/[./]/g, '-')
  const parts = /\d{4}-\d\d-\d\d/.test(dashed) ? dashed : dashed.replace(/(\d{4})(\d\d)(\d\d)/, '$1-$2-$3')
  const [year, month, day] = parts.split('-').map(Number)
  const date = new Date(year, month - 1, day)
  return Number.isNaN(date.getTime()) ? undefined : date
}

export function formatDateToYYYYMMDD(text: Text): string {
  // Single digits are padded only here, where separators tell month from day. Anything else must
  // hold exactly eight digits.
  const [, year, month, day] = /^(\d{4})\D+(\d{1,2})\D+(\d{1,2})$/.exec(textOf(text)) ?? []
  if (year) return year + twoDigits(month) + twoDigits(day)
  const digits = textOf(text).replace(/\D/g, '')
  return digits.length === 8 ? digits : ''
}

export function formatYYYYMMDDToDate(text: Text, separator = '-'): string {
  const parts = /^(\d{4})(\d\d)(\d\d)$/.exec(textOf(text))
  return parts ? parts.slice(1).join(separator) : textOf(text)
}

/** Mode 0 gives the day's number, mode 1 the date as 2024-02-29. */
export function getLastDayOfMonth(year: number, month: number, mode: 0): number
export function getLastDayOfMonth(year: number, month: number, mode: 1): string
export function getLastDayOfMonth(year: number, month: number, mode: number) {
  if (!(month >= 1 && month <= 12)) throw new Error('Invalid month value. Please enter a number between 1 and 12.')
  // Day 0 is the eve of the first. `month` counts from 1 but Date from 0, so 2024 and 2 mean March
  // 0, which is February 29.
  const last = new Date(year, month, 0)
  if (mode === 0) return last.getDate()
  if (mode === 1) return getDateTimeStr(last, '-')
}

export function getMonthStartAndEndStr(date: Date, separator: string) {
  const [year, month] = [date.getFullYear(), date.getMonth()]
  return { firstDay: getDateTimeStr(new Date(year, month, 1), separator), lastDay: getDateTimeStr(new Date(year, month + 1, 0), separator) }
}
