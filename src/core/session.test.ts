/*
 * Starts the app against a fake server and looks at what it made of the cookies of a former run. A
 * test lays them down with `leaveBehind`, calls `initAppEnvironment`, then reads the store or the
 * recorded requests. Store, cookies and request list are shared by the tests, so what one leaves
 * behind has to be reset before the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { requestClient, resetIsLoggingOut } from './requestClient'
import { initAppEnvironment } from './session'
import { ckPrefix, kept, writeCookie } from './storage'
import { store } from './store'
import * as toasts from './toast'

/**
 * The closing `&` keeps out actions whose names merely begin the same.
 */
const asked = (action: string) => fakeServer.requests.filter(({ address }) => address.includes(`action=${action}&`))
/**
 * The start doesn't wait for its own requests; this pause gives them time to reach the fake
 * server.
 */
const sent = () => new Promise(done => setTimeout(done, 10))

const entries = { UserId: '42', UserInfo: '{"id":42}', UserToken: '', MerchantToken: '', PlatformToken: '' }
/**
 * Sets or clears all five cookies: an empty text gets -1 days, which removes the cookie, so
 * nothing of an earlier test stays.
 */
function leaveBehind(changed: Partial<typeof entries>) {
  for (const [name, text] of Object.entries({ ...entries, ...changed })) writeCookie(ckPrefix + name, text, text ? 1 : -1)
}

// The start touches a token in the store only where a cookie holds a usable one, so without this
// an earlier test's token would still be there. A mobile left over would log a guest in.
beforeEach(() => {
  fakeServer.requests.length = 0
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg: '' } })
  store.toggleIsCurToken({ tokenName: '', tokenValue: '' })
  store.toggleIsMerchantToken({ merchantTokenName: '', merchantTokenValue: '' })
  store.toggleIsPlatformToken({ platformTokenName: '', platformTokenValue: '' })
  store.sidebar.vMobileObj = null
})

const user = '{"tokenName":"u","tokenValue":"u1"}'
const merchant = '{"merchantTokenName":"m","merchantTokenValue":"m1"}'
const platform = '{"platformTokenName":"p","platformTokenValue":"p1"}'

// Expected are the user id, then the consumer's, merchant's and platform's token values. An empty
// or damaged id counts as 0, and with it the consumer's token is dropped, while the other two
// don't depend on it.
test.each([
  ['all three', { UserToken: user, MerchantToken: merchant, PlatformToken: platform }, [42, 'u1', 'm1', 'p1']],
  ['a platform operator without a consumer', { UserId: '', UserToken: user, PlatformToken: platform }, [0, '', '', 'p1']],
  ['the others when one cannot be read', { UserToken: '{"tok', MerchantToken: merchant, PlatformToken: platform }, [42, '', 'm1', 'p1']],
  ['a merchant beside a damaged user id', { UserId: 'abc', MerchantToken: merchant }, [0, '', 'm1', '']],
])('a restart takes up %s before anything is drawn', (_, left, expected) => {
  leaveBehind(left)
  // Not awaited on purpose: the sessions have to stand in the store before the first wait.
  void initAppEnvironment('production')
  const { curUserId, tokenValue, merchantTokenValue, platformTokenValue } = store.sidebar
  expect([curUserId, tokenValue, merchantTokenValue, platformTokenValue]).toEqual(expected)
})

test('a guest is led to the login although the token of somebody before him was left', async () => {
  const toast = vi.spyOn(toasts, 'toast').mockImplementation(() => undefined)
  leaveBehind({ UserId: '', UserToken: user })
  await initAppEnvironment('production')
  // Set only after the start, so that the 401 answers the request below.
  fakeServer.reply = () => ({ status: 401, body: {} })
  await requestClient({ url: 'x' }).catch(() => undefined)
  resetIsLoggingOut()
  expect(toast.mock.calls).toEqual([['请先登录']])
})

test('whose link has brought a user is known at once when the client starts afresh for him', () => {
  // User 42, brought by user 5. The 42 has to match the user id in the cookies.
  kept.sharer.write('42,5')
  leaveBehind({})
  void initAppEnvironment('production')
  expect(store.sidebar.curShareUserId).toBe(5)
  kept.sharer.remove()
})

test('the record of a returning user is refreshed, and stays when the server refuses', async () => {
  leaveBehind({})
  await initAppEnvironment('production')
  // The server answers with the refusal set before each test, so the 42 below can only come from
  // the cookie.
  await sent()
  expect(asked('userDetail')).toHaveLength(1)
  expect(store.sidebar.userInfo?.id).toBe(42)
})

test('a guest with a verified mobile is logged in by it, without one nobody is asked for', async () => {
  leaveBehind({ UserId: '', UserInfo: '' })
  await initAppEnvironment('production')
  await sent()
  expect(fakeServer.requests).toHaveLength(0)

  store.sidebar.vMobileObj = '{"mobile":"13800138000","verifyCode":"1234"}'
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { id: '7', contact: '小鹿', userloginList: [], wxgghopenid: 'o1' } } })
  await initAppEnvironment('production')
  await waitFor(() => expect(store.sidebar.curUserId).toBe(7))
  expect(asked('yzCode')[0].address).toContain('mobile=13800138000&code=1234')
  // Neither `mobile` nor `wxBindStat` is in the reply: they are filled in. The id came as a text
  // and is kept as a number.
  expect(store.sidebar.userInfo).toMatchObject({ id: 7, contact: '小鹿', mobile: '', wxBindStat: 0 })
  expect(store.sidebar.wxPublicOpenId).toBe('')
})
