/*
 * Checks which offers are refused and which are sent to be saved. A fault is keyed by the offer's
 * position in the shown list, not by its id: the gift of nothing belongs to id 2 and is reported
 * at 1.
 */
import { expect, test } from 'vitest'
import { changedOffers, offersFault } from './offers'

const offer = (id: number, payAmount: number, giveAmount = 10, type = 0) => ({ id, type, payAmount, giveAmount, delFlag: 0 })

test.each([
  ['an offer that is still empty', [offer(0, 0)], [], { 0: '充值金额值无效！' }],
  ['a gift of nothing', [offer(1, 100), offer(2, 200, 0)], [], { 1: '获得金额值无效！' }],
  ['a free order of nothing', [offer(1, 100, 0, 1)], [], { 0: '免单金额值无效！' }],
  ['a cent is enough', [offer(1, 0.01, 0.01)], [], undefined],
  ['two new ones for the same amount', [offer(0, 100), offer(0, 100)], [], { 0: '充值赠送：充值金额重复！' }],
  ['a new one for the amount of one that was deleted', [offer(0, 100)], [offer(7, 100)], { 0: '充值赠送：充值金额重复！' }],
])('%s', (_, shown, stored, fault) => expect(offersFault(shown, stored)).toEqual(fault))

// Offer 1 is no longer shown, so its stored values come back with `delFlag` 1. Offer 2 comes back
// as shown, with 200 instead of 50.
test('an offer that was emptied and then deleted is deleted with its own amount', () =>
  expect(changedOffers([offer(2, 200)], [offer(1, 100), offer(2, 50)])).toEqual([{ ...offer(1, 100), delFlag: 1 }, offer(2, 200)]))
