import { expect, test, vi } from 'vitest'
import { addtime, chazhi, formatTime } from './dateTexts'

test('a date that is missing is not now', () => {
  expect([formatTime(undefined), formatTime(new Date(NaN))]).toEqual(['', ''])
  expect(formatTime()).toMatch(/^20\d\d-\d\d-\d\d \d\d:\d\d:\d\d$/)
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
