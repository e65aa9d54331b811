export { day } from '@/core/dates'

export const timeText = (date: Date) => date.toLocaleString('sv-SE')

/** Periods end in the evening. */
export const endOfPeriod = (now: Date, days: number) => timeText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, 22))
