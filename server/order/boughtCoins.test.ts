/*
 * Buys a product that hands out coins, through the real order and payment code, and checks what
 * that leaves in the buyer's ledger and in the shop's. Each test starts from a new state and calls
 * `buy` first or after noting how things stood, then compares. Balances and shop totals are in
 * cents, while `money` in a booking is in whole units.
 */
import { beforeEach, expect, test } from 'vitest'
import { orderPayment } from '@/components/payment/payment'
import { prePayRequest } from '@/components/payment/prePay'
import { store } from '@/core/store'
import { FundFeeType, OrderStatus } from '@/services/terms'
import { commanderOperations } from '../commander/commanders'
import { coinsIn, offers } from '../groupbuy/offers'
import { createState } from '../history'
import { rankingOperations } from '../home/rankings'
import { coinOperations } from '../wallet/coins'
import { giveBack } from '../wallet/payBack'
import { type Asked, Refusal } from '../operation'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { balanceOf, book } from '../wallet/ledger'
import { entriesFor, totalOf } from '../wallet/shopLedger'
import { checkCoinsLeft } from './boughtCoins'
import { giftsOf } from './orderGifts'
import { keep, lineOf } from './orders'
import { paymentOperations } from './payments'

const userId = 1028846
let state: State
beforeEach(() => {
  state = createState()
  store.toggleOnlyUSERId(userId)
  store.togglePayMainObjId(1)
})

/** Three times ten coins for twelve yuan, paid with cash. */
function buy(): OrderRow {
  // Ten coins are fewer than the price of 12, so the cap in `handCoins` leaves them whole: 3
  // pieces give 3 × 10 × 100 = 3000 cents.
  const dish = offers(state).find(({ type, spellprice }) => type === 17 && spellprice > 12)!
  const product = state.products.find(({ id }) => id === dish.id)!
  Object.assign(product, { productAttribute: 1, actualAmount: 10 })
  const order = keep({ userId, companyId: dish.companyId, lines: [lineOf(dish, 3, 12)] }, state, new Date())
  expect(coinsIn(product)).toBe(10)
  const params = { ...orderPayment(order.payNo), payAmount: 36 }
  const body = prePayRequest(params, { payType: 'balance', payAmount: 36, balanceAmount: 0, coinAmount: 0 })
  // The purse has to hold the 36 before the payment is asked for, as that is paid from the
  // balance.
  book('purse', { userId, type: 32, money: 100, remark: '' }, state)
  paymentOperations['POST app/pay/getPayPreInfo'].answer({ params: {}, body, userId, channel: 'personal', rows: 0 }, state)
  return order
}
const coins = () => balanceOf('coins', { userId }, state)
/** What the shop has of an order in all, and what it has paid for coins. */
const atShop = ({ payNo }: OrderRow) => [totalOf(entriesFor(payNo, state)), totalOf(entriesFor(payNo, state), FundFeeType.prizes)]

test('coins are there at once, the shop pays for them, and both go back with a refund', () => {
  const before = coins()
  const order = buy()
  expect([coins() - before, order.ostatus, atShop(order)[1]]).toEqual([3000, OrderStatus.done, -3000])
  // One of three pieces takes 3000 × 1 / 3 = 1000 with it. The next call finds 2000 left for two
  // pieces and takes all of it, so that nothing remains from rounding.
  giveBack(order, 1, state, new Date())
  expect([coins() - before, atShop(order)[1]]).toEqual([2000, -2000])
  giveBack(order, 2, state, new Date())
  expect([coins() - before, atShop(order)]).toEqual([0, [0, 0]])
})

test('his recharges tell what they have cost', () => {
  const { payNo: partner_trade_no } = buy()
  const asked = { params: { type: '34', partner_trade_no }, body: {}, userId, channel: 'personal', rows: 0 } as const
  // `money` is what he got, 3 × 10, and `bmoney` what he paid, 3 × 12.
  expect(coinOperations['redEnvelope_changePurse/getChongZhiList'].answer(asked, state)).toMatchObject({
    body: { data: [{ money: 30, bmoney: 36 }] },
  })
})

test('who has spent them can give back what is left', () => {
  const order = buy()
  // Brings the balance to exactly 1500 cents, whatever he had before. The entry names no order, so
  // the order still counts 3000 as bought with it: one piece needs 1000 and passes, two need 2000
  // and are refused.
  book('coins', { userId, type: 35, money: 15 - coins() / 100, remark: '' }, state)
  expect(() => checkCoinsLeft([{ order, num: 1 }], state)).not.toThrow()
  expect(() => checkCoinsLeft([{ order, num: 2 }], state)).toThrow(Refusal)
})

test('who buys coins is no customer yet: his points, purchases and rank count what he pays with them', () => {
  const card = state.members.cards.find(({ memberId, companyId }) => memberId === 501 && companyId === 101)!
  const asked = (body?: object): Asked => ({ params: { userId: String(userId) }, body, userId, channel: 'personal', rows: 0 })
  // Read anew at each call, so that it can be compared before and after the purchase.
  const standing = () => [
    card.points,
    commanderOperations['product_spell/QuerySpellUserRank'].answer(asked(), state),
    rankingOperations['POST ranking/userRanking'].answer(asked({ year: new Date().getFullYear() }), state),
  ]
  const before = standing()
  const order = buy()
  // Were the order from another shop, unchanged points on this card would prove nothing.
  expect(order.companyId).toBe(card.companyId)
  expect(standing()).toEqual(before)
  // The higher amount is put into a copy, so the order in the state keeps its own.
  expect(giftsOf([{ ...order, lines: [{ ...order.lines[0], amount: 360 }] }], state)).toEqual([])
})
