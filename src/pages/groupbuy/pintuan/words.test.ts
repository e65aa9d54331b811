/*
 * Checks the exact Chinese wording an order gets for its savings, table, hand-over, refunds, draw
 * gifts and rider. Each case builds a partial order with `order`, calls the text functions
 * directly and compares whole strings, so even a changed space fails. Nothing is mounted and no
 * server answers. The time for the gifts is passed in, so their age doesn't depend on the clock.
 */
import { expect, test } from 'vitest'
import { OrderStatus } from '@/services/terms'
import { giftState } from './gifts'
import type { OrderGift } from './load'
import type { GWPayOrderData } from './order'
import { discountsOf, type MbrConsRecord } from './summary'
import { getPOWriteOffStatus, getTableInfo, refundText, riderlessText } from './words'

/**
 * The zeros keep sums from turning into NaN. The cast hides what is left out: `orderList` is
 * undefined unless a case gives it, and calling `some` on it would throw.
 */
const order = (changes: Partial<GWPayOrderData>) =>
  ({
    pay: [],
    giftList: [],
    usedCoupon: 0,
    couponAmount: 0,
    couponMbrAmount: 0,
    freeOrderAmount: 0,
    freeOrderCnt: 0,
    refundAmount: 0,
    ...changes,
  }) as GWPayOrderData

/**
 * Stands in for an order without a discount of its own: only then does its level name appear
 * before 享8.5折. The order may write the discount as 85 or 8.5, and both read the same.
 */
const gold: MbrConsRecord = { level_name: '黄金会员', pre_mode: 1, discount: 8.5 }
const free = { freeOrderAmount: 10, freeOrderCnt: 1 }
// Of 12.5 off, 10 is the free order and 2.5 the level, which is named only if something was still
// paid. In the 充值免单 row the free order counts for what it really took off: 30 - 25 = 5, not 10.
test.each<[string, Partial<GWPayOrderData>, (string | number)[][]]>([
  [
    'a free order and the level of the member',
    { haveSaveDiscount: true, ...free, couponMbrAmount: 12.5, realPayAmount: 3 },
    [['会员优惠', 12.5, '充值免单抵10元+会员等级折扣2.5元']],
  ],
  [
    'nothing left to pay',
    { haveSaveDiscount: true, ...free, couponMbrAmount: 12.5, realPayAmount: 0 },
    [['会员优惠', 12.5, '充值免单抵10元']],
  ],
  [
    'a member price that the order tells',
    { haveSaveDiscount: true, pay: [56], couponMbrAmount: 3, couponMbrDiscount: 85 },
    [['会员优惠', 3, '会员享8.5折']],
  ],
  ['a member price that only the books tell', { pay: [56], couponMbrAmount: 3 }, [['会员优惠', 3, '黄金会员享8.5折']]],
  ['a coupon', { usedCoupon: 1, couponAmount: 5 }, [['用券优惠', 5, '']]],
  [
    'a coupon, and what a member has off',
    { haveSaveDiscount: true, pay: [56], usedCoupon: 1, couponAmount: 5, couponMbrAmount: 3, couponMbrDiscount: 8.5 },
    [
      ['用券优惠', 5, ''],
      ['会员优惠', 3, '会员享8.5折'],
    ],
  ],
  ['a free order that was worth less than it', { ...free, orderAllAmount: 30, realPayAmount: 25 }, [['充值免单', 5, '扣除免单额度10元']]],
  ['the full price', {}, []],
])('what was saved: %s', (_, changes, rows) =>
  expect(discountsOf(order(changes), gold).map(({ title, amount, words }) => [title, amount, words])).toEqual(rows),
)

test.each<[Partial<GWPayOrderData>, string]>([
  [{ table_num: 'A3桌', few: 4 }, '(A3桌,4人)'],
  [{ table_num: '', few: 2 }, '(2人)'],
  [{ table_num: 'A3桌', few: 0 }, '(A3桌)'],
  [{ table_num: '', few: 0 }, ''],
])('at the table: %j', (changes, text) => expect(getTableInfo(order(changes))).toBe(text))

