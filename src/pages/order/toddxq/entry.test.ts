/*
 * Checks which source findPayNo takes the payment number from when link, address and storage may
 * each hold one.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { kept } from '@/core/storage'
import { findPayNo } from './entry'

const payNo = 'T20261222123000581'
// Storage and address outlive a test, and a leftover number in either would be found by the next
// one.
beforeEach(() => {
  localStorage.clear()
  history.replaceState(null, '', '/')
  fakeServer.reply = address => ({ body: { rspCode: 0, list: address.includes('orderId=1234567890123') ? [{ payNo }] : [] } })
})

// The payment number has 18 characters and is taken as it is; the order number has 13, within the
// limit of 14, and is looked up first.
test.each<[string, query: Record<string, string>, before: () => unknown, string]>([
  ['a link names the payment', { payno: payNo, oid: '1' }, () => kept.orderId.write('2'), payNo],
  ['it gives its number as that of an order', { oid: payNo }, () => kept.orderId.write('2'), payNo],
  ['it names one order of it', { oid: '1234567890123' }, () => {}, payNo],
  ['a provider leads back here', {}, () => history.replaceState(null, '', `/?out_trade_no=${payNo}&sign=1#/toddxq`), payNo],
  ['without a number it is the last order', {}, () => kept.orderId.write('1234567890123'), payNo],
  ['and never all orders at once', {}, () => {}, ''],
])('what is paid: %s', async (_, query, before, found) => {
  before()
  expect(await findPayNo(query)).toBe(found)
})
