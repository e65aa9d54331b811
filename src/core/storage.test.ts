/*
 * Checks that what is written to storage comes back unchanged, or as null where it can't be used.
 * The protected store is replaced by a map in memory; cookies are faked only where their length
 * matters.
 */
import { expect, test, vi } from 'vitest'
import { getCommonCacheValue, kept, setExpiringStorageValue, verifiedMobile } from './storage'

/**
 * `vi.mock` is moved above the imports, so the map it uses has to be hoisted with it.
 */
const secrets = vi.hoisted(() => new Map<string, string>())
vi.mock('@/platform/credentials', () => ({
  credentials: {
    read: async (name: string) => secrets.get(name) ?? null,
    write: async (name: string, text: string) => void secrets.set(name, text),
    remove: async (name: string) => void secrets.delete(name),
  },
}))

const version = { name: 'mysy', lastVersion: '1', newVersion: '2' }
const token = { tokenName: 'satoken', tokenValue: 'Bearer a.b-c' }

// Without a third value, what was written is expected back. Numbers kept as texts pass the check
// but aren't converted: '7' stays '7'.
test.each([
  ['a list', kept.routerVersionList, [version]],
  ['a list with a damaged row', kept.routerVersionList, [version, null], null],
  ['a record in the place of a list', kept.routerVersionList, version, null],
  ['an account', kept.storeAccount, { id: 7, companyId: 101, companyName: '巷口老火锅' }],
  ['an account of an older client, with numbers as texts', kept.storeAccount, { id: '7', companyId: '101' }],
  ['an account without a shop', kept.storeAccount, { id: 7 }, null],
  ['a city', kept.city, { city: '厦门市' }],
  ['a city without a name', kept.city, { city: null }, null],
  ['a token', kept.userToken, token],
  ['a token that no request can carry', kept.userToken, { ...token, tokenValue: '火锅' }, null],
])('%s', (_, place, left, usable: unknown = left) => {
  place.write(left as never)
  expect(place.read()).toEqual(usable)
})

test('a token that is too long for a cookie counts for the window, and not the one before', async () => {
  // As browsers do: what is too long changes nothing.
  let jar = ''
  // Holds one cookie at most: a text of 4096 characters or more is ignored, and `Max-Age=0`
  // empties the jar.
  const take = (text: string) => void (text.length < 4096 && (jar = text.includes('Max-Age=0') ? '' : text.split(';')[0]))
  vi.spyOn(document, 'cookie', 'get').mockImplementation(() => jar)
  vi.spyOn(document, 'cookie', 'set').mockImplementation(take)
  const long = { ...token, tokenValue: 'x'.repeat(4096) }
  for (const given of [token, long]) {
    kept.userToken.write(given)
    // Lets the queued clean-up run. For the long token it removes the short one's cookie, which
    // would otherwise be read first.
    await Promise.resolve()
    expect(kept.userToken.read()).toEqual(given)
  }
  vi.restoreAllMocks()
})

test('the code of a verified mobile is forgotten after 30 days', async () => {
  vi.useFakeTimers()
  const day = 86_400_000
  await verifiedMobile.write('{"mobile":"13800138000"}')
  vi.advanceTimersByTime(29 * day)
  expect(await verifiedMobile.read()).toBe('{"mobile":"13800138000"}')
  vi.advanceTimersByTime(2 * day)
  expect(await verifiedMobile.read()).toBeNull()
  // Reading after the time is up also deletes the record.
  expect(secrets.size).toBe(0)
  vi.useRealTimers()
})

// Only 'a' has `expires`, so only it is wrapped in a record; the list is kept as JSON and the 7 as
// plain text.
test('a value that expires is kept with its time, any other as it is', () => {
  setExpiringStorageValue({ name: 'a', value: { id: 1 }, expires: 60, startTime: 5 })
  setExpiringStorageValue({ name: 'b', value: [1] })
  setExpiringStorageValue({ name: 'c', value: 7 })
  expect(['a', 'b', 'c'].map(getCommonCacheValue)).toEqual(['{"name":"a","value":{"id":1},"expires":60,"startTime":5}', '[1]', '7'])
})
