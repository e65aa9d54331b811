import { expect, test, vi } from 'vitest'
import { getDeviceInfo, isShopOperationTime } from './startUp'
import { store } from './store'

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
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 16_5 like Mac OS X) AppleWebKit/605.1.15', '16.5'],
  ['Mozilla/5.0 (Linux; Android 13; Pixel 7) AppleWebKit/537.36', '13'],
  ['Mozilla/5.0 (X11; CrOS)', ''],
])('the system of %s', (agent, version) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  getDeviceInfo()
  expect(store.sidebar.deviceInfo).toBe(version)
})
