/*
 * Feeds rows as the server sends them through readSpecs and checks what becomes of them, then
 * which specification and labels are chosen at first. The rows name only the fields that matter,
 * and the rest falls back to the product or to empty values.
 */
import { expect, test } from 'vitest'
import { firstChoice, readSpecs, withLabelsChecked } from './specs'

const product = { type: 12, spellGroupPrice: 99, photo: 'https://shop/own.png' }

test.each([
  [
    'numbers that come as texts',
    { id: '7', spellprice: '12.50', ckstock: '1', stock: '3' },
    { productDetailId: 7, spellGroupPrice: 12.5, stock: 3 },
  ],
  ['two attributes', { attributeOne: ' 大份 ', attributeTwo: '加辣' }, { specs: '大份 加辣' }],
  ['only the second attribute', { attributeOne: null, attributeTwo: '加辣' }, { specs: '加辣' }],
  ['no price of its own', { spellprice: '0.00' }, { spellGroupPrice: 99 }],
  ['a video before the picture', { photos: 'http://a/1.mp4,http://a/2.JPG' }, { photo: 'http://a/2.JPG' }],
  ['the picture that stands for none', { photos: 'http://a/images/dnewsimg.png' }, { photo: product.photo }],
  ['null for everything', { spec_type: null, photos: null, labels: null }, { specs: '', photo: product.photo, labels: [], ckstock: 0 }],
])('reads %s', (_, row, expected) => expect(readSpecs([row], product).specs).toMatchObject([expected]))

// The 5 of the row is ignored for type 3, and the product's 99 stands.
test('what new users get has one price', () => {
  expect(readSpecs([{ spellprice: 5 }], { ...product, type: 3 }).specs[0].spellGroupPrice).toBe(99)
})

// Both rows are groups of labels, so the product itself is the one specification, with id 0. The
// group without labels is dropped, and so is the null among the labels.
test('a product without specifications is sold itself, with its labels', () => {
  const rows = [
    { id: 2, spec_type: '1', attributeOne: '口味', labels: [{ id: '4', lblname: '微辣', lblsingle: '1', lblprice: '0.5' }, null] },
    { id: 3, spec_type: 1, labels: [] },
  ]
  const { specs, groups } = readSpecs(rows as never, product)
  expect(specs).toMatchObject([{ productDetailId: 0, spellGroupPrice: 99, photo: product.photo }])
  expect(groups).toMatchObject([{ specs: '口味', isSingleSel: true, labels: [{ lblid: 4, lblprice: 0.5, lblsingle: 1 }] }])
})

// A wanted id of 0 means none. The expected index counts in the full list, sold out rows included.
test.each([
  ['the cheapest, of equal ones the first', 0, [{ spellprice: 3 }, { spellprice: 2 }, { spellprice: 2 }], 1],
  ['not the cheapest when that is sold out', 0, [{ spellprice: 3 }, { spellprice: 2, ckstock: 1, stock: 0 }], 0],
  ['the cheapest when all are sold out', 0, [3, 2].map(spellprice => ({ spellprice, ckstock: 1 })), 1],
  [
    'the wanted one',
    8,
    [
      { id: 7, spellprice: 2 },
      { id: 8, spellprice: 3 },
    ],
    1,
  ],
  [
    'the cheapest when the wanted one is gone',
    9,
    [
      { id: 7, spellprice: 3 },
      { id: 8, spellprice: 2 },
    ],
    1,
  ],
])('chooses first %s', (_, wanted, rows, index) => expect(firstChoice(readSpecs(rows, product).specs, wanted)).toBe(index))

// Label 3 costs less than label 2 but isn't one that has to be chosen, so 2 is checked. Any wanted
// id switches this default off in every group.
test.each([
  ['the cheapest of those that one is needed of', [], [2]],
  ['the wanted ones alone', [3, 4], [3, 4]],
])('checks %s', (_, wanted, checked) => {
  const needed = [
    { id: 1, lblsingle: 1, lblprice: 2 },
    { id: 2, lblsingle: 1, lblprice: 1 },
    { id: 3, lblsingle: 0, lblprice: 0 },
  ]
  const { groups } = readSpecs(
    [
      { spec_type: 1, labels: needed },
      { spec_type: 1, labels: [{ id: 4 }] },
    ],
    product,
  )
  const labels = withLabelsChecked(groups, wanted).flatMap(group => group.labels)
  expect(labels.filter(label => label.checked).map(({ lblid }) => lblid)).toEqual(checked)
})
