import { expect, test } from 'vitest'
import { checkIsRealOpenPrize, getIsCanWriteOff, getIsRealOpenPrize } from './drawState'

// type, linkNo, period state → drawn, may be written off
test.each([
  ['a direct purchase', 12, 0, 0, true, true],
  ['a full group that waits', 12, 11, 0, false, true],
  ['goods that wait for the draw', 8, 11, 0, false, false],
  ['goods after the draw', 8, 11, 2, true, true],
  ['a dissolved period', 8, 11, 3, false, false],
  ['an instant draw', 14, 11, 0, true, true],
  ['coins with a draw, never goods', 19, 11, 2, true, false],
])('%s', (_, type, linkNo, state, isDrawn, canWriteOff) => {
  expect(getIsRealOpenPrize(type, linkNo, state)).toBe(isDrawn)
  expect(getIsCanWriteOff(type, linkNo, state)).toBe(canWriteOff)
})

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
