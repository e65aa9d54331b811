/*
 * Checks which guests `withGuests` charges for tea, by counting the orders that come back for a
 * single dish.
 */
import { expect, test } from 'vitest'
import { kept } from '@/core/storage'
import type { SMOrderInfo } from '@/core/store'
import { setCurrentShopInvCode } from '@/core/tables'
import { withGuests } from './tableGuests'

test.each<[string, Partial<SMOrderInfo>, charges: number]>([
  ['at a table', { table_num: '8' }, 1],
  ['invited by a promoter, without a table', { sourceId: 'A1B2' }, 1],
  ['invited after he had chosen', { companyId: 108 }, 1],
  ['invited, but it is brought to his door', { sourceId: 'A1B2', way: 72 }, 0],
  ['neither at a table nor invited', {}, 0],
])('who is charged for tea: a guest %s', (_, guest, charges) => {
  const tea = { companyId: guest.companyId ?? 107, linkNo: 0, amount: 5, detail: [{ product_id: 11, number: 1, price: 5, amount: 5 }] }
  // The invitation belongs to shop 108, so a guest of shop 107 counts as invited only through his
  // own `sourceId`.
  setCurrentShopInvCode(108, 'A1B2')
  const id = guest.companyId ?? 107
  // The charge must lie under the shop of this row's guest, or there would be nothing to add.
  kept.teaSiteOrders.write({ id, list: [tea as unknown as SMOrderInfo], pidlist: [11], perCntIdList: [11] })
  const dish = { companyId: 107, table_num: '', sourceId: '', way: 71, detail: [{ product_id: 13 }], ...guest } as unknown as SMOrderInfo
  expect(withGuests([dish])).toHaveLength(1 + charges)
})
