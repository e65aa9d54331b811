/*
 * Checks what a cancellation sends and how an answer about a parcel is read, each through `ask`
 * and the fake server.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import * as AppCommon from '../AppCommon'

// Emptied in place, so that `requests[0]` is the first request of the test itself.
beforeEach(() => void (fakeServer.requests.length = 0))

test('a cancellation names the payment outside of what is signed', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  await ask(AppCommon.cancelOrderInfo, { orderId: '', payNo: 'P1' })
  // The empty `orderId` must still be sent, since the signature covers it.
  expect(fakeServer.requests[0].raw).toMatch(/&timestamp=\d+&orderId=&payNo=P1&sign=\w+$/)
})

test('a refused question about a parcel is not taken for its way', async () => {
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg: '暂无物流信息' } })
  expect((await ask(AppCommon.getOrderLogisticsInfo, 0, { payNo: 'P1' })).failure?.message).toBe('暂无物流信息')
  // This answer has no `rspCode` and still counts as a success.
  fakeServer.reply = () => ({ body: { com: '顺丰', nu: 'SF1', data: [{ time: '1', context: '已揽收' }] } })
  expect((await ask(AppCommon.getOrderLogisticsInfo, 0, { payNo: 'P1' })).data).toMatchObject({ nu: 'SF1', data: [{ context: '已揽收' }] })
})
