/*
 * Sends guests and users without a mobile number through a real router and reads the address they
 * end on. The checks start a navigation without waiting for it, so the tests pause with `settled`
 * before they look. Storage, user and route are reset before each test, since all of them are
 * shared.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { checkBackPageAfterLogin, checkUserLogin, gotoMobileLogin, loginSysIOSType } from './loginChecks'
import { setLastPageCache, wantedPage } from './navigation'
import { askThrough } from './question'
import { router } from './router'
import { kept } from './storage'
import { store } from './store'

for (const path of ['/', '/denglu', '/wxlogin']) router.addRoute({ path, component: { template: '<i />' } })
const settled = () => new Promise(done => setTimeout(done, 20))

beforeEach(async () => {
  localStorage.clear()
  store.toggleOnlyUSERId(0)
  store.toggleOnlyUserInfo(null)
  await router.replace('/')
})

test.each([
  ['a guest logs in, with whoever shared the page', 0, '', false, '/denglu?suid=9&mbm=1'],
  ['a user without a mobile is asked first', 5, ' ', false, '/'],
  ['or sent at once', 5, '', true, '/wxlogin?lgt=1'],
  ['a user with a mobile stays', 5, '13800138000', true, '/'],
])('%s', async (_, userId, mobile, direct, address) => {
  // The answer is no, so the user who is asked stays on '/'.
  const question = vi.fn(async () => false)
  askThrough(question)
  // The calls below pass 0 as the sharing user, which makes the login fall back on this stored id:
  // hence `suid=9`.
  kept.shareSaveUserId.write('9')
  // Only the real number is longer than one character; an empty text and a single space both count
  // as no mobile.
  expect(gotoMobileLogin(null, userId, 0, mobile, direct)).toBe(mobile.length > 1)
  await settled()
  expect(router.currentRoute.value.fullPath).toBe(address)
  expect(question).toHaveBeenCalledTimes(mobile === ' ' ? 1 : 0)
})

test('a guest who was sent to log in finds the page that was meant', async () => {
  expect(checkUserLogin(0, 9, '/wxlogin', { kw: '茶&#' })).toBe(false)
  await settled()
  expect(router.currentRoute.value.fullPath).toBe('/denglu?suid=9')
  // The wanted page travelled as state of the push to the login. Putting it in the cache lets the
  // next call open it.
  setLastPageCache(wantedPage()!)
  expect(checkBackPageAfterLogin()).toBe(false)
  await settled()
  expect(router.currentRoute.value).toMatchObject({ path: '/wxlogin', query: { kw: '茶&#' } })
  // False above meant that a page was opened. Now none is left to open, so the answer is true.
  expect(checkBackPageAfterLogin()).toBe(true)
})

test('a sign-in with Apple goes on where a mobile number is bound', async () => {
  // The fields of `ckdata` become the query of the page that follows.
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { ckdata: { userId: '5', bid: 'a' } } } })
  await loginSysIOSType({ nickname: '小鹿', identityToken: 'token', user: 'apple' })
  await settled()
  expect(fakeServer.requests.at(-1)!.address).toMatch(/checkAppleLogin.*&identityToken=token&user=apple/)
  expect(router.currentRoute.value.fullPath).toBe('/wxlogin?userId=5&bid=a')
})
