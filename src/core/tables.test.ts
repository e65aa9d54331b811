/*
 * Checks what is kept of a scanned table, an invitation and a table's number of guests, and when
 * it runs out. The functions share `localStorage` and compare kept times with the clock, so each
 * test starts with empty storage at a fixed noon and moves the time itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  getCurrentShopInvCode,
  getCurrentTableNo,
  getFullTableNo,
  getTableNoOrder,
  setCurrentTableNo,
  setShopInvCodeTableNo,
  setTableNoOrder,
} from './tables'

const start = new Date(2026, 2, 5, 12, 0, 0)
const after = (seconds: number) => vi.setSystemTime(start.getTime() + seconds * 1000)
beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] })
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

// Whole minutes are compared: 1859 seconds still pass as 30, while 1860 make 31. The comma in the
// table's name must survive, as commas also separate the kept fields.
test.each([
  ['for its half hour, to the minute', 102, 30 * 60 + 59, '靠窗,8'],
  ['no longer', 102, 31 * 60, ''],
  ['in its own shop only', 103, 0, ''],
])('a scanned table counts %s', (_, shop, seconds, tableNo) => {
  setCurrentTableNo(102, '靠窗,8')
  after(seconds)
  expect(getCurrentTableNo(shop)).toBe(tableNo)
})

// Shop -9 matches whichever shop is asked for. A time that can't be read, or a missing one, leaves
// no code.
test.each([
  ['102,A7,2026/03/05 11:50:00', 'A7'],
  ['-9,A7,2026/03/05 11:50:00', 'A7'],
  ['103,A7,2026/03/05 11:50:00', ''],
  ['102,A7,昨天', ''],
  ['102,A7', ''],
])('what another version has kept of an invitation is read: %s', (text, code) => {
  localStorage.setItem('QZV-Shop-ShopInvCode', text)
  expect(getCurrentShopInvCode(102)).toBe(code)
})

test.each([
  ['', '8', 1, '8', ''],
  ['A7', '8', 0, '8', ''],
  ['A7', '8', 1, '8', '8'],
  ['A7', '', 1, 'SelectTableNo', 'SelectTableNo'],
])('invited by "%s" to table "%s" with the switch at %i: table "%s"', (code, tableNo, rewTableSwitch, table, remembered) => {
  // The array is evaluated from left to right, so the table is set before it is read back.
  expect([setShopInvCodeTableNo(102, code, tableNo, rewTableSwitch), getCurrentTableNo(102)]).toEqual([table, remembered])
})

test.each([
  ['8', '8桌'],
  ['8桌', '8桌'],
  ['', ''],
])('table "%s" is called "%s"', (tableNo, name) => expect(getFullTableNo(tableNo)).toBe(name))

test('how many eat at a table is remembered until its order is old', () => {
  setTableNoOrder(102, '8', 'P1', 4, start)
  expect([getTableNoOrder(102, '8'), getTableNoOrder(102, '9').haveCache]).toEqual([{ personCnt: 4, haveCache: true }, false])
  // Exactly 120 minutes later the entry has run out, since its end must lie after now. The count
  // is still returned.
  after(2 * 3600)
  expect(getTableNoOrder(102, '8')).toEqual({ personCnt: 4, haveCache: false })
})
