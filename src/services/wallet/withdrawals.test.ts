/*
 * Checks how withdrawals to Alipay and WeChat go out and how their answers are told apart.
 * `fakeServer` stands in for the server: a test sets its `reply`, asks through `ask`, and looks at
 * `data`, `failure` or the recorded request. The fake is shared, so a reply or a request stays
 * there until a later test replaces it.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { fakeServer } from '@/testing/fakeServer'
import { getWXToken } from '../account/wechatUser'
import { withDrawAlipayStoreMoney } from '../merchant/providerPayouts'
import { getalipaywithdraw } from './alipayWithdrawals'
import { getWXPersonWithdraw } from './wechatWithdrawals'

// A refusal by Alipay arrives as `data` holding its reason, and an empty `data` means paid. Only a
// refusal by the server, or an answer without the transfer, becomes a `failure`.
test.each([
  ['paid', { alipay_fund_trans_uni_transfer_response: { code: '10000' } }, { data: '' }],
  ['refused by Alipay', { alipay_fund_trans_uni_transfer_response: { code: '40004', sub_msg: '收款方不存在' } }, { data: '收款方不存在' }],
  ['refused by the server', { rspCode: -1, rspMsg: '余额不足' }, { failure: { refused: true, message: '余额不足' } }],
  ['answered with nothing of the transfer', { rspCode: 0 }, { failure: { refused: false } }],
])('a withdrawal of a shop that is %s', async (_, body, outcome) => {
  fakeServer.reply = () => ({ body })
  expect(await ask(withDrawAlipayStoreMoney, { price: 12.5 })).toMatchObject(outcome)
})

test('a withdrawal has its price signed, and the rest in a form', async () => {
  // Emptied so that the first entry read below is this call's own request.
  fakeServer.requests = []
  const wanted = { uid: 7, user_id: '2088', price: 12.5, body: 'APP提现', hand: 'app' } as const
  await ask(getalipaywithdraw, wanted)
  const [{ address, body }] = fakeServer.requests
  expect(address).toMatch(
    /mall\?cls=product_payserver&action=alipaywithdraw&appId=[^&]*&timestamp=\d+&price=12.5&sign=\w{32}&env=production$/,
  )
  // A form holds only strings, so 7 comes back as '7'. The price is in both places, but the
  // address carries no other field of the form.
  expect(Object.fromEntries(body as URLSearchParams)).toEqual({ ...wanted, uid: '7', price: '12.5' })
})

// Each reply carries the same message and state, so the code alone decides: 0 and 1 give the
// state, 500 and -1 the message.
test.each([
  [0, true],
  [1, true],
  [500, false],
  [-1, false],
])('a withdrawal to WeChat that is answered with %i', async (rspCode, isPaid) => {
  fakeServer.reply = () => ({ body: { rspCode, rspMsg: '余额不足', data: { state: 'SUCCESS' } } })
  const { data, failure } = await ask(getWXPersonWithdraw, { userId: 5, partner_trade_no: 'T1' })
  expect([data?.state, failure?.message]).toEqual(isPaid ? ['SUCCESS', undefined] : [undefined, '余额不足'])
})

// Code 601 isn't taken as a refusal, so the caller gets `data` with an empty state and the
// server's words.
test('a withdrawal to WeChat of which nothing is told is neither paid nor refused', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 601, rspMsg: '系统繁忙', data: null } })
  expect((await ask(getWXPersonWithdraw, { userId: 5, partner_trade_no: 'T1' })).data).toMatchObject({ state: '', words: '系统繁忙' })
})

test('WeChat names no user: nobody is paid', async () => {
  fakeServer.reply = () => ({ body: { code: 0, data: { errcode: 40029 } } })
  expect((await ask(getWXToken, { code: 'used' })).failure).toBeDefined()
})
