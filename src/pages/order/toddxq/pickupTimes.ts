import { getDateTimeStr, twoDigits } from '@/core/dates'

export interface PickupDay {
  name: string
  /** `time` is shown, `at` is the whole date and time. */
  slots: { time: string; at: string }[]
}

const weekdays = '日一二三四五六'

/** Hours and minutes; both may be missing. */
const timeOf = (text: string | undefined) => (text ?? '').split(':').map(part => Number.parseInt(part, 10))

/** Every half hour until the shop closes. An hour beyond midnight belongs to the next day. */
function slotsOf(day: Date, hour: number, minute: number, closing: number) {
  const slots: PickupDay['slots'] = []
  for (let isHalf = minute < 28; hour < closing; isHalf = !isHalf) {
    if (!isHalf) hour++
    const time = `${twoDigits(hour % 24)}:${isHalf ? '30' : '00'}`
    const date = new Date(day.getFullYear(), day.getMonth(), day.getDate() + Math.floor(hour / 24))
    slots.push({ time, at: `${getDateTimeStr(date, '-')} ${time}:00` })
  }
  return slots
}

/** When an order can be collected today and tomorrow, by the hours of the shop ("09:00 - 22:00"). */
export function pickupDays(businessTime: string, now = new Date()): PickupDay[] {
  const [from, to] = businessTime.split('-')
  const [opening, openingMinute = 0] = timeOf(from)
  const [closes] = timeOf(to)
  const closing = Number.isNaN(closes) ? 22 : closes <= 12 && closes < opening ? closes + 24 : closes
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1)
  const isEarly = now.getHours() < opening
  const minute = isEarly
    ? openingMinute || 0
    : now.getHours() === opening
      ? Math.max(now.getMinutes(), openingMinute || 0)
      : now.getMinutes()
  const hasHours = to !== undefined
  return [
    { name: '今天', day: now, slots: hasHours ? slotsOf(now, isEarly ? opening : now.getHours(), minute, closing) : [] },
    {
      name: '明天',
      day: tomorrow,
      slots: hasHours && !Number.isNaN(opening) ? slotsOf(tomorrow, opening, openingMinute || 0, closing) : [],
    },
  ].map(({ name, day, slots }) => ({ name: `${name}(周${weekdays[day.getDay()]})`, slots }))
}
