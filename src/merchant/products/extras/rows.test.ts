/*
 * Checks withMoved, with each row written as its id and number. In the first case c goes from
 * index 2 to 1 and takes 7, while b gets 9.
 */
import { expect, test } from 'vitest'
import { withMoved } from './rows'

test.each([
  ['places keep their numbers', [3, 7, 9], 2, -1, ['a3', 'c7', 'b9']],
  ['also where these do not rise', [9, 3, 7], 0, 1, ['b9', 'a3', 'c7']],
  ['where two have the same all get new ones', [1, 1, 4], 0, 1, ['b1', 'a2', 'c3']],
] as const)('%s', (_, numbers, index, by, expected) => {
  const rows = numbers.map((sort, at) => ({ id: 'abc'[at], sort }))
  expect(withMoved(rows, 'sort', index, by).map(({ id, sort }) => `${id}${sort}`)).toEqual(expected)
})
