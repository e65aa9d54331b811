import { getDateTimeStr, twoDigits } from '@/core/dates'
import { getLastDayOfMonth } from '@/core/writtenDates'

/** 2026-12 */
export const monthText = (date: Date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}`

/** From its first moment to its last. The second month is the end of longer times. */
export function timeOfMonth(month: string, last = month) {
  const [year, number] = last.split('-').map(Number)
  return { dtStrStart: `${month}-01 00:00:00`, dtStrEnd: `${getLastDayOfMonth(year, number, 1)} 23:59:59` }
}
export function timeOfDay(date: Date) {
  const day = getDateTimeStr(date, '-')
  return { dtStrStart: `${day} 00:00:00`, dtStrEnd: `${day} 23:59:59` }
}
/** How bills are asked for by their time. */
export const createdIn = (time?: { dtStrStart: string; dtStrEnd: string }) =>
  time && { startCreateDate: time.dtStrStart, endCreateDate: time.dtStrEnd }
