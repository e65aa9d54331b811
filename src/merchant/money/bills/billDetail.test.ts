/*
 * Checks how a bill's fees are split into the shop's income and the remaining lines, and how the
 * payer is put into words.
 */
import { expect, test } from 'vitest'
import { breakdownOf, payerOf } from './billDetail'

const fee = (feeType: number, amount: number) => ({
  feeType,
  amount,
  feeTypeName: '',
  direction: 2,
  incomes: [],
  serviceFees: [],
})

// Each amount is its type plus 0.1, so 21.2 can be traced to 1.1 and 20.1. Type 1 is left out of
// the lines; 4 and 20 keep their order because the sort is stable.
test('what a shop has got is its settlement and what gifts have brought; the other fees stand in their order', () => {
  const { realAmount, lines } = breakdownOf({ fees: [3, 4, 20, 2, 1, 5].map(type => fee(type, type + 0.1)) })
  expect(realAmount).toBe(21.2)
  expect(lines.map(({ feeType }) => feeType)).toEqual([5, 2, 3, 4, 20])
})

// Empty parts are dropped along with their separator, a `userId` of 0 too. An empty `payeeName`
// gives way to `contact`.
test.each([
  ['a customer', { businessType: 1, contact: '林小鹿', userId: 7 }, '林小鹿 | 7'],
  ['a name alone', { businessType: 1, contact: '林小鹿', userId: 0 }, '林小鹿'],
  ['a cashier', { businessType: 3, contact: '林小鹿', payeeName: '', mobile: '138****0000' }, '林小鹿 | 138****0000'],
])('who has paid: %s', (_, bill, text) => expect(payerOf(bill as Parameters<typeof payerOf>[0])).toBe(text))
