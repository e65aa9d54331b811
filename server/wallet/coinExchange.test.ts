/*
 * Tests how purchases of today can be exchanged for coins, and how those coins go again with a
 * refund. shopper sets up a state with one new user and returns ask, which calls the endpoints,
 * and pay, which keeps orders and books their payment. pay in turn returns payAgain and payBack,
 * which share its order and payment number. Entries are dated today or earlier, and then the
 * counters or the coin balance are read.
 */
import { expect, test } from 'vitest'
import { GWType, PayMeans } from '@/services/terms'
import { coinExchangeOperations, takeExchangeBack } from './coinExchange'
import { newcomer } from '../data/users'
import { balanceOf, book } from './ledger'
import { createState } from '../history'
import { keep } from '../order/orders'

const day = 86_400_000
const userId = 1040001

function shopper() {
  const state = createState()
  state.users.push(newcomer(userId, '13912345678'))
  const ask = (action: string, params = {}) =>
    coinExchangeOperations[`product_custservice/${action}`].answer(
      { params: { userId: String(userId), ...params }, userId, body: {}, channel: 'personal', rows: 0 },
      state,
    )
  /** Goods that earn coins, with others that are paid for at once. */
  const pay = (money: number, date: Date, others = 0) => {
    const paid = { userId, status: 1, pay: PayMeans.wechat }
    const order = keep({ ...paid, spellType: GWType.bonus, payamount: money }, state, date)
    const { payNo: partner_trade_no } = order
    // Shares the payment number of the first order, so that one payment covers both: pay(60, date,
    // 45) books a single entry of -105.
    if (others) keep({ ...paid, spellType: GWType.direct, payamount: others, payNo: partner_trade_no }, state, date)
    const entry = { userId, remark: '', partner_trade_no }
    const send = (time: Date) => book('outside', { ...entry, type: 18, money: -money - others }, state, time)
    const back = (amount: number) => {
      book('purse', { ...entry, type: 32, money: amount }, state)
      takeExchangeBack(userId, partner_trade_no, state, new Date())
    }
    send(date)
    // The second payment comes back in full while refundAmount stays as it was, so the order still
    // counts as paid by the first.
    const payAgain = (again: Date) => {
      send(again)
      back(money)
    }
    const payBack = (amount: number) => {
      // Raised before takeExchangeBack runs, and only here: this is a refund of the order itself.
      order.refundAmount += amount
      back(amount)
    }
    return { payAgain, payBack }
  }
  return { state, ask, pay }
}

test('what was paid today for goods that earn coins can be exchanged once, and all that was bought counts for good', () => {
  const { state, ask, pay } = shopper()
  pay(60, new Date(), 45)
  pay(100, new Date(Date.now() - 2 * day))
  // Recharges of a member's card and of a shop's account.
  for (const partner_trade_no of ['M17', 'CZQZV-17']) book('purse', { userId, type: 27, money: -300, remark: '', partner_trade_no }, state)

  ask('ExchangeCurrency', { num: '5', buy: '50' })
  // 50 of the 60 are used up, and the 10 that are left don't suffice for another 50.
  expect(() => ask('ExchangeCurrency', { num: '5', buy: '50' })).toThrow('可兑余额不足！')
  book('coins', { userId, type: 35, money: -2, remark: '' }, state)

  // daybuys is 60 - 50 = 10, without the 45 for other goods and the 100 of two days ago. gubuys is
  // 60 + 45 + 100 = 205, without the two recharges of 300.
  expect(ask('QueryShoppingCUser')).toEqual([{ daybuys: 10, dayexbuys: 50, excoins: 5, usecoins: 2, gubuys: 205 }])
  expect(ask('QueryShoppingCUserEx')).toMatchObject([{ num: 5, money: 50 }])
  expect(ask('QueryShoppingCUseof')).toMatchObject([{ num: 2 }])
})

test('who has exchanged a purchase and is paid back the day after does not get coins for the next one as well', () => {
  const { state, ask, pay } = shopper()
  const yesterday = new Date(Date.now() - day)
  const { payBack } = pay(50, yesterday)
  // Booked directly because ExchangeCurrency is given no date here, and this exchange has to lie
  // on yesterday.
  book('coins', { userId, type: 33, money: 5, bmoney: 50, remark: '' }, state, yesterday)
  // He has spent them.
  book('coins', { userId, type: 35, money: -5, remark: '' }, state)
  payBack(50)
  pay(70, new Date())
  // Of the 70 paid today only 20 count, since the 50 paid back are taken off.
  expect(ask('QueryShoppingCUser')).toMatchObject([{ daybuys: 20 }])
})

test('coins that were exchanged for a purchase go with its refund, also when its payment came once more the day after', () => {
  const { state, pay } = shopper()
  const yesterday = new Date(Date.now() - day)
  const { payAgain, payBack } = pay(50, yesterday)
  book('coins', { userId, type: 33, money: 5, bmoney: 50, remark: '' }, state, yesterday)
  const left = () => balanceOf('coins', { userId }, state)
  payAgain(new Date())
  // The balance is in hundredths, so 500 are the 5 coins. Returning the double payment has not
  // touched them; only the refund of the order does.
  expect(left()).toBe(500)
  payBack(50)
  expect(left()).toBe(0)
})
