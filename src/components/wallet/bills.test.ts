/*
 * Checks billOf with one entry per rule: which amount is shown, its sign, its state in words, and
 * whether it leads to an order. Each row names only the fields that matter and the expected part
 * of the bill.
 */
import { expect, test } from 'vitest'
import type { SmallChangeEntry } from '@/services/wallet/wallet'
import { billOf } from './bills'

/**
 * The defaults are a finished movement of 5 that did not fail. The cast is needed because not all
 * fields are given.
 */
const entry = (changes: Partial<SmallChangeEntry>) =>
  ({
    id: 9,
    type: 22,
    money: 5,
    bmoney: 5,
    status: 1,
    hasFailed: false,
    typeValue: '',
    remark: '',
    payNo: 'P1',
    partner_trade_no: 'P1',
    ...changes,
  }) as SmallChangeEntry

// In the first row 50 coins went to a friend for 45 yuan, so the bill shows 45 and not 50.
test.each<[string, Partial<SmallChangeEntry>, Partial<ReturnType<typeof billOf>>]>([
  ['coins for somebody else cost what was paid', { type: 42, money: -50, bmoney: 45 }, { sign: '-', amount: 45, unit: '元', orderNo: '' }],
  ['a refund that failed moved nothing', { type: 36, hasFailed: true }, { sign: '', state: '退款失败' }],
  ['what came to nothing has no sign', { type: 35, money: 0 }, { sign: '', amount: 0 }],
  ['a purchase leads to its order', { type: 27, money: -8, pay_type: 1 }, { sign: '-', amount: 8, payWay: '微信支付', orderNo: 'P1' }],
  ['a recharge does not', { type: 41, pay_type: 2 }, { unit: '枚', typeLabel: '充值类型', orderNo: '' }],
  ['what is still going on says so', { type: 20, status: 0 }, { state: '退款中', tone: 'warn' }],
  ['an unknown movement is told by its own words', { type: 99, typeValue: '调整', money: -1 }, { title: '调整', sign: '-' }],
])('%s', (_, changes, bill) => expect(billOf(entry(changes))).toMatchObject(bill))
