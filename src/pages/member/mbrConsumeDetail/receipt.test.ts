/*
 * Changes a few fields of one dinner per row and reads the receipt by its labels. The dinner was
 * paid from stored value: 50 came down to 42.5, which makes the 7.50 that the level took off.
 */
import { expect, test } from 'vitest'
import type { MemberConsumeRecord } from '@/services/member/memberRecords'
import { consumptionTitle, receiptOf } from './receipt'

const dinner = {
  business_type: 2,
  way: 71,
  odtype: 2,
  pay: 56,
  amount: 50,
  damount: 42.5,
  payamount: 42.5,
  yh: 0,
  level_name: '黄金会员',
  pre_mode: 1,
  discount: 8.5,
  free_order_cnt: 0,
  free_order_amount: 0,
  payTime: '2026-12-01 18:20',
  payNo: 'T1',
} as MemberConsumeRecord
/**
 * Turns the pairs into an object, so a row can name just the labels it cares about. The order of
 * the lines is not checked.
 */
const facts = (change: object) => Object.fromEntries(receiptOf({ ...dinner, ...change }))

// With nothing paid, 42.5 is what the free order had to cover: a limit of 30 takes off 30.00, one
// of 100 only 42.50. With another `pay` the line of the level is gone although the amounts still
// differ.
test.each([
  ['the discount of a level has its name', {}, { 会员优惠: '黄金会员享8.5折 -￥7.50', 支付方式: '会员储值支付' }],
  ['a level without a name of its own', { level_name: '会员' }, { 会员优惠: '普通会员享8.5折 -￥7.50' }],
  ['only stored value brings it', { pay: 5, yh: 3 }, { 订单优惠: '-￥3.00', 支付方式: '余额支付' }],
  ['what else was taken off is told beside it', { yh: 5 }, { 会员优惠: '黄金会员享8.5折 -￥7.50', 订单优惠: '-￥5.00' }],
  [
    'a free order takes off what there was to pay, up to its limit',
    { payamount: 0, free_order_cnt: 1, free_order_amount: 30 },
    { 会员优惠: '黄金会员享8.5折 -￥7.50', 充值免单: '扣除免单额度30元 -￥30.00' },
  ],
  ['and no more than that', { payamount: 0, free_order_cnt: 1, free_order_amount: 100 }, { 充值免单: '扣除免单额度100元 -￥42.50' }],
  ['a refund', { business_type: 4 }, { 退款金额: '￥50.00', 退款时间: '2026-12-01 18:20' }],
])('%s', (_, change, expected) => expect(facts(change)).toMatchObject(expected))

test('a refund names no way of paying', () => expect(facts({ business_type: 4 })).not.toHaveProperty('支付方式'))

// The first row is 外卖 by its `way`, and the other two are told apart by `odtype`.
test.each([
  [{ way: 72, odtype: 1, business_type: 2 }, '会员消费-外卖 消费'],
  [{ way: 71, odtype: 6, business_type: 4 }, '会员消费-收银机 退款'],
  [{ way: 71, odtype: 2, business_type: 5 }, '会员消费-到店 免单'],
])('%o is called %s', (record, title) => expect(consumptionTitle(record)).toBe(title))
