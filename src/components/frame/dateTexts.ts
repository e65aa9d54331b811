import { dateAddDay, getDateByTimeStr, getDateTimeStr, getDBColDate } from '@/core/dates'

/** Without an argument the text is that of now. For a missing date (null, undefined), or one that is none, it is empty. */
export function formatTime(...given: [date?: Date | string | number | null, pattern?: string]): string {
  const [date, pattern = 'YYYY-MM-DD HH:mm:ss'] = given.length ? given : [new Date()]
  if (!date) return ''
  const parts = getDateTimeStr(getDBColDate(date), '-', true).split(/\D/)
  if (!parts[0]) return ''
  return ['YYYY', 'MM', 'DD', 'HH', 'mm', 'ss'].reduce((text, field, at) => text.replace(field, parts[at]), pattern)
}

/** The time that is left until a draw. */
export function chazhi(end: Date | number): string {
  const left = Number(end) - Date.now()
  if (left < 1000) return '抽奖结束'
  const minutes = Math.floor(left / 60_000)
  return `${Math.floor(minutes / 1440)} 天 ${Math.floor(minutes / 60) % 24} 小时 ${minutes % 60} 分钟 `
}

/** The day so many days after `base`, a date without a time. */
export const addtime = (days: number, base = getDateTimeStr(new Date(), '-')) =>
  dateAddDay(getDateByTimeStr(base, false), days).split(' ')[0]
