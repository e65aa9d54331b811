/*
 * Pins the wording merchants read about an order, from titles and discounts to stamps. Some cases
 * pass a bare literal with just the fields a function reads; the others build a raw order with
 * `detailOf` and send it through the real `sellerOrderOf`, so they also depend on how that maps
 * the server's fields.
 */
import { expect, test } from 'vitest'
import { sellerOrderOf } from '@/services/merchant/sellerOrder'
import { codeSize, doneTime, doneTitle, drawText, expiredTitle, factsOf, memberDiscount, pendingTitle, settledText, stampOf } from './texts'

const counts = { allCnt: 3, noHXCnt: 1, hxCnt: 2, inValidCnt: 1 }
/**
 * Counts that reach `allCnt` switch the titles from numbers to words; `pendingTitle` has no such
 * wording and is left out.
 */
const all = { allCnt: 3, noHXCnt: 0, hxCnt: 3, inValidCnt: 3 }
test('titles name a part by its numbers, and the whole in words', () => {
  expect([pendingTitle, doneTitle, expiredTitle].map(title => title(counts))).toEqual(['待核销（1/3）', '已核销（2/3）', '已失效（1/3）'])
  expect([doneTitle, expiredTitle].map(title => title(all))).toEqual(['已全部核销', '核销码已失效，有效期内未核销'])
})

/**
 * The 5 is the whole saving. A free order worth 3.2 leaves 5 - 3.2 = 1.8 for the level, while one
 * worth 5 leaves nothing, so the level part drops out.
 */
const member = { levelName: '', freeOrderCnt: 0, freeOrderAmount: 0, memberDiscountAmount: 5, memberDiscountRate: 9.5 }
test.each([
  ['no name', {}, '普通会员享9.5折 -￥5'],
  ['a level', { levelName: '黄金会员' }, '黄金会员享9.5折 -￥5'],
  ['a free order', { freeOrderCnt: 1, freeOrderAmount: 5 }, '- ¥ 5 （充值免单抵5元）'],
  ['a free order and the level', { freeOrderCnt: 1, freeOrderAmount: 3.2 }, '- ¥ 5 （充值免单抵3.2元+会员等级折扣1.8元）'],
])('what a member saves with %s', (_, change, text) => expect(memberDiscount({ ...member, ...change })).toBe(text))

const rowOf = (row: object) => ({ orderId: 'A', productId: 1, num: 1, goodsNum: 1, redeemStatus: 2, ...row })
/**
 * `order` is spread last, so a case can override any default, but a `goodsInfo` in it would
 * replace the rows.
 */
const detailOf = (order: object, ...rows: object[]) =>
  sellerOrderOf({
    odtype: 2,
    way: 71,
    orderStatus: 1,
    createDate: '2026-12-01 12:00:00',
    goodsInfo: { redeemed: rows.map(rowOf) },
    ...order,
  })

test.each([
  ['none yet', {}, '待开奖'],
  ['money and coins', { periodsNum: 2, redmoney: 1.1, redmoneysm: 0.2, shoppingCoinMoney: 3 }, '已开奖2期红包￥1.3购物币￥3'],
  ['it is sold without one', { spellType: 16 }, ''],
])('the draw of a line: %s', (_, row, text) => expect(drawText(detailOf({}, { spellType: 12, ...row }).payOrderData.goods[0])).toBe(text))

// Two products with the same `hxDate` must count as one time, since `doneTime` answers only for a
// count of exactly 1.
test('one time stands beside the title, several with their rows', () => {
  const [one, other] = ['2026-12-02 09:05:00', '2026-12-03 09:05:00'].map(hxDate => ({ hxDate }))
  expect(doneTime(detailOf({}, one, { ...one, productId: 2 }).payOrderData)).toBe('2026-12-02 09:05:00')
  expect(doneTime(detailOf({}, one, other).payOrderData)).toBe('')
})

// The gift shows 2 - 1 = 1 after its refund. Without a coupon amount the fact is false and
// filtered out, even though 168 was asked and 148 paid.
test('of an order only what there is to say is said', () => {
  const order = { tableNum: 'A8', few: 2, redMoney: 88, amount: 168, payamount: 148, contact: '林小鹿' }
  const gift = { giftName: '酸梅汤', giftNum: 2, refundNum: 1 }
  const prizeInfo = { redeemed: [{ winType: 1, productName: '小龙虾', prizeCount: 1, redeemStatus: 2 }] }
  const facts = Object.fromEntries(factsOf(detailOf({ ...order, prizeInfo, giftInfo: { pendingWriteOffList: [gift] } })))
  expect(facts).toMatchObject({
    桌号人数: '(A8桌,2人)',
    抽中奖品: '红包88元+小龙虾x1',
    赠品: '酸梅汤x1',
    就餐方式: '堂食',
  })
  expect(facts).not.toHaveProperty('用券优惠')
})

// State 14 fits both checks in `settledText`; with `hxCnt` 0 it falls through to the expired one.
test.each([
  [2, { hxCnt: 1, inValidCnt: 0 }, '已核销'],
  [14, { hxCnt: 0, inValidCnt: 1 }, '已过期'],
  [-1, { hxCnt: 0, inValidCnt: 1 }, '已过期'],
  [0, { hxCnt: 0, inValidCnt: 0 }, '未支付'],
])('an order in state %i has nothing to hand over', (orderStatus, numbers, text) =>
  expect(settledText({ orderStatus, ...numbers })).toBe(text),
)

// Lengths 4, 5, 11 and 14 take the first limit that holds them: 4, 6, 13, and none, which gives
// the fallback 8.
test('long codes are written smaller', () =>
  expect(['K201', 'J0660', '12345678901', '12345678901234'].map(codeSize)).toEqual([14, 12, 9, 8]))

// Status 14 alone doesn't say the money arrived: 0 of 30 is back, so the stamp is the one for a
// refund under way.
test.each([
  ['a reservation', { odtype: 1, way: 70 }, '已预约'],
  ['a parcel', { odtype: 1, way: 0 }, ''],
  ['a table that has not paid', { odtype: 7, orderStatus: 0 }, '已下单'],
  ['a cancelled one', { orderStatus: 3 }, '已取消'],
  ['money that is still on its way back', { orderStatus: 14, payamount: 30, refundAmount: 0 }, '退款中'],
])('the stamp of %s', (_, order, stamp) => expect(stampOf(detailOf(order, { redeemStatus: 1 }).payOrderData)).toBe(stamp))
