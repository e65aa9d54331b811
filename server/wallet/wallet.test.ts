/*
 * Plays a WeChat withdrawal from order to end, once taken and once left, and watches the purse in
 * cents. Both cases run on one shared state in turn, so each measures against the balance that it
 * found and not against a fixed sum.
 */
import { expect, test } from 'vitest'
import { balanceOf } from './ledger'
import type { Asked } from '../operation'
import { walletOperations } from './wallet'
import { createState } from '../history'

const state = createState()
const userId = 1028846
const ask = (operation: string, params: object, body = {}) =>
  walletOperations[operation].answer({ userId, params, body } as unknown as Asked, state) as { body: { data: object } } & Record<
    string,
    string
  >
const cash = () => balanceOf('purse', { userId }, state)

test.each([
  ['taken', true, 'SUCCESS', -500],
  ['left', false, 'CANCELLED', 0],
])('money that the user has %s in WeChat', (_, isTaken, end, change) => {
  const before = cash()
  const { partner_trade_no } = ask('main_cashOperation/appCashOut', { money: '5' }).body.data as { partner_trade_no: string }
  const transfer = () => ask('redEnvelope_withdrawDeposit/WithdrawDeposit', { partner_trade_no })
  // It leaves the purse once, however often it is asked for.
  expect([transfer(), transfer()].map(({ state }) => state)).toEqual(['WAIT_USER_CONFIRM', 'WAIT_USER_CONFIRM'])
  // Money under way already counts against the balance: 5 yuan are 500 cents, gone before WeChat
  // has reported anything.
  expect(cash()).toBe(before - 500)
  ask('POST app/pay/transferNotify', {}, { package: transfer().package, isTaken })
  expect([transfer().state, cash() - before]).toEqual([end, change])
})
