import type { RankedPeriod } from '@/services/home/rankings'

/** 1 a month, 2 a quarter, 3 a year. `period` is its number, or the year again. */
export type PeriodType = 1 | 2 | 3
export interface SearchPeriod {
  year: number
  period: number
}

/** The current period. Of past ones, the one with the last month that is over. */
export function newestPeriod(type: PeriodType, isPast: boolean, today = new Date()): SearchPeriod {
  const day = new Date(today.getFullYear(), today.getMonth() - Number(isPast))
  const [year, month] = [day.getFullYear(), day.getMonth() + 1]
  return { year, period: { 1: month, 2: Math.ceil(month / 3), 3: year }[type] }
}

/** The first day of a period. */
export const dayIn = (type: PeriodType, { year, period }: SearchPeriod) =>
  new Date(year, { 1: period - 1, 2: period * 3 - 3, 3: 0 }[type], 1)

const quarters = ['第一季度(01~03月)', '第二季度(04~06月)', '第三季度(07~09月)', '第四季度(10~12月)']
export const periodText = (type: PeriodType, { year, period }: SearchPeriod) =>
  `${year}年${{ 1: `${period}月`, 2: quarters[period - 1], 3: '' }[type]}`

/** The period in the server's words. */
export const rankedPeriod = (type: PeriodType, { year, period }: SearchPeriod): RankedPeriod =>
  ({ 1: { month: period, year }, 2: { quarter: period, year }, 3: { year } })[type]
