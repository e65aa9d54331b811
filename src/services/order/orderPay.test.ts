/*
 * Runs the order payment functions on pay codes and amounts and compares the Chinese texts and
 * totals they give. Each payment row goes through `getOrderPayList` once, and both descriptions
 * are built from that one list.
 */
import { expect, test } from 'vitest'
import { getCashOrderPayDescribe, getOrderAmount, getOrderPayAmountDescribe, getOrderPayDescribe, getOrderPayList } from './orderPay'

// A code of fewer than four parts is ignored: '1,1' leaves only the given name and the cash, so
// the 0.2 in coins is not shown. Where the name already covers the balance, 0.1 and 0.2 become one
// 0.3.
test.each([
  ['two means', '1,1,0,0', '', [10, 5, 0], '组合支付(微信+购物币)', '微信￥10+购物币￥5'],
  ['three means', '2,1,1,0', '', [0.1, 0.2, 3], '组合支付(支付宝+购物币+余额)', '支付宝￥0.1+购物币￥0.2+余额￥3'],
  ['nothing but coins', '4,1,0,0', '', [0, 5, 0], '购物币支付', '购物币￥5'],
  ['balance beside coins that are the main means', '6,1,1,0', '', [0, 5, 3], '余额支付', '余额￥3'],
  ['balance in a payment that has only a name', '99,0,1,0', '会员储值', [0.1, 0, 0.2], '会员储值', '会员储值￥0.3'],
  ['an old order with a name', '1,1', '支付宝支付', [0.1, 0.2, 0], '支付宝支付', '支付宝￥0.1'],
  ['nothing paid', '4,0,0,0', '', [0, 0, 0], '零元支付', '零元￥0'],
  ['an order that says nothing', '', '', [10, 0, 0], '', ''],
])('%s', (_, code, name, [cash, coins, balance], means, amounts) => {
  const items = getOrderPayList(code, name, cash, 0, coins, balance)
  expect([getOrderPayDescribe(items), getOrderPayAmountDescribe(items)]).toEqual([means, amounts])
})

test('of several payments at the register the first one counts', () => {
  // 5 lies outside 30 to 34 and is passed over, so 33 decides.
  expect(getCashOrderPayDescribe('5,33,30'.split(','))).toBe('免单')
  expect(getCashOrderPayDescribe([])).toBe('')
})

// Packing 1 and delivery 3 make 20 into 24; `fgfee` 1 drops the 3, and way 71 adds neither.
test.each([
  ['take-away', 72, 0, 24],
  ['take-away that the shop delivers for nothing', 72, 1, 21],
  ['a meal in the shop', 71, 0, 20],
])('%s', (_, way, fgfee, amount) => expect(getOrderAmount(20, way, 1, 3, fgfee, 2)).toBe(amount))
