/*
 * Checks the opening-hours rule at its edges and the texts with which an order is turned down. The
 * first table hands its moment in; the second goes through `checkTAWBussinessStat`, which reads
 * the clock itself.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { checkTAWBussinessStat, isShopOperationTime } from './openingHours'

afterEach(() => void vi.useRealTimers())

// For "18:00 - 26:00", 01:30 is minute 90; a day on it is 1530, between 1080 and 1560.
test.each([
  ['', '07:59', false],
  ['', '08:00', true],
  ['', '23:00:01', false],
  ['20:00 - 02:00', '23:30', true],
  ['20:00 - 02:00', '01:00', true],
  ['20:00 - 02:00', '19:59', false],
  ['20:00 - 13:00', '12:00', true],
  ['18:00 - 26:00', '01:30', true],
  ['00:00 - 24:00', '23:59:59', true],
  ['全天', '03:00', true],
])('a shop with the hours "%s" at %s: %s', (hours, time, isOpen) => {
  expect(isShopOperationTime(new Date(`2026-03-05T${time}`), hours)).toBe(isOpen)
})

test.each([
  ['closed for good', 0, 2, '08:00 - 23:00', 1, 1, '店铺已关闭，暂时不能下单，请稍后再试！'],
  ['open', 1, 0, '08:00 - 23:00', 1, 1, ''],
  ['without delivery', 1, 0, '08:00 - 23:00', 1, 0, '外卖暂停营业,暂时不能下单,请稍后再试！'],
  ['without delivery, for a guest at the table', 0, 0, '08:00 - 23:00', 0, 0, ''],
  ['asleep', 1, 0, '17:00 - 23:00', 1, 1, '店铺已打烊，请在营业时间范围内下单，谢谢！'],
])('a shop that is %s', (_, kind, business, hours, takeOut, takeAway, msg) => {
  // Noon is minute 720, or 2160 a day on: both miss "17:00 - 23:00", which is 1020 to 1380.
  vi.useFakeTimers({ now: new Date('2026-05-01T12:00') })
  expect(checkTAWBussinessStat(kind, business, hours, takeOut, takeAway)).toEqual({ result: msg !== '', msg })
})
