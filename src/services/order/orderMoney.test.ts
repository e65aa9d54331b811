/*
 * Checks the amounts of an order with coupons, fees and a member's level, and the words for
 * reaching a level. The functions get plain objects and are compared with exact amounts, so a slip
 * in rounding to cents shows up.
 */
import { expect, test } from 'vitest'
import type { MemberLevel } from '../member/member'
import { calculateRealAmount, getCouponAmount, getMbrPayAmount, getMbrSaving, getSrcMbrPayAmount, levelThreshold } from './orderMoney'

const reduction = (couponMoney: number) => ({ mold: 0, couponMoney, discount: 0 })
const deduction = (couponMoney: number) => ({ mold: 1, couponMoney, discount: 0 })
const share = (discount: number) => ({ mold: 2, couponMoney: 0, discount })

// Money comes off before the share: 100 - 20 = 80, of which 9 leaves 72, so 28 is off. Of the
// shares 8 and 9 the 9 counts, and 33.33 × 0.85 is rounded to 28.33, which takes off 5.
test.each([
  ['none', 100, [], 0],
  ['more than the order', 12.5, [deduction(10), deduction(5), reduction(3), share(9)], 12.5],
  ['money first, then the share of the rest', 100, [share(9), reduction(20)], 28],
  ['two shares: the smaller gift', 100, [share(8), share(9)], 10],
  ['a share that does not come out even', 33.33, [share(8.5)], 5],
  ['a reduction above what is left', 30, [deduction(20), reduction(20)], 30],
  ['cents', 0.3, [deduction(0.1)], 0.1],
])('coupons take off %s', (_, amount, coupons, off) => expect(getCouponAmount(amount, coupons)).toBe(off))

// The goods cost 24.8 - 5 = 19.8. Take-away adds 2 for packing and 5 for the way, or just the 2 if
// `fgfee` is 1.
test.each([
  ['take-away', 72, 0, 26.8],
  ['take-away whose way the shop bears', 72, 1, 21.8],
  ['eaten at the shop', 71, 0, 19.8],
])('an order is paid with its fees: %s', (_, way, fgfee, amount) => expect(calculateRealAmount(24.8, 5, way, fgfee, 2, 5)).toBe(amount))

const level = (change: Partial<MemberLevel> = {}) => ({ discount: 8.5, dishesList: [], ...change }) as unknown as MemberLevel
const lines = [
  { product_id: '7', price: 10, number: 2 },
  { product_id: '8', price: 3.33, number: 1 },
]
/**
 * The goods cost 2 × 10 + 3.33 = 23.33, and 85 % of that is 19.83.
 */
const order = {
  way: 71,
  srcPayAmount: 23.33,
  orderList: [{ detail: lines }],
  payAmount: 23.33,
  srcMbrPayAmount: 19.83,
  discountAmount: 0,
  discountMbrFreeAmount: 0,
  fgfee: 0,
  bgfee: 2,
  wm: 5,
}
/**
 * Type 1 holds for take-away only: there 17 + 3.33 = 20.33 is paid, at the shop 19.83.
 */
const withoutTea = level({ dishesList: [{ dishType: 1, dishIds: ['8'] }] })

test.each([
  ['a whole order', 1, level(), 71, 19.83],
  ['a level with half a tenth more', 1, level({ discount: 8.55 }), 71, 19.95],
  ['a level for single dishes only', 0, level(), 71, 23.33],
  ['no level', 1, null, 71, 23.33],
  ['a dish that is left out', 1, withoutTea, 72, 20.33],
  ['the same dish at the shop', 1, withoutTea, 71, 19.83],
])('members pay for the goods: %s', (_, premode, leveInfo, way, amount) =>
  expect(getSrcMbrPayAmount({ premode, leveInfo }, { ...order, way })).toBe(amount),
)

test('a member saves on the goods, and after a coupon on what is left to pay', () => {
  const mbrData = { premode: 1, leveInfo: level() }
  // 30.33 is 23.33 with both fees. The member pays 19.83 + 7, and his saving is counted on the
  // goods alone.
  const brought = { ...order, mbrData, way: 72, payAmount: 30.33 }
  expect([getMbrPayAmount(brought), getMbrSaving(brought)]).toEqual([26.83, 3.5])
  // Once something is taken off, the share applies to what is left: 85 % of 20 is 17.
  const reduced = { ...order, mbrData, payAmount: 20, discountAmount: 3.33 }
  expect([getMbrPayAmount(reduced), getMbrSaving(reduced)]).toEqual([17, 3])
})

// A kind that `upgradeList` does not have needs nothing, whatever the amount; an amount of 0 is
// left out of the text.
test.each([
  [-1, 100, '无门槛'],
  [0, 100, '充值达到100元'],
  [3, 0, '充值或消费'],
])('a level of the kind %i from %i yuan is reached so: %s', (upgradeType, requiredAmount, text) =>
  expect(levelThreshold({ upgradeType, requiredAmount })).toBe(text),
)
