/*
 * Checks which goods a refund sends and with which state, when an order counts as refunded, and
 * when goods handed over meanwhile block a refund.
 */
import { expect, test } from 'vitest'
import { choiceOf, isHandedOver, isRefunded } from './refund'

const row = (orderId: string, spellType: number, allCnt: number) => ({ orderId, productId: '1', name: '套餐', price: 8, spellType, allCnt })

// The state is 4 only if every piece bought goes back, otherwise 14. Goods with a count of 0 and
// those of type 14 are left out of the lines.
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

/**
 * Three pieces were bought, `hxCnt` of them handed over. With 2 chosen, a rise from 1 to 2 leaves
 * only 1, too few; with 1 chosen, that still suffices.
 */
const line = (hxCnt: number) => [{ orderId: 'A', productId: '1', allCnt: 3, hxCnt }]
test.each([
  ['nothing has happened', 2, 1, 1, false],
  ['the other counter has handed over one of those that were chosen', 2, 1, 2, true],
  ['it has handed over one that was not chosen', 1, 1, 2, false],
  ['the buyer had them already when they were chosen', 3, 3, 3, false],
])('goods are kept from a refund when they went out meanwhile: %s', (_, num, then, now, is) =>
  expect(isHandedOver([{ orderId: 'A', productId: '1', num }], line(then), line(now))).toBe(is),
)
