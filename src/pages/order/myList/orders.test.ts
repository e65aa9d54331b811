/*
 * Checks what each tab of the order list asks the server for, and how the orders of a page are put
 * together into payments. The second part runs against a fake server that refuses whatever a test
 * has not provided for.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { allOrders } from '@/components/ordering/orderCards'
import { OrderStatus } from '@/services/terms'
import { store } from '@/core/store'
import { filterOf, queryOrders } from './orders'

const { unpaid, paid, shipped, done } = OrderStatus
// On the shipped tab the statuses depend on the way: 70,71 also ask for status 1, way 0 does not.
// With no way chosen, two pairs are therefore expected, the second in `ostatus1` and `way1`.
test.each([
  [allOrders, '', {}],
  [unpaid, '72', { ostatus: '0', way: '72' }],
  [paid, '', { ostatus: '1', way: '70,71,72,0' }],
  [paid, '70,71', { ostatus: '1', way: '70,71' }],
  [done, '0', { ostatus: '2,4', way: '0' }],
  [shipped, '0', { ostatus: '6,5,14', way: '0' }],
  [shipped, '70,71', { ostatus: '1,6,5,14', way: '70,71' }],
  [shipped, '', { ostatus: '1,6,5,14', way: '70,71', ostatus1: '6,5', way1: '72,0' }],
])('tab %i with the ways "%s" asks for %o', (tab, way, wanted) => expect(filterOf(tab, way)).toEqual(wanted))

const rows = ['A', 'B'].map(orderId => ({ payNo: 'P1', orderId, ostatus: 2, anum: 1 }))
const lines = rows.map(({ orderId }) => ({ payNo: 'P1', orderId, number: 1, productName: `商品${orderId}` }))
function answer(answers: Record<string, unknown>) {
  store.toggleUSER(1028846)
  fakeServer.reply = address => {
    // The first key that occurs in the address wins. A request that matches none fails, so a test
    // breaks a request by leaving its key out.
    const [, found] = Object.entries(answers).find(([part]) => address.includes(part)) ?? []
    return { body: found === undefined ? { rspCode: -1, rspMsg: '系统繁忙' } : { rspCode: 0, data: found } }
  }
}

test('the orders that a payment has on the next page are fetched, and those that were reviewed are known', async () => {
  answer({
    'payNo=P1&pSize': rows,
    QueryOnlyOrder_new: [rows[0]],
    QueryOrdersDetailNew: lines,
    productCommentList: { dataList: [{ orderId: 'A' }] },
  })
  // A page of one row holds only order A; B comes from the request for the rest of P1.
  const { data } = await queryOrders(done, '', { size: 1, index: 1 })
  expect(data).toMatchObject({ rows: [{ payNo: 'P1', count: 2, doneOrders: ['A', 'B'], reviewed: ['A'] }], isLast: false })
})

test('without the goods there is still the payment; without its other orders it would be a wrong one', async () => {
  answer({ QueryOnlyOrder_new: rows })
  expect((await queryOrders(done, '', { size: 50, index: 1 })).data).toMatchObject({ rows: [{ payNo: 'P1', lines: [] }], isLast: true })
  // The rest of P1 has no answer here, so the whole query fails instead of showing a payment with
  // one order.
  answer({ 'userId=': [rows[0]], QueryOrdersDetailNew: lines })
  expect((await queryOrders(done, '', { size: 1, index: 1 })).failure).toMatchObject({ message: '系统繁忙' })
})
