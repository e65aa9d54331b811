/*
 * Runs dowithCommonGetSellerOrderInfo against a fake server to pin down when the delivery lookup
 * is made and how its outcome is folded into the order.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { dowithCommonGetSellerOrderInfo } from './sellerOrders'

const brought = { payNo: 'P1', odtype: 1, way: 72, amount: 20 }
// Without delivery data, receiverAddr keeps the empty default from sellerOrderOf, and the fault is
// the server's msg or else the fixed fallback text.
test.each([
  ['known', { code: 0, data: { deliveryStatus: '50', receiver: '林小鹿', toAddress: '科技路1号' } }, '科技路1号', undefined],
  ['refused', { code: 500, msg: '配送单不存在' }, '', '配送单不存在'],
  ['not there', { code: 0, data: null }, '', '获取外卖配送信息失败！'],
])('whom an order is brought to is %s, and the rest of it is shown', async (_, body, receiverAddr, deliveryFault) => {
  fakeServer.reply = () => ({ body })
  const detail = await dowithCommonGetSellerOrderInfo(0, brought)
  expect(detail).toMatchObject({ payOrderData: { payNo: 'P1', amount: 20, receiverAddr } })
  expect(detail!.deliveryFault).toBe(deliveryFault)
})

test('nobody asks for the rider of what is fetched, or in another view', async () => {
  // Emptied so that the final check sees only requests from the calls below.
  fakeServer.requests.length = 0
  // Each call changes one condition of the lookup: way, then odtype, then mode.
  await dowithCommonGetSellerOrderInfo(0, { ...brought, way: 71 })
  await dowithCommonGetSellerOrderInfo(0, { ...brought, odtype: 6 })
  await dowithCommonGetSellerOrderInfo(1, brought)
  expect(await dowithCommonGetSellerOrderInfo(0, null)).toBeUndefined()
  expect(fakeServer.requests).toEqual([])
})
