/*
 * Tests how the user's place is found, from the permissions of the phone to the address that AMap
 * gives for it. The phone and the map are fakes that read the shared `phone` and `map` objects at
 * each call, so a test steers them by changing those. `locate` runs one search and sums it up as
 * the place found and the number of failures. Permissions and counters live in the store and would
 * carry over, so they are reset before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Fix, LocationAccess } from '@/platform/geolocation'
import { askThrough } from '@/core/question'
import { kept } from '@/core/storage'
import { mapState, store } from '@/core/store'
import { toast } from '@/core/toast'
import { authlocation, getClientLocation, openLocationPermission, refreshLocationPermission } from './location'

const agreed = vi.fn<() => Promise<boolean>>()
vi.mock('@/core/toast')
askThrough(agreed)

/** The phone: its permissions, what it answers when it is asked, and which page of its settings was opened. */
const phone = vi.hoisted(() => ({ access: {} as LocationAccess, fix: 'failed' as Fix, settings: [] as string[] }))
vi.mock('@/platform/geolocation', () => ({
  locationAccess: async () => phone.access,
  ownPosition: async () => phone.fix,
  openPhoneSettings: async (page: string) => phone.settings.push(page),
}))

/** Where AMap finds the phone. It can also stay silent. */
const here = { lng: 113.95, lat: 22.54 }
const address = {
  adcode: '440305',
  province: '广东省',
  city: '深圳市',
  district: '南山区',
  township: '',
  street: '科技路',
  streetNumber: '1号',
}
const map = vi.hoisted(() => ({ attempts: 0, isSilent: false, address: {} as Record<string, string>, addr: '' }))
vi.mock('./mapLoader', () => ({
  getAMap: async () => ({
    Geolocation: class {
      getCurrentPosition = ((done: (...answer: unknown[]) => void) => {
        // Counted before the silence is checked, so attempts without an answer count too.
        map.attempts++
        if (!map.isSilent) done('complete', { position: here })
      }) as never
    },
    Geocoder: class {
      getAddress = ((_: unknown, done: (...answer: unknown[]) => void) =>
        done('complete', { info: 'OK', regeocode: { formattedAddress: map.addr, addressComponent: map.address } })) as never
    },
  }),
}))

/**
 * `place` stays undefined when `found` was never called, so one comparison covers both outcomes.
 */
const locate = async () => {
  const [found, failed] = [vi.fn(), vi.fn()]
  await getClientLocation(found, failed, 500)
  return { place: found.mock.calls[0]?.[0], failures: failed.mock.calls.length }
}

beforeEach(() => {
  localStorage.clear()
  kept.readPolicy.write('1')
  agreed.mockReset()
  Object.assign(phone, { access: {}, fix: here, settings: [] })
  // `address` is shared by reference; tests put a changed copy in its place instead of altering
  // it.
  Object.assign(map, { attempts: 0, isSilent: false, address, addr: '广东省深圳市南山区科技路1号科技园' })
  mapState.SetisSecurityReady(true)
  mapState.SetLocationPermission(false)
  mapState.SetPhoneLocationPermission(false)
  mapState.initLocationNumber()
  mapState.setCityConsistency(0)
})
// One test uses fake timers; left on, they would stall the searches of later tests.
afterEach(() => void vi.useRealTimers())

/**
 * Changing the phone alone is not enough: the store was set to no permission before the test, so
 * it has to be read again.
 */
function allow() {
  phone.access = { app: true, phone: true }
  return refreshLocationPermission()
}

test('the first call asks the user and fails; once he has agreed he is found', async () => {
  const failed = vi.fn()
  agreed.mockImplementation(async () => {
    // The failure must already be reported when the question appears: the caller does not wait for
    // the user's answer.
    expect(failed).toHaveBeenCalledOnce()
    phone.access = { app: true, phone: true }
    return true
  })
  await getClientLocation(null, failed)
  // Without province, city, district, street and number, 科技园 is left of the full address, and the
  // short city name goes before it.
  expect((await locate()).place).toMatchObject({ ...here, city: '深圳市', customAddr: '深圳科技园' })
  expect(agreed).toHaveBeenCalledOnce()
})

