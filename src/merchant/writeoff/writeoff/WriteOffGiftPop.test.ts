/*
 * Mounts the gift pop on its own, opens it as the scanner does, and checks how the status of the
 * order decides between handing over and refusing. The fake server answers each address with one
 * order, one gift or an empty list, so that nothing but `ostatus` differs between the cases. With
 * one gift waiting, the paid order goes through without a tap.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { createSidebar } from '@/core/store/state'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { scanned } from './handOver'
import WriteOffGiftPop from './WriteOffGiftPop.vue'

vi.mock('@/core/toast', async original => ({ ...(await original<object>()), toast: vi.fn() }))

let unmount = () => {}
beforeEach(() => {
  vi.clearAllMocks()
  // The list of requests is shared by the cases: without emptying it, the count at the end would
  // include the update that the case before had sent.
  fakeServer.requests.length = 0
  Object.assign(store.sidebar, createSidebar(), { curUserId: 5, adminCompanyIdList: [101] })
})
afterEach(() => unmount())

test.each([
  ['paid', 1, '核销成功！', 1],
  ['cancelled', 3, '该订单已取消！', 0],
])('a scanned gift of an order that is %s', async (_, ostatus, words, count) => {
  const order = { orderId: '1', userId: 7, companyId: 101, linkNo: 0, wxtype: 1, ostatus, anum: 1 }
  const gift = { order_id: '1', cid_gift: 101 }
  fakeServer.reply = address => {
    const data = address.includes('QueryOnlyOrder') ? [order] : address.includes('QueryGift') ? [gift] : []
    return { body: { rspCode: 0, data } }
  }
  const app = createApp(WriteOffGiftPop)
  const pop = app.mount(document.createElement('div')) as InstanceType<typeof WriteOffGiftPop>
  unmount = () => app.unmount()
  pop.showComponentPop('1', 1, scanned)
  // The toast is the last step in both cases, so the requests can be counted once it has appeared.
  await waitFor(() => expect(toast).toHaveBeenCalledWith(words))
  expect(fakeServer.requests.filter(({ address }) => address.includes('UpdateGift'))).toHaveLength(count)
})
