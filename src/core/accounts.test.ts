import { beforeEach, expect, test } from 'vitest'
import { checkStoreUserLogin, setStoreAccountInfo, setStoreAdminPageInfo } from './accounts'
import { push, router } from './router'
import { kept } from './storage'
import { store } from './store'

for (const path of ['/', '/storeindex', '/admindl']) router.addRoute({ path, component: { template: '<i />' } })
const account = { id: 3, userId: 3, companyId: 12, companyName: '巷口老火锅', username: 'xiangkou' }

beforeEach(() => {
  setStoreAccountInfo(account)
  // What a reload leaves of it.
  store.toggleAdminCompanyIdList([])
  store.toggleAdminDefaultCompanyId(0)
})

test('a merchant is still logged in after a reload, and his shop is shown', () => {
  expect(setStoreAdminPageInfo()).toMatchObject({ curCompanyId: 12, adminCompanyIdList: [12], adminDefaultCompanyId: 12 })
})

test('of several shops the one that was chosen stays', () => {
  kept.storeAccountCompanyIds.write([12, 15])
  store.toggleAdminDefaultCompanyId(15)
  expect([checkStoreUserLogin(), store.sidebar.adminDefaultCompanyId]).toEqual([true, 15])
})

test('who logs in again goes on with the goods that he has edited, the merchant of another shop does not', () => {
  store.toggleCurPMClassID(1)
  const kindsOf = [account, { ...account, companyId: 13 }].map(next => {
    setStoreAccountInfo(null)
    setStoreAccountInfo(next)
    return store.sidebar.curPMClassID
  })
  expect(kindsOf).toEqual([1, 0])
})

test.each([
  ['nobody', () => setStoreAccountInfo(null)],
  ['an account without an id', () => store.toggleAdminAccountInfo({ ...account, id: 0 })],
  ['an account whose shops are damaged', () => localStorage.setItem('QZV-StoreAccountCompanyIds', '["x"]')],
])('%s finds the login in the place of a merchant page', async (_, change) => {
  await router.replace('/')
  await push('/storeindex')
  change()
  expect(setStoreAdminPageInfo()).toBeUndefined()
  await expect.poll(() => router.currentRoute.value.fullPath).toBe('/admindl?isRouteReplace=1')
  expect(store.sidebar.routePageList.map(({ path }) => path)).not.toContain('/storeindex')
})