const gift = { giftNum: 2, verNum: 1, refundNum: 0 } as GWPayOrderData['giftList'][number]
/**
 * Both counts come to 4: pending is 2 + 1 + (2 - 1 - 0) with the gift, handed over is 3 + 0 + 1.
 */
const counts = { orderNoWOCnt: 2, orderHaveWOCnt: 3, remainAwardCount: 1, usedAwardCount: 0, giftList: [gift] }
test.each([
  [1, 0, '待核销 x 4', ''],
  [2, 0, '已核销 x 4', ''],
  [4, 0, '退款中', '退款中'],
  [14, 10, '部分退款', '部分退款(实付30元，已退款10元)'],
  [-1, 0, '已过期', ''],
])('state %i with %i back', (orderStatus, refundAmount, text, refund) => {
  const now = order({ ...counts, orderStatus, refundAmount, realPayAmount: 30 })
  expect([getPOWriteOffStatus(now), refundText(now)]).toEqual([text, refund])
})
test('what could not go back was not paid back', () =>
  expect(refundText(order({ orderStatus: 11, isRefundFail: true, refundAmount: 30, realPayAmount: 30 }))).toBe(
    '退款失败(实付30元，退款30元)',
  ))
test('an order that was free has nothing on its way back', () => {
  // Nothing paid and nothing back counts as arrived. The refund is whole because 0 >= 0, which is
  // decided before the undefined `orderList` is read.
  const free = order({ ...counts, orderStatus: 4, refundAmount: 0, realPayAmount: 0 })
  expect([getPOWriteOffStatus(free), refundText(free)]).toEqual(['已退款', '全部退款'])
})

const parcel = { wxtype: 0, companyId: 3 }
/**
 * The gift is judged two days after this date, so 7 days leave time and 1 day has run out.
 */
const ofDraw = { shopId: 3, orderId: 'A', ostatus: 1, hxStatus: 0, hxDays: 7, createDate: new Date('2026-12-20 12:00:00') }
test.each([
  ['where only some get the goods it waits for the draw', {}, { spellType: 8 }, '开奖后可领'],
  ['and then it is there', {}, { spellType: 8, isOpenPrize: true }, '待领取'],
  ['where all get them it need not wait', {}, { spellType: 12 }, '待领取'],
  ['it was fetched', { hxStatus: 1 }, {}, '已领取'],
  ['nobody came in time', { hxDays: 1 }, { isOpenPrize: true }, '已过期'],
  ['it went back with the order', { ostatus: 4 }, {}, '已退款'],
  ['it was cancelled with the order', { ostatus: 3 }, {}, '已取消'],
  ['it comes with goods that are sent', { shopId: 3 }, { ...parcel, spellType: 12 }, ''],
  ['unless another shop has it', { shopId: 5 }, { ...parcel, spellType: 12 }, '待领取'],
  ['and not before the draw gives them', { shopId: 3 }, { ...parcel, spellType: 8 }, '开奖后可领'],
])('the gift of a draw: %s', (_, gift, sub, text) => {
  const bought = order({ orderList: [{ orderId: 'A', wxtype: 1, ...sub }] as GWPayOrderData['orderList'] })
  expect(giftState({ ...ofDraw, ...gift } as OrderGift, bought, new Date('2026-12-22 12:00:00'))).toBe(text)
})

// The refund is checked before the rider's step, so 40 has no say there. Step 50 lies between 30
// and 70, where no text is given.
test.each([
  ['waits for a rider', { orderStatus: OrderStatus.underWay, delivery_status: 20 }, '等待骑手接单中...'],
  ['is on its way', { orderStatus: OrderStatus.shipped, delivery_status: 50 }, ''],
  ['was paid back on its way', { orderStatus: OrderStatus.refunded, delivery_status: 40 }, '商家已退款'],
])('a take-away order that %s', (_, changes, text) => expect(riderlessText(order(changes))).toBe(text))
