/*
 * Puts the same five codes to two calls and checks which of them count as success: the bill
 * accepts 1 besides 0 and 200, the staff call does not.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import * as MerchantApi from './MerchantApi'

test.each<[string, () => Promise<{ failure?: unknown }>, number[]]>([
  ['a bill', () => ask(MerchantApi.getFundBillDetail, { transactionNo: 'T1' }), [0, 1, 200]],
  ['a member of the staff', () => ask(MerchantApi.getStaffById, { id: 5 }), [0, 200]],
])('%s comes with some codes, and with others it is refused', async (_, question, good) => {
  for (const code of [-1, 0, 1, 200, 500]) {
    fakeServer.reply = () => ({ body: { code, msg: '', data: { id: 5 } } })
    // The code stands on both sides so that a failed comparison shows which one it was.
    expect([code, !(await question()).failure]).toEqual([code, good.includes(code)])
  }
})
