/*
 * Follows a list whose user is found late: it starts with the last known place, and is told to
 * begin anew once the real one arrives. Fake timers play out both moments.
 */
import { expect, test, vi } from 'vitest'
import { setCurLocationInfo } from '@/core/location'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { inSetup } from '@/testing/inSetup'
import { useListPlace } from './listPlace'

const here = { lng: 113.95, lat: 22.54 }
/** The phone takes longer to find its user than a list waits for it. */
vi.mock('./location', () => ({ getClientLocation: (found: (place: object) => void) => void setTimeout(found, 2000, here) }))

// The last value is the longitude of the delivery address afterwards: 0 when the found place
// replaces it for the whole app, 114.06 when it stays chosen.
test.each([
  ['for the whole app', false, 0],
  ['for that list alone', true, 114.06],
])('a list begins where its user was last, or wants his orders, and then anew where he is found, %s', async (_, isPassing, chosen) => {
  kept.readPolicy.write('1')
  vi.useFakeTimers()
  const before = { lng: 114.06, lat: 22.62 }
  setCurLocationInfo(before)
  store.toggleCurSelDeliveryInfo({ ...store.sidebar.curSelDeliveryInfo, ...before })
  const found = vi.fn()
  const { findPlace } = inSetup(() => useListPlace(found, isPassing))

  const place = findPlace(true)
  // The phone answers after 2000 ms, so at 500 ms the list has to make do with the old place.
  await vi.advanceTimersByTimeAsync(500)
  expect([await place, found.mock.calls.length]).toEqual([before, 0])
  // Now 2500 ms have passed, and the late answer has called `found` once.
  await vi.advanceTimersByTimeAsync(2000)
  expect([found.mock.calls.length, await findPlace()]).toEqual([1, here])
  expect(Number(store.sidebar.curSelDeliveryInfo.lng)).toBe(chosen)
})
