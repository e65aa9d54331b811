/*
 * Builds order rows from raw server fields, passes them through cardsOf and checks the resulting
 * cards: label, sums, refunds, lines and whether the payment can be cancelled. The rows share one
 * payment number, so several rows make one card with several orders. The label cases depend on the
 * tab of the list as well as on the orders, and on a fixed time wherever something can expire.
 */
import * as AppCommon from '@/services/AppCommon'
import { expect, test } from 'vitest'
import type { OrderLineRow, OrderQueryRow } from '@/services/order/order'
import { allOrders, cardsOf } from './orderCards'

/**
 * Fixed, because the cases with wxday depend on it: 14 days from 2 May are over by now, 14 days
 * from 18 May are not.
 */
const now = new Date('2026-05-20 12:00:00')
/**
 * Without a change this is a paid order to be used at the shop, labelled 待核销. A case names just
 * the fields in which it differs.
 */
const row = (change: Record<string, unknown> = {}): OrderQueryRow =>
  AppCommon.orderOf({
    payNo: 'P1',
    orderId: 'A',
    way: 71,
    odtype: 2,
    wxtype: 1,
    anum: 1,
    ostatus: 1,
    create_date: '2026-05-01 10:00:00',
    ...change,
  })
const cardOf = (rows: Record<string, unknown>[], tab = allOrders) => cardsOf(rows.map(row), [], tab, now)[0]

/**
 * A tab is known by the state that it shows, so these numbers are also values of ostatus.
 */
const [toPay, toSend, toReceive] = [0, 1, 6]
const taken = { way: 72, wxtype: 0 }
// The tab decides where paid and unpaid orders meet. With states 0 and 1, the tab 0 skips the
// first rule of the table and ends at unpaid, while the list of all and the tab 1 stop at paid.
// There the unpaid order stays on the card, and its wxtype 1 is enough for 待核销 although the two
// paid ones have wxtype 0.
test.each<[string, Record<string, unknown>[], string, number?]>([
  ['not paid', [{ ostatus: 0 }], '去支付'],
  ['paid in part, among those to pay', [{ ostatus: 0 }, { ostatus: 1 }], '去支付', toPay],
  ['paid in part, among all', [{ ostatus: 0 }, { ostatus: 1 }], '待核销'],
  ['paid in part, among those to send', [{ ostatus: 0 }, { ostatus: 1, wxtype: 0 }, { ostatus: 1, wxtype: 0 }], '待核销', toSend],
  ['sent in part, among those to receive', [{ ostatus: 0 }, { ostatus: 6 }], '待收货', toReceive],
  ['some refunded, the others used', [{ ostatus: 4 }, { ostatus: 14 }, { ostatus: 2 }], '已完成'],
  ['all refunded, in whole or in part', [{ ostatus: 4 }, { ostatus: 14 }], '已退款'],
  ['all refunds failed', [{ ostatus: 11 }], '退款失败'],
  ['one cancelled, the other paid', [{ ostatus: 3 }, { ostatus: 1 }], '已取消'],
  ['a parcel under way, the other one used', [{ ostatus: 6, way: 0 }, { ostatus: 2 }], '待收货'],
  ['paid, and its group is not full: nobody pays twice', [{ ostatus: 5, way: 0 }], '团购中'],

  ['for the shop, without a table', [{}], '待核销'],
  ['for a table', [{ table_num: 'A08' }], '待结账'],
  ['for table 0, which is none', [{ table_num: '0' }], '待核销'],
  ['the bill of a table', [{ odtype: 7, table_num: 'A08' }], '已结账'],
  ['for when the guest likes', [{ odtype: 1 }], '已预约'],
  ['a parcel', [{ odtype: 1, way: 0, wxtype: 0 }], '待发货'],
  ['waiting for the draw that decides', [{ linkNo: 11, spellType: 10, pstatus: 0 }], '未开奖'],
  ['not won', [{ linkNo: 11, spellType: 10, pstatus: 2 }], '开奖未中'],
  ['paid at the till', [{ pay: '32' }], '已完成'],

  ['brought: the shop has it', [{ ...taken, ostatus: 5 }], '商家已接单'],
  ['brought: a rider has it', [{ ...taken, ostatus: 6 }], '骑手已接单'],
  ['brought: there', [{ ...taken, ostatus: 2, deliveryStatus: 50 }], '订单已完成'],
  ['brought: a step that nobody knows', [{ ...taken, ostatus: 5, deliveryStatus: 33 }], '待出餐'],

  ['too late, counted from the purchase', [{ linkNo: 11, spellType: 12, wxday: 14 }], '已过期'],
  ['in time, counted from the draw', [{ linkNo: 11, spellType: 8, wxday: 14, pstatus: 2, owcnt: 1, win_date: '2026-05-18' }], '待核销'],
  ['too late, counted from the last change', [{ wxday: 14, update_date: '2026-05-02 10:00:00' }], '已过期'],
  ['brought, which never is too late', [{ ...taken, wxtype: 1, wxday: 14, deliveryStatus: 20 }], '备货中'],
])('an order %s', (_, rows, label, tab) => expect(cardOf(rows, tab).label).toBe(label))

