/*
 * Checks how the states of an order and of its delivery combine into the texts and the step to
 * show.
 */
import { expect, test } from 'vitest'
import { getDeliveryStatInfo, getTAWStatDefault } from './order'

// The first number picks the text: 0 picture, 1 title, 3 note. The note is read before troubles
// are looked up, so a refund leaves it.
test.each([
  ['the picture has the number of the step', [0, 6, 50], 'qzv_taw_orderstat50.png'],
  ['an unknown step is the first', [1, 1, 0], '下单成功'],
  ['a refund counts for more than the rider', [1, 4, 30], '商家已退款'],
  ['the note stays also then', [3, 3, 30], '商家已出餐'],
])('%s', (_, [what, orderState, deliveryState], text) => expect(getDeliveryStatInfo(what, orderState, deliveryState)).toBe(text))

test.each([
  ['taken by the shop', [72, 5, 0], 10],
  ['handed to the rider, who has not reported yet', [72, 6, 0], 30],
  ['the rider knows better', [72, 6, 40], 40],
  ['done, however it was served', [71, 2, 0], 80],
])('%s', (_, [way, orderState, deliveryState], step) => expect(getTAWStatDefault(way, orderState, deliveryState)).toBe(step))
