/*
 * Puts the draw rules to tables of type, linkNo and period state; they are pure functions, so
 * nothing is set up. The first table asks three rules about one situation and shows where they
 * part, the others cover an instant draw's result and a full group.
 */
import { expect, test } from 'vitest'
import { checkIsRealOpenPrize, checkSecondRefreshGWData, getIsCanWriteOff, getIsOpenPrize, getIsRealOpenPrize } from './drawState'

// type, linkNo, period state → drawn, drawn or without a draw for the goods, may be written off
test.each([
  ['a direct purchase', 12, 0, 0, true, true, true],
  ['a full group that waits', 12, 11, 0, false, true, true],
  ['goods that wait for the draw', 8, 11, 0, false, false, false],
  ['goods after the draw', 8, 11, 2, true, true, true],
  ['goods that are there before the draw', 7, 11, 0, false, true, true],
  ['a dissolved period', 8, 11, 3, false, false, false],
  ['an instant draw', 14, 11, 0, true, true, true],
  ['coins with a draw, never goods', 19, 11, 2, true, true, false],
])('%s', (_, type, linkNo, state, isDrawn, hasGoods, canWriteOff) => {
  expect(getIsRealOpenPrize(type, linkNo, state)).toBe(isDrawn)
  // The fourth argument is ignored. `true` picks the branch in which only goods that depend on the
  // draw wait: type 12 in state 0 gives true here and false above.
  expect(getIsOpenPrize(type, linkNo, state, 0, true)).toBe(hasGoods)
  expect(getIsCanWriteOff(type, linkNo, state)).toBe(canWriteOff)
})

// linkNo 11 with zeros for free orders and state rules out the general conditions, so what was
// brought decides.
test.each([
  ['nothing yet', 14, 0, 0, 0, null, false],
  ['a paid prize', 14, 2, 0, 0, null, true],
  ['the big prize', 14, 0, 1, 0, null, true],
  ['money', 18, 0, 0, 0.5, null, true],
  ['goods', 18, 0, 0, 0, [{ id: 1 }], true],
  ['an empty list of goods', 18, 0, 0, 0, [], false],
  ['money in a draw that is not instant', 12, 0, 0, 5, null, false],
])('an instant draw shows by what it has brought: %s', (_, type, paid, big, money, goods, isThere) =>
  expect(checkIsRealOpenPrize(type, 11, 0, 0, paid, big, money, goods)).toBe(isThere),
)

// Without the check for a size above 0, 0 joined of 0 would count as full.
test.each([
  ['full', 12, 10, 10, true],
  ['not full', 12, 10, 9, false],
  ['without a size', 12, 0, 0, false],
  ['drawn at once', 14, 10, 10, false],
])('a group that is %s', (_, type, size, joined, isDue) => expect(checkSecondRefreshGWData(type, 11, 0, size, joined)).toBe(isDue))
