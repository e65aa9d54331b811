/*
 * Fakes the order list that `isPaid` asks for: cancelled orders (3) are left out, one unpaid order
 * (0) spoils the rest, and an empty remainder counts as unpaid.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { PayKind } from '../terms'
import { isPaid } from './payment'

test.each([
  ['all of it', [1, 2], true],
  ['a part', [1, 0], false],
  ['what was not cancelled', [1, 3], true],
  ['nothing: it was cancelled', [3, 3], false],
  ['nothing: it is gone', [], false],
])('paid is %s', async (_, states, paid) => {
  fakeServer.reply = () => ({ body: { rspCode: 0, list: states.map(status => ({ status })) } })
  expect(await isPaid(PayKind.order, 'P1')).toBe(paid)
})
