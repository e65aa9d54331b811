import { beforeEach, expect, test } from 'vitest'
import { orderPayment } from '@/components/payment/payment'
import { prePayRequest } from '@/components/payment/prePay'
import { store } from '@/core/store'
import { OrderStatus } from '@/services/terms'
import { coinsIn, offers } from '../groupbuy/offers'
import { createState } from '../history'
import { Refusal } from '../operation'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { balanceOf, book } from '../wallet/ledger'
import { entriesAt, sumOf } from '../wallet/shopLedger'
import { checkCoinsLeft, takeCoinsBack } from './boughtCoins'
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
  const dish = offers(state).find(({ type, spellprice }) => type === 17 && spellprice > 12)!
  const product = state.products.find(({ id }) => id === dish.id)!
  Object.assign(product, { productAttribute: 1, actualAmount: 10 })
  const order = keep({ userId, companyId: dish.companyId, lines: [lineOf(dish, 3, 12)] }, state, new Date())
  expect(coinsIn(product)).toBe(10)
  const params = { ...orderPayment(order.payNo), payAmount: 36 }
  const body = prePayRequest(params, { payType: 'balance', payAmount: 36, balanceAmount: 0, coinAmount: 0 })
  book('purse', { userId, type: 32, money: 100, remark: '' }, state)
  paymentOperations['POST app/pay/getPayPreInfo'].answer({ params: {}, body, userId, channel: 'personal', rows: 0 }, state)
  return order
}
const coins = () => balanceOf('coins', { userId }, state)
const inTill = ({ companyId }: OrderRow) => sumOf(entriesAt(companyId, state))

test('coins are there at once, the shop pays for them, and both go back with a refund', () => {
  const before = coins()
  const order = buy()
  expect([coins() - before, order.ostatus]).toEqual([3000, OrderStatus.done])
  const charged = inTill(order)
  const sale = entriesAt(order.companyId, state).filter(({ transactionNo }) => transactionNo === order.payNo)
  expect(sumOf(sale, 5)).toBe(-3000)

  takeCoinsBack({ order, num: 1, left: 3 }, state, new Date())
  expect([coins() - before, inTill(order) - charged]).toEqual([2000, 1000])
  takeCoinsBack({ order, num: 2, left: 2 }, state, new Date())
  expect([coins() - before, inTill(order) - charged]).toEqual([0, 3000])
})

test('who has spent them can give back what is left', () => {
  const order = buy()
  book('coins', { userId, type: 35, money: 15 - coins() / 100, remark: '' }, state)
  expect(() => checkCoinsLeft([{ order, num: 1, left: 3 }], state)).not.toThrow()
  expect(() => checkCoinsLeft([{ order, num: 2, left: 3 }], state)).toThrow(Refusal)
})
