/*
 * Checks the words and signs of the wallet's ledgers: movements of coins, receipts, the numbers in
 * a remark and the names of refunds. Most entries are built from one recharge, with the people or
 * single fields replaced.
 */
import { expect, test } from 'vitest'
import type { CoinLedgerEntry, SmallChangeEntry } from '@/services/wallet/wallet'
import { coinMovementOf } from './coinMovements'
import { snlistOf, stateOf } from './envelopes'
import { receiptWords } from './receipt'

const me = 99
/**
 * 50 coins that cost 45.5: the amounts differ so that a test notices if one is taken for the
 * other.
 */
const recharge = { type: 34, remark: '', typeValue: '充值购物币', createDate: '', money: 50, bmoney: 45.5 }
const [mine, friends] = [
  { userId: me, contact: 'B' },
  { userId: 7, contact: 'A' },
]
/**
 * The b fields are the person who paid. An id of 0 means that no other person did.
 */
const paidBy = (buserId: number, bcontact: string) => ({ buserId, bcontact })

test.each([
  ['for himself', { ...mine, ...paidBy(0, '') }, '自己充', '', undefined],
  ['by a friend', { ...mine, ...paidBy(7, 'A') }, '他人充（A|7）', '', undefined],
  ['for a friend', { ...friends, ...paidBy(me, 'B') }, '充他人（A|7）', '已用45.50元', 7],
  ['for a friend, told as what has gone', { ...friends, ...paidBy(me, 'B'), money: -50 }, '充他人（A|7）', '已用45.50元', 7],
  ['between others', { ...friends, ...paidBy(8, 'C') }, '充值购物币', '', undefined],
])('a recharge %s', (_, people, title, note, receiverId) => {
  const entry = { ...recharge, ...people } as CoinLedgerEntry
  // The amount is +50.00 in every row, even where money is -50, because coins that somebody paid
  // for are not counted as taken back.
  expect(coinMovementOf(entry, me)).toMatchObject({ title, note, receiverId, amount: '+50.00' })
})
// With bmoney 0 and no payer, a negative recharge does count as taken back. Type 52 has no label
// of its own, so its title is the server's typeValue.
test.each([
  [{ type: 33, remark: '自动兑换' }, '自动兑换', '+5.00'],
  [{ type: 33, remark: '' }, '手动兑换', '+5.00'],
  [{ type: 33, money: -5 }, '兑换退回', '-5.00'],
  [{ type: 34, money: -5, bmoney: 0 }, '自己充', '-5.00'],
  [{ type: 35, money: 5 }, '购物币支付', '-5.00'],
  [{ type: 36, money: -5 }, '购物币退款', '+5.00'],
  [{ type: 52 }, '充值购物币', '+5.00'],
])('another movement of coins: %o', (change, title, amount) => {
  expect(coinMovementOf({ ...recharge, money: 5, ...mine, ...change } as CoinLedgerEntry, me)).toMatchObject({ title, amount })
})

test('who has paid comes first in the words of a receipt, whoever passes it on', () => {
  const entry = { ...recharge, ...friends, ...paidBy(me, 'B') } as CoinLedgerEntry
  expect(receiptWords(entry)).toContain('B给A成功充值50枚购物币')
  expect(receiptWords({ ...entry, buserId: 0 })).toContain('A已经成功充值')
})

// At most four numbers are shown. In the second row the empty piece is skipped but still counted,
// hence the dots after only two.
test.each([
  ['5-101,102,103,104,105', '101,102,103,104...'],
  ['5-101,,102', '101,102...'],
  ['5-101,102', '101,102'],
  ['红包', ''],
])('of the numbers in %s a few are shown', (remark, shown) => expect(snlistOf(remark)).toBe(shown))

// A linkNo of 0 marks a direct purchase, otherwise ptype decides on the prefix. Type 36 keeps the
// server's word whatever its linkNo.
test.each([
  [{ type: 32, linkNo: 0 }, '直购退款'],
  [{ type: 32, linkNo: 12, ptype: 4 }, '退款'],
  [{ type: 32, linkNo: 12, ptype: 1 }, '抽红包退款'],
  [{ type: 36, linkNo: 0 }, '退款'],
])('money back for %o', (entry, said) => expect(stateOf('refunds', { typeValue: '退款', ...entry } as SmallChangeEntry)).toBe(said))
