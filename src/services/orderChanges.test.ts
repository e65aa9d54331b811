/*
 * Checks the order operations against a fake server: each test sets the reply, asks through `ask`,
 * then looks at the outcome or at the raw request. The requests gather in one shared list, which
 * is emptied before each test so that index 0 is the request just made.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import * as AppCommon from './AppCommon'

beforeEach(() => void (fakeServer.requests.length = 0))

test.each([
  ['kept', { rspCode: 0, data: { payNo: 'P1' } }, { data: { rspCode: 0, data: { payNo: 'P1' } } }],
  ['waits for a phone number', { rspCode: '-3' }, { data: { rspCode: '-3' } }],
  [
    'the table is taken',
    { rspCode: -5, rspMsg: '该桌号有人下单中' },
    { failure: { refused: true, code: -5, message: '该桌号有人下单中' } },
  ],
  ['no answer', '<html>', { failure: { refused: false, code: 0, message: '' } }],
])('a new order: %s', async (_, body, outcome) => {
  // Codes 0, -2 and -3 come back as data even when written as text; -5 becomes a refusal with its
  // code and message, and a body without a readable code a failure with code 0.
  fakeServer.reply = () => ({ body })
  expect(await ask(AppCommon.addSMOrderInfo, [])).toEqual(outcome)
})

test('a cancellation names the payment outside of what is signed', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  await ask(AppCommon.cancelOrderInfo, { orderId: '', payNo: 'P1' })
  // `payNo` has to stand between the empty `orderId` and `sign`.
  expect(fakeServer.requests[0].raw).toMatch(/&timestamp=\d+&orderId=&payNo=P1&sign=\w+$/)
})

test('a refused question about a parcel is not taken for its way', async () => {
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg: '暂无物流信息' } })
  expect((await ask(AppCommon.getOrderLogisticsInfo, 0, { payNo: 'P1' })).failure?.message).toBe('暂无物流信息')
  fakeServer.reply = () => ({ body: { com: '顺丰', nu: 'SF1', data: [{ time: '1', context: '已揽收' }] } })
  expect((await ask(AppCommon.getOrderLogisticsInfo, 0, { payNo: 'P1' })).data).toMatchObject({ nu: 'SF1', data: [{ context: '已揽收' }] })
})
