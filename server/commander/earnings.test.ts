/*
 * Tests the rebate that an inviter gets for a friend's first purchase, from the invitation through
 * booking and release to taking it back. Each test adds a new friend to a fresh state, lets him be
 * invited and buy, and then reads the inviter's list of rebates and the balance of the purse.
 * Rebates are in yuan, balances in cents.
 */
import { beforeEach, expect, test } from 'vitest'
import { LedgerType } from '@/services/terms'
import { newcomer } from '../data/users'
import { earningOperations, payRebates, thankInviter } from './earnings'
import { balanceOf, book } from '../wallet/ledger'
import { giveBack } from '../wallet/payBack'
import { loginOperations } from '../account/login'
import { keep, lineOf } from '../order/orders'
import { offers } from '../groupbuy/offers'
import type { State } from '../state'
import type { OrderRow } from '../rows/orders'
import { createState } from '../history'

const [haining, friend] = [1020017, 1040001]
let state: State
beforeEach(() => {
  state = createState()
  state.users.push(newcomer(friend, '13912345678'))
})

const ask = (operation: string, userId: number, params = {}) =>
  ({ ...earningOperations, ...loginOperations })[operation].answer({ params, userId, body: {}, channel: 'personal', rows: 0 }, state)
const invite = (shareUserId: number, userId = friend) => ask('main_shareLog/saveShareLog', userId, { shareUserId })
/**
 * The order must be kept before thankInviter runs, since that looks for the friend's purchases in
 * the state.
 */
function buy(yuan: number, pieces = 1): OrderRow {
  const lines = [lineOf(offers(state)[0], pieces, yuan / pieces)]
  const order = keep({ userId: friend, status: 1, ostatus: 1, payamount: yuan, lines }, state, new Date())
  thankInviter(order, state)
  return order
}
/**
 * Newest first, so the tests find the latest rebate at index 0.
 */
const rebates = () =>
  (ask('redEnvelope_changePurse/tgCommissionInfo', haining, { mstatus: '201,1' }) as { tgCommission: object[] }).tgCommission

// The inviter's level gives 3 percent, so 100 yuan bring 3. The second invitation changes nothing,
// because shareuser is only set while it is empty, and the second order finds a rebate already
// booked.
test('the first order of a friend brings who has invited him a rebate, as soon as it is done', () => {
  const before = [rebates().length, balanceOf('purse', { userId: haining }, state)]
  invite(haining)
  invite(1036388)
  const order = buy(100)
  buy(50)
  expect(rebates()).toHaveLength(before[0] + 1)
  expect(rebates()[0]).toMatchObject({ shareuserId: friend, money: 3, status: 201 })
  payRebates(state)
  expect(balanceOf('purse', { userId: haining }, state)).toBe(before[1])
  order.ostatus = 2
  payRebates(state)
  expect(balanceOf('purse', { userId: haining }, state)).toBe(before[1] + 300)
})

// A lapsed rebate is left out of both the list and the total. The next order of 50 yuan then
// brings 3 percent, 1.5.
test('what is paid back brings nothing, and the next order counts as the first', () => {
  const found = () => [rebates().length, (ask('redEnvelope_changePurse/tgCInfo', haining) as { totalmoney: number }).totalmoney]
  const before = found()
  invite(haining)
  buy(100).ostatus = 4
  payRebates(state)
  expect(found()).toEqual(before)
  buy(50)
  expect(rebates()[0]).toMatchObject({ money: 1.5 })
})

test('what is paid back later takes its share of the rebate along, also where that is spent; then the next order brings one', () => {
  const balance = () => balanceOf('purse', { userId: haining }, state)
  invite(haining)
  const order = buy(100, 4)
  order.ostatus = 2
  payRebates(state)
  // Empties the purse, so that what is taken back has to push the balance below zero.
  book('purse', { userId: haining, type: LedgerType.withdrawn, money: -balance() / 100, remark: '' }, state)
  // One piece of four is 25 of 100 yuan: of 300 cents, 225 stay and 75 are taken.
  giveBack(order, 1, state, new Date())
  expect(rebates()[0]).toMatchObject({ money: -0.75, typeValue: '好友首单返佣扣回', shareuserId: friend })
  giveBack(order, 3, state, new Date())
  // The other three pieces take the remaining 225 cents. The rebates now add up to 0, which lets
  // the next order bring one again.
  expect(balance()).toBe(-300)
  buy(50)
  expect(rebates()[0]).toMatchObject({ money: 1.5, status: 201 })
})

// An invitation by oneself is dropped before shareuser is set, so the order finds no inviter to
// thank.
test('nobody invites himself', () => {
  invite(friend)
  buy(100)
  expect(state.purse.some(({ userId, type }) => userId === friend && type === 23)).toBe(false)
})
