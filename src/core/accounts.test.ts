/*
 * Checks what is left of a merchant's login after a reload. Setting the account also writes its
 * shop to storage; then the shop list and the default shop are emptied in the store.
 * checkStoreUserLogin must fill both again from storage before it can answer true.
 */
import { beforeEach, expect, test } from 'vitest'
import { checkStoreUserLogin, setStoreAccountInfo } from './accounts'
import { kept } from './storage'
import { store } from './store'

const account = { id: 3, userId: 3, companyId: 12, companyName: '巷口老火锅', username: 'xiangkou' }

beforeEach(() => {
  setStoreAccountInfo(account)
  // What a reload leaves of it.
  store.toggleAdminCompanyIdList([])
  store.toggleAdminDefaultCompanyId(0)
})

test('a merchant is still logged in after a reload, and his shop is shown', () => {
  expect([checkStoreUserLogin(), store.sidebar.adminCompanyIdList, store.sidebar.adminDefaultCompanyId]).toEqual([true, [12], 12])
})

test('of several shops the one that was chosen stays', () => {
  kept.storeAccountCompanyIds.write([12, 15])
  // The list begins with 12, but 15 is above 0, so the first shop does not replace it.
  store.toggleAdminDefaultCompanyId(15)
  expect([checkStoreUserLogin(), store.sidebar.adminDefaultCompanyId]).toEqual([true, 15])
})

test.each([
  ['nobody', () => setStoreAccountInfo(null)],
  ['an account without an id', () => store.toggleAdminAccountInfo({ ...account, id: 0 })],
  ['an account whose shops are damaged', () => localStorage.setItem('QZV-StoreAccountCompanyIds', '["x"]')],
])('%s is no merchant', (_, change) => {
  change()
  expect(checkStoreUserLogin()).toBe(false)
})
