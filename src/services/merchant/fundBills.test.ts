/*
 * Feeds the fake server a bill whose fee carries JSON as text, and checks the `serviceFees` made
 * of it: a list, also for empty text, but null where the text is broken.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { getFundBillDetail } from './fundBills'

test.each([
  ['its goods', '[{"text":"到店商品","ratio":"5%","amount":"1.25"}]', [{ text: '到店商品', ratio: '5%', amount: 1.25, list: [] }]],
  ['none', '[]', []],
  ['no word of them', '', []],
  ['something that nobody can read', '[{', null],
])('what the platform keeps of a payment comes with %s', async (_, extendJson, serviceFees) => {
  // `billOf` reads `serviceFees` only for this `feeType`; another one would give [] whatever the
  // text.
  fakeServer.reply = () => ({ body: { code: 0, msg: '', data: { fees: [{ feeType: 2, extendJson }] } } })
  const { data } = await ask(getFundBillDetail, { companyId: 101, transactionNo: 'T1' })
  expect(data!.fees[0].serviceFees).toEqual(serviceFees)
})
