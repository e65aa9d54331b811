/*
 * Sends orders through `addSMOrderInfo` to a fake server and checks both the outcome and which
 * requests were made. Each test sets `answer`, what sending an order brings, and `orders`, what
 * the server holds when it is asked afterwards; the reply reads both at the time of a request, so
 * they can change between two sends. The id of the last confirmed order lives in the module under
 * test and is not reset between tests.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { getDateTimeStr } from '@/core/dates'
import { type SMOrderInfo, store } from '@/core/store'
import * as AppCommon from '../AppCommon'
import { tableBill } from '../terms'

const line = (product_id: number, number = 1, lblname = '') => ({ product_id, detail_id: 11, lblname, number })
const order = (...detail: ReturnType<typeof line>[]) => ({ companyId: 7, detail }) as SMOrderInfo

/** A payment that the server has, with its lines as they come from there. */
interface Payment {
  payNo: string
  /** A bill has several orders. */
  orderId?: string
  lines: ReturnType<typeof line>[]
  minutesAgo?: number
}
let orders: Payment[]
/** What comes of sending an order: an answer, or nothing although it was taken. */
let answer: object | Error
const asked = () => fakeServer.requests.map(({ address }) => /action=(\w+)/.exec(address)![1])

beforeEach(() => {
  // A note of an unanswered order left by one test would make the next begin with a query instead
  // of `SaveOrders`.
  localStorage.clear()
  fakeServer.requests.length = 0
  // Without a user id above 0 `findSentOrder` gives up before it asks anything.
  store.sidebar.curUserId = 5
  orders = []
  answer = { rspCode: 0, data: { orderId: 'new', payNo: 'new' } }
  fakeServer.reply = address => {
    if (address.includes('SaveOrders')) return answer instanceof Error ? answer : { body: answer }
    // Matches `QueryOnlyOrder_new` too, which is the action that `findSentOrder` uses.
    if (address.includes('QueryOnlyOrder')) {
      const timeOf = ({ minutesAgo = 0 }: Payment) => getDateTimeStr(new Date(Date.now() - minutesAgo * 60_000), '-', true)
      return {
        body: {
          rspCode: 0,
          data: orders.map(payment => ({ payNo: payment.payNo, orderId: payment.orderId ?? payment.payNo, create_date: timeOf(payment) })),
        },
      }
    }
    // Ids and numbers go out as texts, so the comparison of goods has to convert them first. The
    // lines of all orders come back whatever was asked for.
    const data = orders.flatMap(({ payNo, orderId = payNo, lines }) =>
      lines.map(({ product_id, number, ...rest }) => ({
        payNo,
        orderId,
        product_id: String(product_id),
        number: String(number),
        ...rest,
      })),
    )
    return { body: { rspCode: 0, data } }
  }
})
const send = async (...lines: ReturnType<typeof line>[]) => {
  const { data, failure } = await ask(AppCommon.addSMOrderInfo, [order(...lines)])
  return data?.data?.payNo ?? failure
}

test.each([
  ['kept', { rspCode: 0, data: { payNo: 'P1' } }, { data: { rspCode: 0, data: { payNo: 'P1' } } }],
  ['waits for a phone number', { rspCode: '-3' }, { data: { rspCode: '-3' } }],
  [
    'the table is taken',
    { rspCode: -5, rspMsg: '该桌号有人下单中' },
    { failure: { refused: true, code: -5, message: '该桌号有人下单中' } },
  ],
])('an answer is an answer: %s', async (_, body, outcome) => {
  answer = body
  expect(await ask(AppCommon.addSMOrderInfo, [order(line(1))])).toEqual(outcome)
  // A refusal with a code is final and clears the note, so the second send goes straight to
  // `SaveOrders`. A note left behind would put a query between the two.
  await send(line(1))
  expect(asked()).toEqual(['SaveOrders', 'SaveOrders'])
})

// A text is the `payNo` that must be found, an object the failure that must remain. Goods are
// compared as sorted texts with their number, so one piece does not match two. The order of 60
// minutes ago falls before the limit, which is two minutes before the sending.
test.each<[string, Payment[], string | object]>([
  ['the order is there', [{ payNo: 'P2', lines: [line(1, 2, '少糖')] }], 'P2'],
  ['it never arrived', [], { refused: false }],
  ['there is another one alone', [{ payNo: 'P1', lines: [line(1, 1, '少糖')] }], { refused: false }],
  ['there is one that holds more', [{ payNo: 'P1', lines: [line(1, 2, '少糖'), line(2)] }], { refused: false }],
  ['there is the same one of an hour ago', [{ payNo: 'P1', lines: [line(1, 2, '少糖')], minutesAgo: 60 }], { refused: false }],
])('without an answer the server is asked: %s', async (_, there, expected) => {
  answer = new Error()
  orders = there
  const outcome = await send(line(1, 2, '少糖'))
  if (typeof expected === 'string') expect(outcome).toBe(expected)
  else expect(outcome).toMatchObject(expected)
})

test.each([
  ['the connection broke', new Error()],
  ['something on the way has refused', { error: 'gateway timeout' }],
])('who tries again after %s is led to what the server has taken', async (_, lost) => {
  answer = lost
  const { reply } = fakeServer
  // Only `SaveOrders` still gets its reply. The query after it fails, so the note of the
  // unanswered order stays.
  fakeServer.reply = (address, request) => (address.includes('SaveOrders') ? reply(address, request) : new Error())
  await send(line(1))
  orders = [{ payNo: 'P1', lines: [line(1)] }]
  // Nothing is sent as long as nobody knows.
  expect(await send(line(1))).toMatchObject({ refused: false, message: expect.stringContaining('无法确认') })

  fakeServer.reply = reply
  expect(await send(line(1))).toBe('P1')
  // One `SaveOrders` in three sends: the second stopped at the failed query, the third found P1.
  expect(asked().filter(action => action === 'SaveOrders')).toHaveLength(1)
  answer = { rspCode: 0, data: { payNo: 'P2' } }
  // Finding P1 has cleared the note, so the same goods now count as a new order.
  expect(await send(line(1))).toBe('P2')
})

test('what is added to the bill of a table is found beside the dishes before it, and is not taken for one of them', async () => {
  const add = async () => (await ask(AppCommon.addSMOrderInfo, [{ ...order(line(1)), odtype: tableBill }])).data?.data?.payNo
  answer = { rspCode: 0, data: { orderId: 'first', payNo: 'bill' } }
  await add()
  // One minute ago is within the two minutes allowed for clocks. Only because `first` is the
  // confirmed order does the search begin after it; otherwise its equal dishes would pass for the
  // lost ones.
  orders = [{ payNo: 'bill', orderId: 'first', lines: [line(1)], minutesAgo: 1 }]
  answer = new Error()
  expect(await add()).toBeUndefined()
  // With the first dishes of a bill come its charges.
  orders.unshift({ payNo: 'bill', orderId: 'second', lines: [line(1), line(9)] })
  expect(await add()).toBe('bill')
})
