/*
 * Checks the version read from the browser's name: `16_5` becomes 16.5, Android's ends at the
 * semicolon, an unknown system gives an empty text.
 */
import { expect, test, vi } from 'vitest'
import { getDeviceInfo } from './startUp'
import { store } from './store'

test.each([
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 16_5 like Mac OS X) AppleWebKit/605.1.15', '16.5'],
  ['Mozilla/5.0 (Linux; Android 13; Pixel 7) AppleWebKit/537.36', '13'],
  ['Mozilla/5.0 (X11; CrOS)', ''],
])('the system of %s', (agent, version) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  getDeviceInfo()
  expect(store.sidebar.deviceInfo).toBe(version)
})
