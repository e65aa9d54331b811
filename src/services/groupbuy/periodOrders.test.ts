/*
 * Checks that rows read through `getDrawOrderList` get distinct keys, and that `eachOrderOnce`
 * merges the pieces of an instant order alone.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { fakeServer } from '@/testing/fakeServer'
import { eachOrderOnce, getDrawOrderList } from './periodOrders'

test('an order that is drawn at once is one entry, however many pieces it has; every other place in a draw is one', async () => {
  const row = (orderId: string, type: number, sn: string) => ({ id: 5, orderId, sid: 9, type, sn })
  const [instant, usual] = [14, 0]
  const data = [row('A', instant, '1'), row('A', instant, '2'), row('A', instant, '3'), row('B', usual, '4'), row('B', usual, '5')]
  fakeServer.reply = () => ({ body: { rspCode: 0, data } })
  const { data: rows = [] } = await ask(getDrawOrderList, { userId: 1 }, { size: 10, index: 1 })
  const orders = eachOrderOnce(rows)
  expect(orders.map(({ orderId }) => orderId)).toEqual(['A', 'B', 'B'])
  // Both B rows share order and period, so just `sn`, 4 and 5, keeps their keys apart.
  expect(new Set(orders.map(({ key }) => key)).size).toBe(3)
})
