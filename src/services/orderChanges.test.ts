import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { answerOf } from '@/core/answer'
import * as AppCommon from './AppCommon'

beforeEach(() => void (fakeServer.requests.length = 0))

test.each([
  ['kept', { rspCode: 0, data: { payNo: 'P1' } }, [{ data: { payNo: 'P1' } }, 1, 0, '', 3]],
  ['waits for a phone number', { rspCode: '-3' }, [{}, 1, -3, '', 3]],
  ['the table is taken', { rspCode: -5, rspMsg: '该桌号有人下单中' }, [null, -1, -5, '该桌号有人下单中', 3]],
  ['no verdict', { html: '' }, [null, 0, 0, expect.any(String), 3]],
])('a new order: %s', async (_, body, told) => {
  fakeServer.reply = () => ({ body })
  expect(await answerOf(AppCommon.addSMOrderInfo, [], '', 3)).toMatchObject(told)
})

test('a cancellation names the payment outside of what is signed', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  await answerOf(AppCommon.cancelOrderInfo, { payNo: 'P1' }, 0)
  expect(fakeServer.requests[0].raw).toMatch(/&timestamp=\d+&orderId=&payNo=P1&sign=\w+$/)
})

test('a refused question about a parcel is not taken for its way', async () => {
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg: '暂无物流信息' } })
  expect(await answerOf(AppCommon.getOrderLogisticsInfo, 0, '&payNo=P1', 0)).toEqual([null, -1, '暂无物流信息', 0])
})
