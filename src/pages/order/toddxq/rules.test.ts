/*
 * Pins down how the rows of one payment become a group, how a table's bill splits into rounds,
 * which pickup times a shop offers, and which coupon fits or is suggested. Two small builders
 * supply a plain order row and a plain coupon, and a case overrides just the fields it is about.
 * The tests share no changing state, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import { couponFault, isUsable, suggestedCoupon } from '@/components/ordering/couponRules'
import * as AppCommon from '@/services/AppCommon'
import { Pickup, tableBill, Way } from '@/services/terms'
import { payGroupOf, roundsOf } from './group'
import { pickupDays } from './pickupTimes'

/**
 * Without a status the row counts as unpaid: the cases below rely on `payGroupOf` keeping it.
 */
const row = (change: object = {}) =>
  AppCommon.orderOf({ orderId: 'D1', payNo: 'P1', wxtype: 1, way: 71, table_num: '5', amount: 10, ...change })
const noTable = '-1'

// `toMatchObject` compares only the fields named here, but an array must match in length. So the
// last case proves that the paid row is gone from `orders`, while its `sourceId` still counts for
// the group.
test.each([
  ['a table', [row()], { way: Way.eatenIn, deliveryflag: Pickup.now, tableNo: '5', mustChooseTable: false }],
  ['no way: eaten at the shop', [row({ way: 0 })], { way: Way.eatenIn }],
  ['no table: written off', [row({ table_num: '' })], { deliveryflag: Pickup.writtenOff, tableNo: '' }],
  ['table 0, which is none', [row({ table_num: '0' })], { deliveryflag: Pickup.writtenOff, tableNo: '' }],
  ['a table still to be chosen', [row({ table_num: noTable })], { tableNo: '', mustChooseTable: true }],
  ['a time that stands', [row({ deliveryflag: 0, deliverytime: '2026-05-06 18:30:00' })], { deliveryflag: Pickup.fixed }],
  [
    'a time that can change',
    [row({ deliveryflag: 3, deliverytime: '2026-05-06 18:30:00' })],
    { deliveryflag: Pickup.now, deliverytime: '2026-05-06 18:30:00' },
  ],
  ['sent goods', [row({ wxtype: 0, way: 0, deliveryId: 9, table_num: '' })], { way: Way.sent, deliveryflag: Pickup.now, deliveryId: 9 }],
  ['one of two paid', [row({ status: 1, sourceId: 'abc' }), row({ orderId: 'D2' })], { sourceId: 'abc', orders: [{ orderId: 'D2' }] }],
])('what is paid together: %s', (_, rows, group) => expect(payGroupOf(rows, noTable)).toMatchObject(group))
test.each([
  ['an order', {}, '2026-05-06 12:10:00'],
  ['the bill of a table', { odtype: tableBill }, undefined],
  ['the rest of a deposit', { printed: 5 }, undefined],
])('how long %s waits for its payment', (_, change, end) => {
  const { payableUntil } = payGroupOf([row({ create_date: '2026-05-06 12:00:00', ...change })], noTable)!
  // An undefined `end` passes through `&&` as it is; `new Date(undefined)` would give NaN instead.
  expect(payableUntil).toBe(end && new Date(end).getTime())
})
test('nothing is left to pay', () => expect(payGroupOf([row({ status: 1 })], noTable)).toBeUndefined())

test('the bill of a table shows its rounds', () => {
  const line = (orderId: string, number: number) => ({ orderId, number }) as never
  // The first two agree in `odtype`, way and time, so they share a key and become one round. The
  // line with number 0 is dropped, which leaves one line, not two.
  const orders = [
    { ...row({ create_date: '2026-05-06 12:00:00' }), detail: [line('a', 1)] },
    { ...row({ create_date: '2026-05-06 12:00:00' }), detail: [line('b', 0)] },
    { ...row({ create_date: '2026-05-06 12:30:00', way: 70 }), detail: [line('c', 2)] },
  ]
  expect(roundsOf(orders).map(({ isFirst, way, lines }) => [isFirst, way, lines.length])).toEqual([
    [true, 71, 1],
    [false, 70, 1],
  ])
})

// Slots start after the given minute: from 10:40 the half hour is past, so the hour goes up to
// 11:00, and 10:20 still gets 10:30. An opening at 09:00 therefore first offers 09:30. Hours
// without a dash give no slots.
test.each([
  ['09:00 - 22:00', '10:40', ['11:00', '11:30', '22:00'], '09:30'],
  ['09:00 - 22:00', '10:20', ['10:30', '11:00', '22:00'], '09:30'],
  ['09:30-14:00', '07:10', ['10:00', '10:30', '14:00'], '10:00'],
  ['09:00-22:00', '22:10', [], '09:30'],
  ['全天', '10:00', [], undefined],
])('a shop open %s takes orders at %s for', (hours, time, [first, second, last], tomorrow) => {
  const [today, next] = pickupDays(hours, new Date(`2026-05-06T${time}`))
  const times = today.slots.map(slot => slot.time)
  // Without slots all three are undefined, just like the names destructured from an empty list.
  expect([times[0], times[1], times.at(-1)]).toEqual([first, second, last])
  expect(next.slots[0]?.time).toBe(tomorrow)
  expect(today.name).toBe('今天(周三)')
})
test('hours that end after midnight belong to the next day', () => {
  const [today] = pickupDays('10:00-02:00', new Date('2026-05-06T23:40'))
  // Closing at 2 is before opening at 10, so it counts as hour 26. From 23:40 the first slot is
  // hour 24, shown as 00:00 of the next day.
  expect(today.slots.map(({ at }) => at)).toEqual(['00:00', '00:30', '01:00', '01:30', '02:00'].map(time => `2026-05-07 ${time}:00`))
})

const coupon = (id: number, mold: number, couponMoney: number, more: object = {}) => ({
  id,
  mold,
  couponMoney,
  fullMoney: 0,
  discount: 0,
  useType: '12,13',
  validDate: new Date('2030-01-01'),
  ...more,
})
test.each([
  ['equal ones: without a threshold', [coupon(1, 0, 10), coupon(2, 1, 10)], 100, 2],
  ['the larger reduction', [coupon(1, 0, 15), coupon(2, 1, 10)], 100, 1],
  ['not more than the order', [coupon(1, 1, 5), coupon(2, 1, 8)], 6, 1],
  ['a share, if there is no money', [coupon(1, 2, 0, { discount: 9 }), coupon(2, 2, 0, { discount: 8.5 })], 100, 1],
])('of several coupons one is suggested: %s', (_, coupons, goods, id) => expect(suggestedCoupon(coupons, goods)?.id).toBe(id))

// The goods are of type 13 and cost 50. The text "1" is part of "13" but must not match it, and
// 50.01 misses the threshold by the smallest step.
test.each([
  ['fits', {}, true],
  ['is for other goods', { useType: '1' }, false],
  ['has run out', { validDate: new Date('2020-01-01') }, false],
  ['asks for a larger order', { fullMoney: 50.01 }, false],
])('a coupon that %s', (_, more, usable) => expect(isUsable(coupon(1, 0, 5, more), [13], 50)).toBe(usable))

// Both limits include the equal amount: 5 off 5 with a threshold of 5 gives no fault.
test('a coupon may take all of the amount, not more', () => {
  expect(couponFault(coupon(1, 0, 5, { fullMoney: 5 }), 5)).toBeUndefined()
  expect(couponFault(coupon(1, 0, 5.01), 5)).toBe('优惠额度已超过应付金额！')
})
