/*
 * Checks the wallet against its own bills: the movements listed for a user have to add up to the
 * balances in his summary. ask calls the answer functions directly on a state that is made anew
 * before each test. recharge takes a payment from the client's helpers through preparation to
 * notification, and billsOf and summaryOf read back what came of it.
 */
import { beforeEach, expect, test } from 'vitest'
import { coinRecharge } from '@/components/payment/payment'
import { prePayRequest } from '@/components/payment/prePay'
import { sumOf } from '@/core/money'
import { store } from '@/core/store'
import { billOperations } from './bills'
import { coinExchangeOperations } from './coinExchange'
import { coinOperations } from './coins'
import { walletOperations } from './wallet'
import { type Asked, Whole } from '../operation'
import { paymentOperations } from '../order/payments'
import type { State } from '../state'
import { createState } from '../history'

const [me, friend] = [1028846, 1020017]
const operations = { ...billOperations, ...coinExchangeOperations, ...coinOperations, ...walletOperations, ...paymentOperations }
let state: State
beforeEach(() => {
  state = createState()
  store.toggleOnlyUSERId(me)
  store.togglePayMainObjId(1)
})
/**
 * Params become strings, as they would be in a query. `more` is spread last, so a caller can
 * replace the body or another default.
 */
function ask(action: string, params: Record<string, unknown>, { userId = me, ...more }: Partial<Asked> = {}) {
  const given = Object.fromEntries(Object.entries({ userId, ...params }).map(([name, value]) => [name, String(value)]))
  const data = operations[action].answer({ params: given, body: {}, userId, channel: 'personal', rows: 0, ...more }, state)
  return data instanceof Whole ? data.body : data
}
interface Row {
  id: number
  type: number
  money: number
}
const billsOf = (userId: number, type: number) => ask('redEnvelope_changePurse/changePurseInfo', { type, status: 1 }, { userId }) as Row[]
const totalOf = (bills: Row[]) => sumOf(bills, ({ money }) => money)
const summaryOf = (userId: number) =>
  (
    ask('product_custservice/myBalanceNew', {}, { userId }) as Record<
      'balance' | 'bi_balance' | 'bi_buy' | 'bi_ret' | 'bi_win' | 'bi_use',
      number
    >[]
  )[0]

/** A payment that was lost on its way is made once more, and then both arrive. */
function recharge(receiver: number, times = 1) {
  const params = coinRecharge({ id: 702, name: '', price: 98 }, receiver)
  const body = prePayRequest(params, { payType: 'zfb', payAmount: 98, balanceAmount: 0, coinAmount: 0 })
  const prepared = () => ask('POST app/pay/getPayPreInfo', {}, { body, hasProviders: true }) as { signMap: object }
  // Array.from prepares all payments before the loop sends the first notification, so with `times`
  // at 2 both are open when they arrive.
  for (const { signMap } of Array.from({ length: times }, prepared)) ask('POST app/pay/notify', {}, { body: signMap })
}

test('what a user has is the sum of his bills, and no cent stands in them twice', () => {
  const before = billsOf(me, 0)
  recharge(me, 2)
  recharge(friend)
  ask('product_custservice/ExchangeCurrency', { num: 5, buy: 50 })
  // Leaves only what the steps above have added. toSorted compares the pairs as text, which puts
  // the types in order because each has two digits. The -100 is the friend's recharge seen from
  // the giver: the same coins with the sign turned round.
  const newest = billsOf(me, 0).filter(({ id }) => !before.some(bill => bill.id === id))
  expect(newest.map(({ type, money }) => [type, money]).toSorted()).toEqual([
    [20, 98],
    [27, -98],
    [33, 5],
    [41, 100],
    [42, -100],
  ])

  // Goes over all users of the state, so the sample data has to add up as well.
  for (const userId of state.users.map(({ id }) => id)) {
    const { balance, bi_balance, bi_buy, bi_ret, bi_win, bi_use } = summaryOf(userId)
    // Goods and coins for others were not paid from the purse, and what came back for such goods did not come into it.
    const purse = [...billsOf(userId, 1), ...billsOf(userId, 3).filter(({ type }) => ![26, 27, 42].includes(type)), ...billsOf(userId, 4)]
    // closeTo allows for the rounding of fractions, and the id tells in a failure whose sums
    // differ.
    expect([totalOf(purse), totalOf(billsOf(userId, 2))], String(userId)).toEqual([balance, bi_balance].map(sum => expect.closeTo(sum)))
    // The parts of the coin balance have to agree with its total too.
    expect(bi_buy + bi_ret + bi_win - bi_use).toBeCloseTo(bi_balance)
  }
})
