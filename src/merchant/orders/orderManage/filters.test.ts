/*
 * Checks what a chosen filter asks of the server and which states it offers. Filters come from
 * filterFor or are spread over `everything`, and a field left at -1 has to be missing from the
 * request.
 */
import { expect, test } from 'vitest'
import { askedBy, everything, filterFor, statesOf } from './filters'

test.each([
  ['from the console', filterFor(0, 0), {}],
  ['from what was handed over', filterFor(1, 1), { orderCategory: 5, orderStatus: 3 }],
  ['reserved for tomorrow', { ...everything, orderType: 1, secondType: 6, orderStat: 6 }, { orderCategory: 6, orderStatus: 6 }],
  ['any order in the shop', { ...everything, orderType: 1, sort: 3 }, { orderCategory: 1, sortType: 3 }],
])('orders %s', (_, filter, asked) => expect(askedBy(filter)).toEqual(asked))

test('a bill that was paid has one number at the till and another at the tables', () => {
  const numberOf = (orderType: number, secondType: number) =>
    statesOf({ ...everything, orderType, secondType })?.find(({ text }) => text === '已结账')?.value
  // The last one is undefined because `states` has no list under 4: until a second type is chosen,
  // the lookup falls back to orderType.
  expect([numberOf(3, -1), numberOf(4, 7), numberOf(4, 8), numberOf(4, -1)]).toEqual([17, 12, 12, undefined])
})
