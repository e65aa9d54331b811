/*
 * Loads one payment through useOrder against a fake server and checks when the used coupon has to
 * be asked for separately. The row alone decides it: couponids settles the matter, while a
 * couponAmount of 5 without them sends findCoupon asking.
 */
import { expect, test, vi } from 'vitest'
import { store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { useOrder } from './load'

const row = {
  payNo: 'P1',
  orderId: 'A',
  userId: 7,
  ostatus: 2,
  status: 1,
  spellType: 16,
  anum: 1,
  amount: 20,
  payamount: 15,
  couponAmount: 5,
}
test.each([
  ['that the order names is not looked for', { couponids: '31' }, [], 1, false],
  ['that only knows its order itself is found by it', {}, [{ id: 31 }], 1, true],
  ['is none where something else has made the order cheaper', {}, [], 0, true],
])('a coupon %s', async (_, change, coupons, usedCoupon, isAsked) => {
  store.toggleOnlyUSERId(7)
  fakeServer.requests = []
  fakeServer.reply = address => {
    const rows = address.includes('QueryUserSpellCoupons') ? coupons : /groupby=orderId/.test(address) ? [{ ...row, ...change }] : []
    return { body: { rspCode: 0, data: rows, list: [] } }
  }
  const { order, load } = inSetup(() => useOrder('P1', { onLoaded() {}, onUnpaid() {}, onFollow() {} }))
  await load()
  const asked = () => fakeServer.requests.find(({ address }) => address.includes('QueryUserSpellCoupons'))?.address
  // load doesn't wait for findCoupon. In the last case usedCoupon is 0 from the start, so without
  // this wait the test could end before the question was sent.
  if (isAsked) await vi.waitUntil(asked)
  await vi.waitFor(() => expect(order.value).toMatchObject({ usedCoupon }))
  expect(asked()?.includes('useorderid=P1') ?? false).toBe(isAsked)
})
