/*
 * Covers failed locating and which coordinates count as a place. An engine that calls back and one
 * whose promise rejects must both end in the same empty record.
 */
import { expect, test, vi } from 'vitest'
import { getClientLoction, isValidLocationInfo, locateThrough, setCurLocationInfo } from './location'
import { store } from './store'
import * as toasts from './toast'

const toast = vi.spyOn(toasts, 'toast').mockImplementation(() => undefined)

test.each([
  ['a refusal', async (_: unknown, failure?: (() => unknown) | null) => void failure?.()],
  ['an engine that does not load', () => Promise.reject(new Error('offline'))],
])('%s is told to the page and leaves the last place alone', async (_, engine) => {
  // A known place is stored first. The empty record has no coordinates, so `setCurLocationInfo`
  // must leave this one standing.
  store.toggleCurLocationInfo({ lng: 113.9, lat: 22.5, city: '深圳市', addr: '深圳科技园' })
  locateThrough(engine)
  const dowithGetClientLoctionError = vi.fn()
  setCurLocationInfo(await getClientLoction({ dowithGetClientLoctionError }, false))
  expect(dowithGetClientLoctionError).toHaveBeenCalledWith('定位获取失败！')
  expect(toast).not.toHaveBeenCalled()
  expect(store.sidebar.curLocationInfo.addr).toBe('深圳科技园')
})

// The check goes by truthiness: the text '0' passes, the number 0 and an empty text do not.
test.each([
  [{ lng: '0', lat: 22.5 }, true],
  [{ lng: 0, lat: 22.5 }, false],
  [{ lng: 113.9, lat: '' }, false],
  [undefined, false],
])('%o is a place: %s', (place, isValid) => expect(isValidLocationInfo(place)).toBe(isValid))
