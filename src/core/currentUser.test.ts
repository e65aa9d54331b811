/*
 * Checks who is the current user after a login, a logout, an ended session or a late answer, and
 * which tokens and whose shop the store holds then. Before each test user 5 is put into the shared
 * store with his own token, a shop and a platform token. The tests then run the login functions
 * against a fake server, whose `reply` they can replace, and read the result back mostly through
 * `phone`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { setStoreAccountInfo } from './accounts'
import { ask } from './ask'
import { getCurrentUserInfo, loginSysAppDevice, verifyUserInfo } from './currentUser'
import { HttpFailure } from './http'
import { requestClient, resetIsLoggingOut } from './requestClient'
import { kept } from './storage'
import { store, type UserInfo } from './store'
import * as toasts from './toast'
import { dowithCommonClearCurrentUserInfo, saveShareUserId } from './user'

const toast = vi.spyOn(toasts, 'toast').mockImplementation(() => undefined)
const token = (tokenValue: string) => ({ tokenName: 'user', tokenValue })
/** The user, his token, the shop that he manages, and the platform's operator. */
const phone = () => {
  const { curUserId, tokenValue, adminAccountInfo, merchantTokenValue, platformTokenValue } = store.sidebar
  return [curUserId, tokenValue, adminAccountInfo?.companyId, merchantTokenValue, platformTokenValue]
}
const tokenOf = (action: string) => fakeServer.requests.find(({ address }) => address.includes(action))?.headers.user

beforeEach(() => {
  fakeServer.requests.length = 0
  // The server knows a user by the id that is asked for. Whoever gives a number is user 7.
  fakeServer.reply = address => ({ body: { rspCode: 0, data: { id: /&id=(\d+)/.exec(address)?.[1] ?? 7 } } })
  toast.mockClear()
  resetIsLoggingOut()
  store.toggleUSER(5)
  store.toggleUserInfo({ id: 5 } as UserInfo)
  store.toggleIsCurToken(token('u5'))
  store.toggleIsMerchantToken({ merchantTokenName: 'shop', merchantTokenValue: 'm1' })
  store.toggleIsPlatformToken({ platformTokenName: 'plat', platformTokenValue: 'p1' })
  setStoreAccountInfo({ id: 1, companyId: 101 } as never)
})

const shop = [101, 'm1', 'p1']
const noShop = [undefined, '', 'p1']
// In the second and third case the token must be empty: u5 belonged to user 5 and must not serve
// user 7. For user 5 himself `former === user.id`, so nothing is cleared, and his token changes
// only where a new one is given.
test.each([
  ['another one with a token', () => ask(getCurrentUserInfo, 7, token('u7')), [7, 'u7', ...noShop]],
  ['another one without', () => ask(getCurrentUserInfo, 7), [7, '', ...noShop]],
  ['another one by his number', () => ask(verifyUserInfo, '13800138000', '1234'), [7, '', ...noShop]],
  ['the same by a new login', () => ask(getCurrentUserInfo, 5, token('new')), [5, 'new', ...shop]],
  ['the same after a change of his record', () => ask(getCurrentUserInfo, 5), [5, 'u5', ...shop]],
  ['nobody after a logout', async () => dowithCommonClearCurrentUserInfo(), [0, '', ...noShop]],
])('%s has his own session, and the shop of the user before is gone', async (_, become, expected) => {
  await become()
  expect(phone()).toEqual(expected)
})

test.each([
  ['', () => undefined],
  [', also after a reload', () => store.toggleOnlyUserInfo(null)],
  [', also where the browser keeps nothing', () => (kept.storeAccount.remove(), store.toggleOnlyUserInfo({}))],
])('a session that has ended leaves the shop, until somebody else logs in%s', async (_, forget) => {
  const { reply } = fakeServer
  // User 5 has to come first: he finds his shop again, so the second round starts with a shop that
  // user 7 must lose.
  for (const [next, found] of [[5, shop] as const, [7, noShop] as const]) {
    fakeServer.reply = () => ({ status: 401, body: {} })
    await requestClient({ url: 'x' }).catch(() => undefined)
    // With `curUserId` at 0 the next login looks for the former user in `leftBy` of the shop's
    // account, then in `userInfo`. The last two variants take away some of these places.
    forget()
    expect(phone()).toEqual([0, '', ...shop])
    fakeServer.reply = reply
    await ask(getCurrentUserInfo, next, token('new'))
    expect(phone()).toEqual([next, 'new', ...found])
  }
})

test('whose link has brought the user is known after a reload, too; who once invited him is somebody else', async () => {
  fakeServer.reply = address => ({ body: { rspCode: 0, data: { id: /&id=(\d+)/.exec(address)?.[1], shareuser: { id: 3 } } } })
  await saveShareUserId(5, 4, '')
  const sharerOf = async (userId: number) => {
    // Starts from no sharer, as after a reload. The 4 noted for user 5 must win over the 3 in his
    // record, and user 7 must get neither.
    store.tooggleCurShareUserId(0)
    await ask(getCurrentUserInfo, userId)
    return store.sidebar.curShareUserId
  }
  expect([await sharerOf(5), await sharerOf(7)]).toEqual([4, 0])
})

test('who logs in is asked about in his own session, and when that fails the user before him stays', async () => {
  fakeServer.reply = () => ({ status: 401, body: {} })
  expect((await ask(getCurrentUserInfo, 7, token('u7'))).failure?.code).toBe(401)
  expect((await ask(getCurrentUserInfo, 8)).failure?.code).toBe(401)
  // User 8 comes without a token, so his request carries none, rather than the u5 of the user who
  // is still logged in.
  expect(fakeServer.requests.map(({ headers }) => headers.user)).toEqual(['u7', undefined])
  expect([phone(), toast.mock.calls]).toEqual([[5, 'u5', ...shop], []])
})

test.each([
  ['here', () => dowithCommonClearCurrentUserInfo()],
  ['in another window', () => kept.userId.remove()],
])('what is heard of a user after he has logged out %s does not log him in again', async (_, logOut) => {
  // Not awaited, so that the logout falls between request and answer. `isStillHere` then fails: by
  // `curUserId` for a logout here, by the kept id alone for one in another window.
  const answer = ask(getCurrentUserInfo, 5)
  logOut()
  expect(await answer).toEqual({ data: null })
  expect(kept.userId.read()).toBeNull()
})

test.each([
  ['with a session is logged in by it', { body: { code: 0, data: null } }, 7],
  ['is logged in where the server stumbles over his record as a member', { status: 500, body: {} }, 7],
  ['without a session stays a guest, and hears nothing of it', { body: { code: '401' } }, 0],
  ['stays a guest where no answer comes', new HttpFailure('network'), 0],
])('a guest whose phone names a user %s', async (_, member, userId) => {
  dowithCommonClearCurrentUserInfo()
  // The member's answer shows whether there is a session: a 500 counts as one, a 401 or no answer
  // does not. The other calls share one body, since the device is answered by `userId` and the
  // user by `id`.
  fakeServer.reply = address => (address.includes('member/') ? member : { body: { rspCode: 0, data: { id: 7, userId: 7 } } })
  await loginSysAppDevice('phone')
  expect([store.sidebar.curUserId, toast.mock.calls]).toEqual([userId, []])
  expect(tokenOf('getUserApp')).toBeUndefined()
})
