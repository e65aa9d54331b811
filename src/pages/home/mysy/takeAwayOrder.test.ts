/*
 * Checks how the states of several orders fold into one, then runs the polling against a fake
 * server and a fake clock. Both the user and the date are set before each test, since polling
 * needs a user id above zero and the age of an order is judged by the current day. The server's
 * answer is swapped between two ticks, so one running timer meets the order first as recent and
 * then as too old.
 */
import { fakeServer } from '@/testing/fakeServer'
import { createApp } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/core/store'
import { foldedState, useTakeAwayOrder } from './takeAwayOrder'

// `[4, 5]` meets no rule of the table and ends at the fallback 1, while `[4, 14]` passes because
// both numbers count as paid back.
test.each([
  ['all done', [2, 2], 2],
  ['one in trouble', [2, 3], 3],
  ['all refunded, in one way or the other', [4, 14], 4],
  ['one of two refunded', [4, 5], 1],
  ['with the shop', [5, 5], 5],
  ['on the way', [6], 6],
])('%s', (_, states, state) => expect(foldedState(states.map(ostatus => ({ ostatus, way: 72 })))).toBe(state))

beforeEach(() => {
  // Months count from zero, so this is noon on 22 December, and "yesterday" begins at midnight on
  // the 21st.
  vi.useFakeTimers({ now: new Date(2026, 11, 22, 12) })
  store.tooggleCurUserId(5)
})
afterEach(() => {
  vi.useRealTimers()
})

const line = { productName: '套餐', photos: 'a.gif,b.JPG', productPhotos: 'c.png' }
function answerWith(create_date: string) {
  const order = { payNo: 'P1', orderId: 'D1', way: 72, ostatus: 6, deliveryStatus: 0, create_date }
  // Both order queries get the same row; only the query for the lines is told apart, by its
  // address.
  fakeServer.reply = address => ({ body: { rspCode: 0, data: [address.includes('QueryOrdersDetailNew') ? line : order] } })
}

test('the newest order shows from yesterday on, and goes when it has grown older', async () => {
  let page!: ReturnType<typeof useTakeAwayOrder>
  const app = createApp({ setup: () => ((page = useTakeAwayOrder()), () => null) })
  app.mount(document.createElement('div'))
  const { order, startWMOrderAlertInfo } = page
  answerWith('2026-12-21 00:00:01')
  startWMOrderAlertInfo()
  await vi.advanceTimersByTimeAsync(100)
  // `a.gif` is passed over for its ending, and `.JPG` matches whatever its case.
  expect(order.value).toMatchObject({ payNo: 'P1', orderStatus: 6, delivery_status: 30, photo: expect.stringMatching(/b\.JPG$/) })

  // Exactly midnight no longer counts, one second later still did.
  answerWith('2026-12-21 00:00:00')
  await vi.advanceTimersByTimeAsync(120_000)
  expect(order.value).toBeUndefined()

  app.unmount()
  // Only requests made after unmounting may count below.
  fakeServer.requests.length = 0
  await vi.advanceTimersByTimeAsync(240_000)
  expect(fakeServer.requests).toEqual([])
})
