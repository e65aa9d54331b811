/*
 * Covers how a link, a scan and what was kept from earlier visits settle the shop, its table and
 * the part of its menu. The functions under test write to storage as well as answer, so several
 * cases check both or call them in a row.
 */
import { beforeEach, expect, test } from 'vitest'
import { getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import { getStoreScanPid, readEntry, storeScanPid, tableAt } from './entry'

const toChoose = 'SelectTableNo'
// What one case keeps would otherwise decide the table or shop of the next.
beforeEach(() => localStorage.clear())

test.each([
  ['a scanned table takes the place of the last one', { id: '7', scanCode: 'A3' }, 'A3'],
  ['one that is to be chosen counts for more', { id: '7', scanCode: 'A3', tableSwitch: '1' }, toChoose],
  ['without a scan the last one stays', { id: '7' }, '8'],
  ['but not in another shop', { id: '9' }, ''],
])('%s', (_, query, table) => {
  // Shop 7 starts with table 8, so the case with shop 9 shows that a table is kept for each shop
  // separately.
  setCurrentTableNo(7, '8')
  expect(readEntry(query).curTableNo).toBe(table)
  expect(getCurrentTableNo(Number(query.id))).toBe(table)
})

test('a link without a shop leads to the last one', () => {
  expect(readEntry({}).curCompanyId).toBe(0)
  readEntry({ id: '7' })
  // The order counts: the first call finds the 7 kept above, and the second would overwrite it
  // with 9, as a picked shop goes before the link's 8.
  expect([readEntry({}).curCompanyId, readEntry({ id: '8' }, 9).curCompanyId]).toEqual([7, 9])
})

const shop = { id: 7, scanCodeSwitch: 0, payLaterSwitch: 0, rewTableSwitch: 0 }
const scanned = { isScan: 1, curTableNo: 'A3', tableSwitch: 0, shopInvCode: '' }
test.each([
  ['a shop that does not serve at tables', shop, scanned, { isRefused: true, curTableNo: '' }],
  ['it does once one can pay later', { ...shop, payLaterSwitch: 1 }, scanned, { isRefused: false, curTableNo: 'A3' }],
  [
    'a table that is to be chosen is no scanned one',
    shop,
    { ...scanned, curTableNo: toChoose },
    { isRefused: false, curTableNo: toChoose },
  ],
  [
    'who is invited may choose a table',
    { ...shop, rewTableSwitch: 1 },
    { ...scanned, isScan: 0, curTableNo: '', shopInvCode: 'X7' },
    { tableSwitch: 1, curTableNo: toChoose },
  ],
])('%s', (_, at, page, expected) => expect(tableAt(at, page)).toMatchObject(expected))

// A type that is already kept isn't added again: 3, 4, 3 leaves [3, 4], whose last entry is 4.
// Shop 8 has no entry and gives 0.
test('a guest finds the part of the menu again that he has scanned last', () => {
  for (const type of [3, 4, 3]) storeScanPid(7, type)
  expect([getStoreScanPid(7), getStoreScanPid(8)]).toEqual([4, 0])
})
