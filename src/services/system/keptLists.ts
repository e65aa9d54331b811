import { getTimesByDateTime } from '@/core/dates'

/** Whether a list of the store still serves: it may be so many whole days (unit 0) or minutes (unit 2) old. An empty one is asked for again. */
export const stillServes = (list: unknown[], getTime: Date, limit: number, unit: 0 | 2) =>
  list.length > 0 && getTimesByDateTime(getTime, new Date(), unit) <= limit
