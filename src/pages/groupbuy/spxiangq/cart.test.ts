/*
 * Checks that stockFault adds up the cart's lines of one specification before it compares them
 * with the stock.
 */
import { expect, test } from 'vitest'
import { stockFault } from './cart'

const counted = { productDetailId: 11, ckstock: 1, stock: 3 }
test.each([
  ['what is left', counted, 1, undefined],
  ['more than is left', counted, 2, '仅剩3份，购物车里已有2份'],
  ['any number of what the shop does not count', { ...counted, ckstock: 0 }, 9, undefined],
])('a cart with two pieces takes %s', (_, spec, number, fault) => {
  // Specification 11 lies here twice: one more makes 3 of 3, two more make 4.
  const lying = [11, 11, 12].map(detail_id => ({ detail_id, number: 1 }))
  expect(stockFault([spec], { detail_id: 11, number }, lying)).toBe(fault)
})