test('a card has the sums of all its orders, with the way that the buyer pays', () => {
  const order = { ...taken, ostatus: 1, amount: '20.10', bgfee: 2, exfee: 5 }
  expect(
    cardOf([
      { ...order, payamount: '10.05', coinsAmount: 5, synid: '3' },
      { ...order, payamount: '10.10' },
    ]),
  ).toMatchObject({
    amount: 47.2,
    paid: 25.15,
    saved: 22.05,
    count: 4,
  })
  // With fgfee set, exfee drops out of the sum: 20.10 + 2 = 22.1.
  expect(cardOf([{ ...order, fgfee: 1 }]).amount).toBe(22.1)
})

// The last case has also run out of time. It still counts as failed because the card looks at the
// status the server sent, not at the one derived from the date.
test.each<[string, Record<string, unknown>[], returned: number, failedRefund: number]>([
  ['all of it', [{ ostatus: 11, refundAmount: 31 }], 0, 31],
  ['a part of it', [{ ostatus: 4, refundAmount: 20 }, { ostatus: 11, refundAmount: 31 }, {}], 20, 31],
  ['what nobody can fetch any more', [{ ostatus: 11, refundAmount: 31, wxday: 14, update_date: '2026-05-02' }], 0, 31],
])('money whose refund has failed has not come back: %s', (_, rows, returned, failedRefund) =>
  expect(cardOf(rows)).toMatchObject({ returned, failedRefund }),
)

// On this tab the payment counts as unpaid, so order A leaves the card together with its 30 and
// its line; 128 and one piece remain.
test('of a payment that was paid in part only the rest is due', () => {
  const [paid, rest] = [row({ amount: 30 }), row({ orderId: 'B', ostatus: 0, amount: 128 })]
  const lines = ['A', 'B'].map(orderId => ({ payNo: 'P1', orderId, number: 1 }) as OrderLineRow)
  expect(cardsOf([paid, rest], lines, toPay)).toMatchObject([{ amount: 128, count: 1, lines: [{ orderId: 'B' }] }])
})

// The second case still has state 0, since the tab shows unpaid orders, but the paid order B
// forbids cancelling. In the last two all orders are unpaid, so what forbids it is that
// payableUntil names no end.
test.each<[string, Record<string, unknown>[], boolean]>([
  ['an order that waits for its payment', [{}, { orderId: 'B' }], true],
  ['one of which a part is paid', [{}, { orderId: 'B', ostatus: 1 }], false],
  ['the bill of a table', [{ odtype: 7 }], false],
  ['what is left after a deposit', [{ printed: 5 }], false],
])('only what the server takes back can be cancelled: %s', (_, rows, canCancel) =>
  expect(
    cardOf(
      rows.map(row => ({ ostatus: 0, ...row })),
      toPay,
    ),
  ).toMatchObject({ state: 0, canCancel }),
)

test('a line that is answered twice shows once, and one of none not at all', () => {
  const line = {
    payNo: 'P1',
    orderId: 'A',
    product_id: '7',
    detail_id: '1',
    attributeOne: '大杯',
    lblname: '少糖',
    number: 1,
  } as OrderLineRow
  // The repeated line has the same key and collapses. Without 少糖 the key differs, so that line
  // stays, and the one with number 0 is dropped before keys are compared.
  const [{ lines }] = cardsOf([row()], [line, line, { ...line, lblname: '' }, { ...line, detail_id: '2', number: 0 }])
  expect(lines.map(({ specs }) => specs)).toEqual(['大杯/少糖', '大杯'])
})
