import { expect, test } from 'vitest'
import { coinExchangeOperations } from './coinExchange'
import { newcomer } from '../data/users'
import { book } from './ledger'
import { createState } from '../history'

test('what was bought today can be exchanged once, and counts for good', () => {
  const state = createState()
  const userId = 1040001
  state.users.push(newcomer(userId, '13912345678'))
  const ask = (action: string, params = {}) =>
    coinExchangeOperations[`product_custservice/${action}`].answer(
      { params: { userId: String(userId), ...params }, userId, body: {}, channel: 'personal', rows: 0 },
      state,
    )
  book('outside', { userId, type: 18, money: -60, remark: '' }, state)
  book('purse', { userId, type: 27, money: -100, remark: '' }, state, new Date(Date.now() - 2 * 86_400_000))

  ask('ExchangeCurrency', { num: '5', buy: '50' })
  expect(() => ask('ExchangeCurrency', { num: '5', buy: '50' })).toThrow('可兑余额不足！')
  book('coins', { userId, type: 35, money: -2, remark: '' }, state)

  expect(ask('QueryShoppingCUser')).toEqual([{ daybuys: 10, dayexbuys: 50, excoins: 5, usecoins: 2, gubuys: 160 }])
  expect(ask('QueryShoppingCUserEx')).toMatchObject([{ num: 5, money: 50 }])
  expect(ask('QueryShoppingCUseof')).toMatchObject([{ num: 2 }])
})
