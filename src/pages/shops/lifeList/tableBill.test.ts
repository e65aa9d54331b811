/*
 * Checks what `keepTable` does with the table on the page once none is remembered for the shop.
 * The fake server's list of bills decides whether the guest still sits there.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { store } from '@/core/store'
import { getCurrentTableNo } from '@/core/tables'
import { toast } from '@/core/toast'
import type { Storefront } from './page'
import { keepTable } from './tableBill'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
beforeEach(() => localStorage.clear())

const bill = { payNo: 'P1', status: 0 }
test.each([
  ['whoever has ordered there still has it', 'A3', [bill], 'A3'],
  ['nobody else has', 'A3', [], ''],
  ['it can still be chosen by who has none yet', 'SelectTableNo', [], 'SelectTableNo'],
])('half an hour after a table was seen last %s', async (_, curTableNo, list, left) => {
  // Has to be above 0: for a guest who isn't logged in `isStillSeated` says no without asking for
  // a bill.
  store.sidebar.curUserId = 8
  vi.mocked(toast).mockClear()
  fakeServer.reply = () => ({ body: { rspCode: 0, list } })
  const page = { curCompanyId: 7, curTableNo } as Storefront
  expect(await keepTable(page)).toEqual({ data: left !== '' })
  // The page and the storage have to agree, whether the table was kept or given up.
  expect([page.curTableNo, getCurrentTableNo(7)]).toEqual([left, left])
  expect(toast).toHaveBeenCalledTimes(left ? 0 : 1)
})
