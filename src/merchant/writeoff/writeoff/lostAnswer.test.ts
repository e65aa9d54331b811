/*
 * Checks for all three pops that, after a lost answer, they look again at the order they had sent
 * and not at the one shown by then. The fake server knows two orders in opposite states: order 1
 * still waits and order 2 was handed over. Order 2 is opened while the request for order 1 is
 * under way, and then that request fails. A look at the wrong order would therefore turn a failure
 * into a success.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { createSidebar } from '@/core/store/state'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { scanned } from './handOver'
import ShopOrderWriteOffPop from './ShopOrderWriteOffPop.vue'
import WriteOffGiftPop from './WriteOffGiftPop.vue'
import WriteOffOrderInfoPop from './WriteOffOrderInfoPop.vue'

vi.mock('@/core/toast', async original => ({ ...(await original<object>()), toast: vi.fn() }))

/** Of order 1 one piece waits, that of order 2 was handed over. */
function answerTo(address: string) {
  // Everything follows from the number in the address: 1 for order 2 and 0 for any other. It gives
  // the order number as well as the states, so 1 + 1 makes order 2 with `redeemStatus` 2.
  const handed = Number(/(?:payNo|orderId)=2/.test(address))
  const orderId = String(1 + handed)
  if (address.includes('getByPayNo')) {
    const goods = [{ orderId, goodsNum: 1, num: 1, redeemStatus: 1 + handed }]
    return { code: 0, data: { companyId: 101, wxtype: 1, odtype: 2, way: 71, orderStatus: 1, goodsInfo: { tobeWrittenOff: goods } } }
  }
  const order = { orderId, userId: 7, companyId: 101, wxtype: 1, ostatus: 1, anum: 1, hxcnt: handed }
  const gift = { order_id: orderId, cid_gift: 101, hx_status: handed }
  return { rspCode: 0, data: address.includes('QueryOnlyOrder') ? [order] : address.includes('QueryGift') ? [gift] : [] }
}

test.each([
  ['a payment', ShopOrderWriteOffPop, -1],
  ['an order', WriteOffOrderInfoPop, 1],
  ['a gift', WriteOffGiftPop, 1],
])('%s whose request was lost is looked at itself, whatever was opened meanwhile', async (_, Pop, given) => {
  vi.clearAllMocks()
  Object.assign(store.sidebar, createSidebar(), { curUserId: 5, adminCompanyIdList: [101] })
  const app = createApp(Pop)
  const pop = app.mount(document.createElement('div')) as unknown as { showComponentPop(code: string, ...how: number[]): void }
  fakeServer.reply = address => {
    if (!/redeem|UpdateGift/.test(address)) return { body: answerTo(address) }
    // Opened before the error is returned, so the pop has already moved on when the lost request
    // is looked into.
    pop.showComponentPop('2')
    return new Error()
  }
  pop.showComponentPop('1', given, scanned)
  // Order 1 still has its piece waiting, so the request counts as not done. Had order 2 been
  // looked at, its finished piece would have passed for the result.
  await waitFor(() => expect(toast).toHaveBeenCalledWith('核销失败！'))
  app.unmount()
})
