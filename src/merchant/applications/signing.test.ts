/*
 * Checks which statuses of a YS application make unsignedAmong list the account: 20 and 6 do, 2
 * doesn't.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { unsignedAmong } from './signing'

test.each([
  ['whose contract is there', 20, 'https://sign.example/1', ['YS']],
  ['whose contract comes by a short message', 6, '', ['YS']],
  ['that is still looked through', 2, '', []],
])('an application %s', async (_, status, singleLink, unsigned) => {
  fakeServer.reply = () => ({ body: { code: 0, data: { id: 1, status, auditResult: { singleLink } } } })
  // Only accounts with `validStatus` 2 are asked about at all.
  expect(await unsignedAmong([{ acType: 'YS', validStatus: 2 }], 101)).toEqual(unsigned)
})
