/*
 * Checks that picture paths survive the way to a full address and back, and that lists are turned
 * into addresses in place.
 */
import { beforeAll, expect, test } from 'vitest'
import { settings } from '@/settings'
import { getArraySysImgUrl, getSysImgUrl, getSysRelativeImgUrl } from './pictures'
import { store } from './store'

const bucket = 'https://pictures.example'
beforeAll(() => {
  store.toggleAPIURL()
  // `settings.objectStorage` is read at each call, so setting it here is early enough.
  Object.assign(settings, { objectStorage: bucket })
})

test.each([
  ['gw_upload/a.png', '/gw_upload/a.png'],
  ['a.png', '/lmv_upload/a.png'],
  [`${bucket}/gw_upload/a.png`, '/gw_upload/a.png'],
  ['https://elsewhere.example/a.png', 'https://elsewhere.example/a.png'],
  ['', ''],
])('a picture stored as "%s" is sent back as "%s", and that shows the same picture', (stored, sent) => {
  const path = getSysRelativeImgUrl(getSysImgUrl(stored))
  expect(path).toBe(sent)
  // A bucket address loses its host on the way back, so it is left out of this comparison.
  if (!stored.startsWith(bucket)) expect(getSysImgUrl(path)).toBe(getSysImgUrl(stored))
})

test('a record without a picture stays without one', () => {
  expect([null, undefined].map(getSysRelativeImgUrl)).toEqual([null, undefined])
})

test('pictures of a list are shown from where they lie', () => {
  // The root is taken from a built address, so the test needn't know the host.
  const root = getSysImgUrl('gw_upload/').replace('/gw_upload/', '')
  expect(getArraySysImgUrl(['a.png', '', null])).toEqual([`${root}/a.png`, '', ''])
})
