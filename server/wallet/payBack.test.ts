/*
 * Checks what comes back to a buyer after a lost draw, and what a shop is left with after prizes
 * and refunds. Orders are put into a new state with keep, and the ledgers are then read by the
 * order's payNo. Where a refund is to count for the shop, bookSale has to come first, because
 * bookRefund books nothing without a sale. Prices and ledger money are in yuan, while prizes,
 * refunds and totalOf are in cents.
 */
import { beforeEach, expect, test } from 'vitest'
import { shareOf } from '@/core/money'
import { FundFeeType, PayMeans, SettlementMode, Way } from '@/services/terms'
import { settlementOf } from '../data/settlements'
import { join } from '../groupbuy/periods'
import { offers } from '../groupbuy/offers'
import { createState } from '../history'
import { keep, lineOf } from '../order/orders'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { bookPrize, bookRefund, bookSale, entriesFor, totalOf } from './shopLedger'
import { draw } from '../testing/buying'

const userId = 1028846
let state: State
// Orders, entries and a replaced luck hang on the state, so a new one keeps them out of the next
// test.
beforeEach(() => void (state = createState()))

test('a few cents that four have paid belong to nobody below 0', () => {
  // Four neighbouring quarters of 2 cents: some must come to 0, but none may go below it, and
  // together they still make 2.
  const shares = [0, 1, 2, 3].map(at => shareOf(2, [at, at + 1, 4]))
  expect([Math.min(...shares), shares.reduce((sum, share) => sum + share)]).toEqual([0, 2])
})

test.each<[string, Partial<OrderRow>, number[]]>([
  ['coins', { pay: PayMeans.coins, payamount: 7 }, [0, 7, 0]],
  ['stored value, at the price of a member', { pay: PayMeans.stored, payamount: 9.9 }, [0, 0, 9.9]],
  ['WeChat and coins', { pay: PayMeans.wechat, payamount: 5, coinsAmount: 2.5 }, [5, 2.5, 0]],
])('who loses a draw for goods gets back what he has paid, whatever they cost: paid with %s', (_, paid, back) => {
  const product = offers(state).find(({ type }) => type === 8)!
  const { companyId, spellprice, sid } = product
  const order = keep({ userId, companyId, periodsid: sid, lines: [lineOf(product, 1, spellprice)], ...paid }, state, new Date())
  const place = join(product, order, state)
  // The first ones win.
  state.luck = () => 0
  draw(product, state)
  // A purse without an entry counts as 0. WeChat money is expected in the purse here, not outside:
  // 5 and 2.5 in coins make a retmoney of 7.5.
  const returned = (['purse', 'coins', 'stored'] as const).map(
    purse => state[purse].find(({ partner_trade_no, type }) => partner_trade_no === order.payNo && [32, 36].includes(type))?.money ?? 0,
  )
  expect([place.win, place.retmoney, ...returned]).toEqual([0, back.reduce((sum, money) => sum + money), ...back])
})

test.each([
  ['cash', PayMeans.purse, 0],
  ['stored value, which the shop has had since it was stored', PayMeans.stored, 0],
])('who wins back what he has paid costs the shop no more than that: %s', (_, pay, left) => {
  const product = offers(state).find(({ type, companyId }) => type === 4 && settlementOf(companyId).mode === SettlementMode.percentage)!
  const { companyId, spellprice, sid } = product
  const terms = { userId, companyId, periodsid: sid, lines: [lineOf(product, 1, spellprice)], pay, payamount: spellprice }
  const order = keep(terms, state, new Date())
  // Books nothing for stored value, so that case has to reach 0 without any income to set against
  // the prize.
  bookSale([order], state)
  const place = join(product, order, state)
  // The last one wins.
  state.luck = () => 0.99
  draw(product, state)
  const entries = entriesFor(order.payNo, state)
  // The service fee is left out, as it would hide whether income and what was given back cancel
  // out.
  expect([place.retmoney, totalOf(entries) - totalOf(entries, FundFeeType.service)]).toEqual([spellprice, left])
})

const soldAt = (mode: number, pay: string, more: Partial<OrderRow> = {}) => {
  const product = offers(state).find(({ companyId }) => settlementOf(companyId).mode === mode)!
  const { companyId } = product
  // Whatever is passed in more comes last and replaces these defaults.
  const order = keep({ userId, companyId, pay, payamount: 20, lines: [lineOf(product, 1, 20)], ...more }, state, new Date())
  bookSale([order], state)
  return order
}

test('what the platform pays to a winner it pays once, also when his goods are paid back', () => {
  const order = soldAt(SettlementMode.guaranteed, PayMeans.purse)
  bookPrize(order, false, 300, state)
  bookRefund(order, '', 2000, state)
  // The prize of 300 cents appears only under borne, as -3 yuan, and leaves fees empty, so the
  // refund just has to cancel the shop's income.
  const entries = entriesFor(order.payNo, state)
  expect([entries.flatMap(({ borne }) => borne), totalOf(entries)]).toEqual([[{ feeType: FundFeeType.prizes, amount: -3 }], 0])
})

test.each(Object.values(SettlementMode))(
  'a shop that had the money before pays what is won with it, and no refund: settlement %i',
  mode => {
    const order = soldAt(mode, PayMeans.stored)
    bookPrize(order, false, 300, state)
    // Without a sale there is no entry with paid above 0, so this returns early and only the prize
    // of -300 remains.
    bookRefund(order, '', 2000, state)
    expect(totalOf(entriesFor(order.payNo, state))).toBe(-300)
  },
)

test.each<[string, number[], Partial<OrderRow>, number]>([
  ['whole before a rider has it', [2000], { deliveryStatus: 20 }, 0],
  ['whole in two steps', [500, 1500], {}, 0],
  ['in part', [500], {}, 1500 - 300],
  ['when a rider is on his way', [2000], { deliveryStatus: 30 }, -300],
])('a shop pays for the way of what was brought, unless all is paid back before it has begun: %s', (_, refunds, delivery, left) => {
  const order = soldAt(SettlementMode.percentage, PayMeans.wechat, { way: Way.brought, exfee: 3, ...delivery })
  // Each refund is measured against what is still left: after 500 of 2000, the 1500 is the whole
  // rest and brings the 300 for delivery back. A refund of 500 alone leaves 2000 - 500 - 300 =
  // 1200.
  for (const amount of refunds) bookRefund(order, '', amount, state)
  const entries = entriesFor(order.payNo, state)
  expect(totalOf(entries) - totalOf(entries, FundFeeType.service)).toBe(left)
})
