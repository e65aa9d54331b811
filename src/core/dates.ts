import { getDBColStr } from './values'

type MaybeDate = Date | null | undefined

/** 5 gives 05. */
export const twoDigits = (number: number | string) => String(number).padStart(2, '0')
const isDate = (date: MaybeDate): date is Date => date instanceof Date && !Number.isNaN(date.getTime())

const dayText = (date: Date, separator: string) =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join(separator)
const monthDayText = (date: Date, separator: string) => [twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join(separator)
const minuteText = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
const timeText = (date: Date) => `${minuteText(date)}:${twoDigits(date.getSeconds())}`

/** 2024-01-05, or 2024-01-05 09:03:07 with its time. Empty for what is no date. */
export const getDateTimeStr = (date: MaybeDate, separator: string, withTime = false) =>
  isDate(date) ? dayText(date, separator) + (withTime ? ` ${timeText(date)}` : '') : ''
export const getDateTimeStr2 = getDateTimeStr

const layouts = {
  /** 2024-01-05 09:03:07 */
  0: (date, separator) => getDateTimeStr(date, separator, true),
  /** 2024-01-05 */
  1: dayText,
  /** 2024年 */
  13: date => `${date.getFullYear()}年`,
  /** 2024年1月 */
  16: date => `${date.getFullYear()}年${date.getMonth() + 1}月`,
  /** 2024-01-05 09:03, on product and order pages */
  101: (date, separator) => `${dayText(date, separator)} ${minuteText(date)}`,
  /** 2024-01-05 09:03, in lists of records */
  102: (date, separator) => `${dayText(date, separator)} ${minuteText(date)}`,
  /** 01-05 09:03, when a delivery arrives */
  104: (date, separator) => `${monthDayText(date, separator)} ${minuteText(date)}`,
  /** 20240105090307, a key that tells orders apart to the second */
  105: (date, separator) => dayText(date, separator) + timeText(date).replaceAll(':', ''),
  /** 01-05 09:03, a step of a withdrawal */
  106: (date, separator) => `${monthDayText(date, separator)} ${minuteText(date)}`,
} satisfies Record<number, (date: Date, separator: string) => string>

export const getDateTimeStr3 = (date: MaybeDate, separator: string, code: keyof typeof layouts) =>
  isDate(date) ? layouts[code](date, separator) : ''

/** The one form in which screens show a date, whatever stands between its numbers. */
export const dashed = (date: string) => date.replace(/[./]/g, '-')

/** A date and time as the server writes it; not every browser reads its fractions of a second. */
function serverTime(text: string): Date {
  const slashed = text.replaceAll('-', '/')
  const date = new Date(slashed)
  if (isDate(date)) return date
  const [, year, month, day, hour, minute, second] = /^(\d{4})\/(\d\d?)\/(\d\d?) (\d\d?):(\d\d?):(\d\d?)/.exec(slashed)?.map(Number) ?? []
  return new Date(year, month - 1, day, hour, minute, second)
}

/** A number of 10 digits counts seconds, any other milliseconds. What is missing or can't be read gives the current time. */
export function getDBColDate(value: unknown): Date {
  if (value instanceof Date) return value
  const text = getDBColStr(value)
  const date = /^\d+$/.test(text) ? new Date(Number(text) * (text.length === 10 ? 1000 : 1)) : serverTime(text)
  return isDate(date) ? date : new Date()
}

/** Reads 2024-01-05 or 2024-01-05 09:03 or 2024-01-05 09:03:07, the time only when asked. */
export function getDateByTimeStr(text: string, withTime: boolean): Date {
  const [day, time] = text.split(' ')
  const [year, month, date] = day.split('-').map(Number)
  const [hour, minute, second = 0] = withTime && time ? time.split(':').map(Number) : [0, 0]
  return new Date(year, month - 1, date, hour, minute, second)
}

/** 1月5日, or 1月5日 09:03:07 when the text has a time. */
export function getMDStrDateByTimeStr(text: string, withTime: boolean): string {
  const date = getDateByTimeStr(text, true)
  return `${date.getMonth() + 1}月${date.getDate()}日${withTime && text.includes(' ') ? ` ${timeText(date)}` : ''}`
}

/** In ms. */
export const day = 86_400_000

/** Days, hours, minutes, seconds. `getTimeInterval` alone numbers its units otherwise: hours 1, days 2, minutes 3. */
const units = [day, 3_600_000, 60_000, 1000]
const intervalUnits = [1, 3_600_000, day, 60_000]

export const getDateTimeAddTime = (date: Date, amount: number, unit: number) => new Date(date.getTime() + amount * (units[unit] ?? 0))
/** What is no date comes back as it is. */
export const getDateTimeAddDays = <T extends MaybeDate>(date: T, days: number) => (isDate(date) ? getDateTimeAddTime(date, days, 0) : date)
export const dateAddDay2 = getDateTimeAddDays
/** Without leading zeros: 2024-1-5 9:3:7 */
export function dateAddDay(date: Date, days: number): string {
  const then = getDateTimeAddTime(date, days, 0)
  return `${then.getFullYear()}-${then.getMonth() + 1}-${then.getDate()} ${then.getHours()}:${then.getMinutes()}:${then.getSeconds()}`
}

export const getTimesByDateTime = (from: Date, to: Date, unit: number) => Math.floor((to.getTime() - from.getTime()) / (units[unit] ?? 1))
export const getDaysByDateTime = (from: Date, to: Date) => getTimesByDateTime(from, to, 0)

/** Counts from whole second to whole second. */
export function getTimeInterval(from: Date | string, to: Date | string, unit: number): number {
  const at = (time: Date | string) => Math.floor((typeof time === 'string' ? serverTime(time) : time).getTime() / 1000) * 1000
  return Math.floor((at(to) - at(from)) / (intervalUnits[unit] ?? 1))
}
