/*
 * Sends raw rows through the product reader and checks the prize texts made from them, first
 * joined to one string, then as separate parts.
 */
import { expect, test } from 'vitest'
import { getGWDescribe, plainText } from './gwDescribe'
import { dowithCommonGetGWProductList } from './gwProductRow'

const product = (row: Record<string, unknown>) => dowithCommonGetGWProductList({ rspCode: 0, data: [row] })[0]

// 1.1 + 2.2 shows the rounding to two places; a bare sum would print 3.3000000000000004. In the
// second row the money is 0, so its piece and the plus sign after it are left out.
test.each<[string, Parameters<typeof getGWDescribe>[0], Record<string, unknown>]>([
  ['3.3购物币', 0, { mark: 3, big_red_money: 1.1, big_red_money_b: 2.2 }],
  ['10枚+保温杯', 0, { bigType: 2, bigShoppingCoin: 10, bigPrizeName: '保温杯' }],
  ['', 0, { bigType: 2 }],
  ['优惠券', 0, { bigType: 3 }],
  ['2元', 1, { small_red_money: 2, red_set: 1 }],
  ['最少2元', 10, { small_red_money: 2, red_set: 1 }],
  ['', 10, { mark: 3, red_set: 1 }],
  ['抽菜品', 3, { bigType: 4 }],
  ['', 3, { bigType: 2 }],
  ['5枚', 20, { actualAmount: 5 }],
  ['', 20, { virtualType: 1 }],
  ['一张', 20, { virtualType: 1, couponId: '8' }],
])('the prize “%s” of kind %i', (text, kind, row) => expect(plainText(getGWDescribe(kind, product(row)))).toBe(text))

test('the template sets off amounts, never what a merchant has typed', () => {
  const parts = getGWDescribe(0, product({ bigType: 2, big_red_money: 5, bigPrizeName: '<img src=x>' }))
  expect(parts.filter(({ isStrong }) => isStrong)).toEqual([{ text: '5', isStrong: true }])
  // The name stays a part of its own, exactly as typed and without `isStrong`.
  expect(parts.at(-1)).toEqual({ text: '<img src=x>' })
})
