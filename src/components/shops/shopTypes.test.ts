/*
 * Checks the order of the type grid and its limit of nine.
 */
import { expect, test } from 'vitest'
import { typeGrid } from './shopTypes'

test('nine types at most, each main one followed by its own', () => {
  // Sort falls as the id rises, so type 12 comes first, with sort 9.
  const main = Array.from({ length: 12 }, (_, at) => ({ id: at + 1, name: `${at + 1}`, parentid: 0, sort: 20 - at }))
  const below = [3, 1, 2].map(sort => ({ id: 100 + sort, name: `12-${sort}`, parentid: 12, sort }))
  // No main type has the id 99, so this row must not appear.
  const lost = { id: 200, name: 'x', parentid: 99, sort: 0 }
  const names = typeGrid([lost, ...below, ...main]).map(({ name }) => name)
  expect(names).toEqual(['12', '12-1', '12-2', '12-3', '11', '10', '9', '8', '7'])
})