test('who refuses is not asked again, until the phone itself allows it', async () => {
  agreed.mockResolvedValue(false)
  await locate()
  expect(await locate()).toEqual({ place: undefined, failures: 1 })
  // Two searches, one question: the second fails without asking.
  expect(agreed).toHaveBeenCalledOnce()
  await allow()
  expect((await locate()).place).toBeDefined()
})

test('a phone that never says where it is ends the search after four attempts, with one failure', async () => {
  vi.useFakeTimers()
  await allow()
  map.isSilent = true
  // Not awaited yet, because the search can end only after the clock has been moved on.
  const search = locate()
  await vi.advanceTimersByTimeAsync(4 * 3500)
  expect(await search).toEqual({ place: undefined, failures: 1 })
  expect([map.attempts, kept.rejectionTimes.read()]).toEqual([4, '1'])
})

// In the first case the rest, 深圳湾公园, already begins with the city and gets no second 深圳. In the
// second the rest is a mere 号, so the street number is shown instead. In the third the city is
// empty and the province takes its place.
test.each([
  ['a tail that names the city stands alone', address, '广东省深圳市南山区科技路1号深圳湾公园', '深圳市', '深圳湾公园'],
  ['what only repeats the street number is left out', address, '广东省深圳市南山区科技路1号号', '深圳市', '深圳1号'],
  [
    'a municipality is its own city',
    { ...address, province: '北京市', city: '', district: '东城区' },
    '北京市东城区科技路1号王府井',
    '北京市',
    '王府井',
  ],
])('%s', async (_, parts, addr, city, customAddr) => {
  await allow()
  Object.assign(map, { address: parts, addr })
  expect((await locate()).place).toMatchObject({ city, customAddr })
})

// The number counts locations in a row outside the selected city. 厦门市 is selected first and stays
// so; 广州市 twice gives 1 and 2, and being back in 厦门市 sets it to 0.
test('the first located city is selected, later ones only show how often he was elsewhere', async () => {
  await allow()
  const cityAfter = async (city: string) => {
    map.address = { ...address, city }
    await locate()
    return [store.sidebar.selDistrictInfo.city, mapState.cityInconformityFlage]
  }
  expect(await cityAfter('厦门市')).toEqual(['厦门市', 0])
  expect(await cityAfter('广州市')).toEqual(['厦门市', 1])
  expect(await cityAfter('广州市')).toEqual(['厦门市', 2])
  expect(await cityAfter('厦门市')).toEqual(['厦门市', 0])
})

// A position that merely failed does not stop the work. A refusal does, unless the app itself has
// the permission.
test.each<[Fix, LocationAccess, goesOn: number]>([
  [here, {}, 1],
  ['failed', {}, 1],
  ['refused', {}, 0],
  ['refused', { app: true }, 1],
])('what needs the place goes on unless the user refuses it: %o with %o', async (fix, access, goesOn) => {
  Object.assign(phone, { fix, access })
  const located = vi.fn()
  // The reset before each test leaves this mock alone, so calls from an earlier case would be
  // counted here.
  vi.mocked(toast).mockClear()
  await authlocation(located)
  // Either the work goes on or the user is told, never both: the two counts add up to 1.
  expect([located.mock.calls.length, vi.mocked(toast).mock.calls.length]).toEqual([goesOn, 1 - goesOn])
})

test('the phone asks twice at most, then its settings are opened', async () => {
  phone.fix = 'refused'
  for (let tap = 0; tap < 3; tap++) await openLocationPermission()
  // Three taps leave one entry, so the first two did not open the settings.
  expect(phone.settings).toEqual(['application_details'])
})
test('where the location of the phone is switched off, the settings for that are opened', async () => {
  phone.access = { phone: false }
  await openLocationPermission()
  expect(phone.settings).toEqual(['location'])
})
