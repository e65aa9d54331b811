/*
 * Pins down how loose server values become texts, numbers and ids. Most readers go through
 * `isNull` first, so its idea of "nothing" decides what turns into an empty text or 0.
 */
import { expect, test } from 'vitest'
import {
  getDBColDecimal,
  getDBColInt,
  getDBColIntDecimal,
  getDBColStr,
  getLocationDistance,
  idOf,
  isNotNull,
  isNull,
  replaceEmptyStrByNull,
} from './values'

test.each([null, undefined, '', ' \n', ' null ', 'undefined', [], {}])('%j is nothing', value => {
  expect(isNull(value)).toBe(true)
  expect(isNotNull(value)).toBe(false)
  expect(getDBColStr(value)).toBe('')
})

// A record with a key counts even if the value is undefined. Dates and files have no keys of their
// own but aren't plain records.
test.each([0, false, 'nullable', [0], { id: undefined }, new Date(), new File([], 'photo.png')])('%j is a value', value =>
  expect(isNull(value)).toBe(false),
)

// A text becomes a number only if that number writes back as the same text: 007 would return as 7.
test.each([
  ['a text that is a number is that number', '3008', 3008],
  ['a number that is too long stays a text', '1790123456789012345', '1790123456789012345'],
  ['letters stay', 'P-17', 'P-17'],
  ['so do leading noughts', '007', '007'],
  ['what is missing is no id', null, 0],
])('the id of a record: %s', (_, value, id) => expect(idOf(value)).toBe(id))

test('a page is not walked to see that it is there', () => {
  const page: Record<string, unknown> = {
    get rows() {
      throw new Error('read')
    },
  }
  // The loop back to itself would break anything that walks or serializes the value; only its keys
  // are counted.
  page.self = page
  expect(isNull(page)).toBe(false)
})

// Whole numbers are cut towards zero, so -3.9 gives -3 and not -4.
test.each([
  ['12', 12, 12],
  [' 3.456 ', 3, 3.46],
  [-3.9, -3, -3.9],
  ['0.0000001', 0, 0],
  ['', 0, 0],
  [undefined, 0, 0],
  ['letters', 0, 0],
  [Infinity, 0, 0],
])('%j as a number of the server', (value, int, decimal) => {
  expect(getDBColInt(value)).toBe(int)
  expect(getDBColDecimal(value, 2)).toBe(decimal)
})

test('cents become yuan', () => expect(getDBColIntDecimal('1999', 2)).toBe(19.99))

test('empty texts become null at every depth, in the value itself', () => {
  const shop = { name: '', open: 0, staff: [{ phone: '', tags: ['', 'a'] }], since: null }
  expect(replaceEmptyStrByNull(shop)).toBe(shop)
  expect(shop).toEqual({ name: null, open: 0, staff: [{ phone: null, tags: [null, 'a'] }], since: null })
})

test('Shenzhen to Guangzhou is about 104 km', () => {
  // With 0 digits the result may differ from 104.4 by less than 0.5 km.
  expect(getLocationDistance(22.5431, 114.0579, 23.1291, 113.2644) / 1000).toBeCloseTo(104.4, 0)
})
