/*
 * Checks how stars are summed into tabs; without `picmap` the key 有图 is left out, not set to 0.
 */
import { expect, test } from 'vitest'
import { countsOf } from './filters'

test('stars that nobody has given count as none, and what the answer does not tell keeps its number', () => {
  const evaluatemaplist = [
    { productEvaluate: 5, c: 7 },
    { productEvaluate: 1, c: 2 },
  ]
  expect(countsOf({ countmap: { c: 9 }, evaluatemaplist })).toEqual({ 全部: 9, 好评: 7, 中评: 0, 差评: 2 })
})
