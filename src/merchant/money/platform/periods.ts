import type { DatePeriodSelection } from '@/components/forms/datePeriod'

/** The days of which an operator sees the movements. The server knows the first ones by their number. */
export const finPeriods = [
  { value: 0, text: '全部', isCustom: false },
  { value: 1, text: '当日', isCustom: false },
  { value: 2, text: '昨日', isCustom: false },
  { value: 3, text: '近7日', isCustom: false },
  { value: 4, text: '当月', isCustom: false },
  { value: -1, text: '自定义', isCustom: true },
]
export type Days = Pick<DatePeriodSelection, 'dtStrStart' | 'dtStrEnd'>

export function periodAsked(period: number, days?: Days) {
  if (period > 0) return { queryType: period }
  return period < 0 && days ? { startDate: days.dtStrStart.slice(0, 10), endDate: days.dtStrEnd.slice(0, 10) } : {}
}
