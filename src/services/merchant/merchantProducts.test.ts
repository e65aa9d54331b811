/*
 * Checks what is derived from raw product rows, such as price, specification count and picture,
 * and the sort number of a new label. The functions are called directly, without the fake server.
 */
import { expect, test } from 'vitest'
import { dowithCommonGetPMProductList } from './merchantProducts'
import { createPMSpecLabelRow, type LabelVo } from './productSpecs'

const spec = (aprice: number | null, change = {}) => ({
  specType: 0,
  status: 0,
  invalid: 0,
  priceVo: aprice === null ? null : { aprice },
  ...change,
})

// A price of 0 is passed over for the lowest, yet its specification is counted.
test.each([
  ['the cheapest that has a price counts', [spec(0), spec(12.5), spec(9.9)], 9.9, 3],
  ['one without a price is one all the same', [spec(null)], 0, 1],
  ['what is off the shelf, deleted or a taste is none', [spec(1, { status: 1 }), spec(1, { invalid: 1 }), spec(1, { specType: 1 })], 0, 0],
])('of a product in the list %s', (_, detailList, price, dfSpecCnt) => {
  // Page 3 with 20 rows a page starts at (3 - 1) * 20 + 1 = 41.
  expect(dowithCommonGetPMProductList([{ id: 7, detailList }], 20, 3)).toMatchObject([{ id: '7', price, dfSpecCnt, index: 41 }])
})

test('a product looks like its first picture, whatever the format of that', () => {
  expect(dowithCommonGetPMProductList([{ photos: 'a.gif,b.jpg' }], 20, 1)[0].photo).toMatch(/a\.gif$/)
})

test('a new label comes behind the others', () => {
  const labels = [1, 4, 2].map(lblSort => ({ lblSort }) as LabelVo)
  // The highest number counts, not the last: 1, 4, 2 give 5.
  expect([labels, []].map(rows => createPMSpecLabelRow('5', 1, rows).lblSort)).toEqual([5, 1])
})
