/*
 * Runs the guard of askForLogins over the program's own route table, with a stub component for the
 * pages. A case sets who is logged in, navigates with goTo and compares the address reached with
 * the one expected. The last test calls ckUserLogin directly and changes the cookies between
 * calls. Store and router are shared, so user and merchant are logged out and the router returns
 * to "/" before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { waitFor } from '@/testing/waitFor'
import { setStoreAccountInfo } from './accounts'
import { askForLogins, ckUserLogin } from './admission'
import { goTo, wantedPage } from './navigation'
import { router } from './router'
import { routes } from './routes'
import { ckPrefix, writeCookie } from './storage'
import { store } from './store'
import { toast } from './toast'

vi.mock('./toast', () => ({ toast: vi.fn() }))

for (const { path, name, meta } of routes) router.addRoute({ path, name, meta, component: { template: '<i />' } })
askForLogins()
const here = () => router.currentRoute.value.fullPath

beforeEach(async () => {
  store.tooggleCurUserId(0)
  setStoreAccountInfo(null)
  await router.replace('/')
})

test.each([
  ['a guest reads a product', {}, '/spxiangq?gid=3', '/spxiangq?gid=3'],
  ['but logs in before he sees his orders', {}, '/myList?id=1', '/denglu'],
  ['a user sees them', { user: 7 }, '/myList?id=1', '/myList?id=1'],
  ['a user is no merchant', { user: 7 }, '/productList', '/admindl'],
  ['a merchant is a user, too', { shop: 101 }, '/productList', '/denglu'],
  ['and then he is behind the counter', { shop: 101, user: 7 }, '/productList', '/productList'],
  ['but no operator of the platform', { shop: 101, user: 7 }, '/pfinanceManage', '/admindl?lt=1'],
  ['nobody needs a shop to apply for one', { user: 7 }, '/storeJoin', '/storeJoin'],
])('%s', async (_, { user = 0, shop = 0 }: { user?: number; shop?: number }, wanted, opened) => {
  if (user) store.tooggleCurUserId(user)
  if (shop) setStoreAccountInfo({ id: 1, companyId: shop } as never)
  const [path, query] = wanted.split('?')
  await goTo(path, query ? Object.fromEntries(new URLSearchParams(query)) : null)
  await waitFor(() => expect(here()).toBe(opened))
  // The login knows where it leads afterwards, also after a reload.
  expect(wantedPage()).toBe(opened === wanted ? undefined : wanted)
  // With a shop but no user the merchant's check passes and the user's fails, which is when the
  // toast explains the second login.
  const isSecond = Boolean(shop && !user)
  expect(vi.mocked(toast).mock.lastCall?.[0] === '请先登录用户账号').toBe(isSecond)
  // Otherwise lastCall would still hold this toast in the next case.
  vi.mocked(toast).mockClear()
})

test('a login of another window is taken up, and the record of a user is never emptied', () => {
  const known = () => {
    ckUserLogin()
    return [store.sidebar.curUserId, store.sidebar.userInfo]
  }
  // The store has user id 0 here, so the cookies are read; without an id the visitor is a guest.
  writeCookie(`${ckPrefix}UserId`, '', -1)
  expect(known()).toEqual([0, {}])
  writeCookie(`${ckPrefix}UserId`, '5', 1)
  writeCookie(`${ckPrefix}UserInfo`, '{"id":5}', 1)
  expect(known()).toEqual([5, { id: 5 }])
  // The store already has id 5, so ckUserLogin returns before it reads a cookie, and the record
  // stays.
  writeCookie(`${ckPrefix}UserInfo`, '', -1)
  expect(known()).toEqual([5, { id: 5 }])
})
