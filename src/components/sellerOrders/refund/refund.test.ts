import { expect, test } from 'vitest'
import { choiceOf, isRefunded } from './refund'

const row = (orderId: string, spellType: number, allCnt: number) => ({ orderId, productId: '1', name: '套餐', price: 8, spellType, allCnt })

test.each([
  ['all that was bought', [row('A', 17, 1), row('B', 16, 6)], [1, 6], [1, 6], 4],
  ['a piece less', [row('A', 17, 1), row('B', 16, 6)], [1, 5], [1, 5], 14],
  ['everything but the goods of a draw', [row('A', 17, 2), row('B', 14, 1)], [2, 1], [2], 14],
  ['one of two', [row('A', 17, 2), row('B', 17, 1)], [0, 1], [1], 14],
])('%s is paid back', (_, goods, counts, sent, stat) => {
  const choice = choiceOf(goods, counts)
  expect([choice.lines.map(({ num }) => num), choice.stat]).toEqual([sent, stat])
})

test.each([
  [1, 18, true],
  [14, 0, true],
  [11, 18, false],
  [2, 0, false],
])('an order in state %i with ￥%i back: %s', (orderStatus, refundAmount, is) => expect(isRefunded({ orderStatus, refundAmount })).toBe(is))
