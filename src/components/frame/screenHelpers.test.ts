import { expect, test, vi } from 'vitest'
import { addtime, chazhi, formatTime, getLocationDistance } from './screenHelpers'

test.each([
  ['the same place', [22.54, 113.95, 22.54, 113.95], '0m'],
  ['metres', [22.54, 113.95, '22.5484', '113.95'], '935m'],
  ['more than a kilometre', [22.54, 113.95, 22.56, 113.95], '2.2Km'],
  ['no place', ['', '', 22.56, 113.95], ''],
] as const)('distance: %s', (_, [lat1, lng1, lat2, lng2], text) => expect(getLocationDistance(lat1, lng1, lat2, lng2)).toBe(text))

test('a date that is missing is not now', () => {
  expect(formatTime(undefined)).toBe('')
  expect(formatTime('2024-03-05 08:07:09', 'YYYY-MM-DD HH:mm')).toBe('2024-03-05 08:07')
})

test.each([
  [30 * 60_000, '0 天 0 小时 30 分钟 '],
  [30_000, '0 天 0 小时 0 分钟 '],
  [(26 * 60 + 5) * 60_000, '1 天 2 小时 5 分钟 '],
  [-1, '抽奖结束'],
])('%i ms before the draw', (ms, text) => {
  vi.useFakeTimers()
  expect(chazhi(Date.now() + ms)).toBe(text)
  vi.useRealTimers()
})

test.each([
  ['2024-02-28', '2024-2-29'],
  ['2024-12-31', '2025-1-1'],
])('the day after %s', (base, next) => expect(addtime(1, base)).toBe(next))
