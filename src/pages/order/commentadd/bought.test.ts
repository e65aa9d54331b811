/*
 * Checks where the facts about a bought product come from: the order's lines and draws where the
 * link only names the order, or the link alone where it says enough.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { useVisit } from '@/components/frame/visit'
import { store } from '@/core/store'
import { useBought } from './bought'

const open = (query: Record<string, string>) => inSetup(() => useBought(query, useVisit()))
const answers = {
  QueryOrdersDetailNew: [
    { product_id: '7', productName: '奶茶', attributeOne: '大杯', lblname: '少糖', periods: '31' },
    { product_id: '8', productName: '可颂', periods: '32' },
  ],
  QuerySpellOrder: [
    { win: 1, cmoney: 8.8 },
    { cmoney: '1.1', cmoneysm: 0.2 },
    { type: 12, win: 1, cmoneysm: 0.1 },
  ],
}

test('of an order that the link only names, its line and its draws are looked up', async () => {
  // A guest would get the bare entry back, with nothing asked.
  store.toggleUSER(1028846)
  fakeServer.reply = address => ({ body: { rspCode: 0, data: Object.entries(answers).find(([action]) => address.includes(action))![1] } })
  const bought = open({ oid: 'D1', pid: '7' })
  // `useBought` returns at once and fills the object later, hence the poll. The third draw has
  // `win` 1 but is not counted as won. The amounts 8.8, 1.1, 0.2 and 0.1 make 10.2.
  await expect.poll(() => bought).toMatchObject({ note: '奶茶 大杯/少糖', periodId: 31, won: 1, lost: 2, redAmount: 10.2 })
})

test('what the link says of it is taken, and not asked for', () => {
  fakeServer.requests = []
  // The lone % at the end is no valid escape, so the name is expected as it came.
  const said = { oid: 'D1', pid: '7', pn: '%E5%A5%B6%E8%8C%B6 100%', nt: '大杯', spid: '31', lcnt: '2', camt: '1.256' }
  expect(open(said)).toMatchObject({ productName: '%E5%A5%B6%E8%8C%B6 100%', note: '大杯', periodId: 31, won: 0, lost: 2, redAmount: 1.26 })
  expect(fakeServer.requests).toEqual([])
})
