/*
 * Sends Alipay withdrawals through `ask` to a fake server, and checks both ends: what the caller
 * gets for each kind of answer, and how the request is split between address and form.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { fakeServer } from '@/testing/fakeServer'
import { getalipaywithdraw, withDrawAlipayStoreMoney } from './alipayWithdrawals'

// A refusal by Alipay arrives as `data`, with its reason as the text; an empty text means paid.
// Only the server's own -1 counts as `refused`.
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
  // Emptied so that the first entry is the request of this test.
  fakeServer.requests = []
  const wanted = { uid: 7, user_id: '2088', price: 12.5, body: 'APP提现', hand: 'app' } as const
  await ask(getalipaywithdraw, wanted)
  const [{ address, body }] = fakeServer.requests
  expect(address).toMatch(
    /mall\?cls=product_payserver&action=alipaywithdraw&appId=[^&]*&timestamp=\d+&price=12.5&sign=\w{32}&env=production$/,
  )
  // The form turns numbers into text, 7 into '7', and repeats the signed price.
  expect(Object.fromEntries(body as URLSearchParams)).toEqual({ ...wanted, uid: '7', price: '12.5' })
})
