/*
 * Steps a faked clock through offsets in milliseconds and checks what two pop rules answer, each
 * answer resting on the record that earlier calls kept.
 */
import { afterEach, expect, test, vi } from 'vitest'
import * as notices from './notices'

afterEach(() => void vi.useRealTimers())

const hour = 3_600_000
test.each([
  ['once a week', notices.getIsShowCommonPopCacheKey1, [0, hour, 7 * 24 * hour - hour, 7 * 24 * hour + hour], [true, false, false, true]],
  [
    'three times, then once a day',
    notices.getIsShowCommonPopCacheKey,
    [0, 1, 2, 3, 24 * hour, 24 * hour + 1],
    [true, true, true, false, true, false],
  ],
])('a notice shows %s', (key, mayShow, times, shown) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const start = new Date(2026, 2, 5, 12).getTime()
  const asked = times.map(time => {
    vi.setSystemTime(start + time)
    // The row's title is the key, so the two rows keep separate records.
    return mayShow(key)
  })
  expect(asked).toEqual(shown)
})
