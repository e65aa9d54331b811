/*
 * Runs the session followers against the real store, while the server and the page's reload are
 * replaced. Each test starts one follower in an effect scope of its own, and stopping that scope
 * removes its watchers and listeners before the next test. The store, the browser's storage and
 * the reload spy are shared, so a test sets the user it needs, and later tests that expect reloads
 * or their absence clear the spy first.
 */
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { addShopCarInfo, getRedisShopInfo } from '@/core/carts'
import { ckUserLogin } from '@/core/admission'
import { holdRefresh } from '@/core/refresh'
import { requestClient, resetIsLoggingOut } from '@/core/requestClient'
import { kept } from '@/core/storage'
import { type ShopCarOrder, store, type UserInfo } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { followOtherTabs, followUnload, followUser } from './session'

const reload = vi.spyOn(location, 'reload').mockImplementation(() => undefined)
const user = { id: 5, contact: '小鹿' } as UserInfo
/**
 * Gives watchers and the promises behind them 20 ms to run. It is needed where nothing is expected
 * to happen, since `waitFor` would be content at once.
 */
const settled = () => new Promise(done => setTimeout(done, 20))

test('a login refreshes the client, after what follows the login has ended', async () => {
  const scope = effectScope()
  // The watcher then sees the login as a change from null. Without a former user `followUser`
  // returns early, so this login restarts nothing.
  store.toggleOnlyUserInfo(null)
  scope.run(() => followUser(vi.fn()))
  store.toggleOnlyUserInfo(user)
  await settled()
  expect(reload).not.toHaveBeenCalled()

  // An object without an id counts as nobody: '' against 5 is a change of user, hence the first
  // reload.
  store.toggleOnlyUserInfo({})
  await waitFor(() => expect(reload).toHaveBeenCalledTimes(1))

  // Holds the functions that end the two holds: `ends[0]` rejects the first, `ends[1]` resolves
  // the second. The second hold is taken only when the first fails, so the restart must also wait
  // for a hold that is added meanwhile. The count stays at 1 until `ends[1]` is called.
  const ends: ((failure?: unknown) => void)[] = []
  store.toggleOnlyUserInfo(user)
  const first = new Promise((_, reject) => ends.push(reject))
  holdRefresh(first)
  await settled()
  ends[0](new Error('offline'))
  await first.catch(() => holdRefresh(new Promise(resolve => ends.push(resolve))))
  await settled()
  expect(reload).toHaveBeenCalledTimes(1)
  ends[1]()
  await waitFor(() => expect(reload).toHaveBeenCalledTimes(2))
  scope.stop()
})

test('what a user has just chosen is saved while the page closes', async () => {
  const scope = effectScope()
  scope.run(followUnload)
  store.tooggleCurUserId(5)
  fakeServer.reply = () => ({ body: { code: 0, msg: '' } })
  await getRedisShopInfo(5)
  // The carts module is loaded on demand once the user id is positive. Were it not there yet, the
  // closing page would save nothing.
  await settled()
  addShopCarInfo(null, 102, { gidMID: 'tea', detail: [{ specidMID: 'hot', number: 1, price: 5, amount: 5 }] } as ShopCarOrder, 0)
  window.dispatchEvent(new Event('pagehide'))
  expect(fakeServer.requests.at(-1)).toMatchObject({ address: 'spell/insert', body: expect.stringContaining('"key":"qzv-shopcarlist-5"') })
  scope.stop()
})

test('a session that ends while a page is on its way makes no guest of its user: the login page opens', async () => {
  reload.mockClear()
  store.toggleUSER(5)
  store.toggleUserInfo(user)
  const scope = effectScope()
  scope.run(() => followUser(vi.fn()))
  fakeServer.reply = () => ({ status: 401, body: {} })
  await requestClient({ url: 'x' }).catch(() => undefined)
  ckUserLogin()
  await settled()
  expect(store.sidebar).toMatchObject({ curUserId: 0, userInfo: { id: 5 } })
  expect(reload).not.toHaveBeenCalled()
  resetIsLoggingOut()
  scope.stop()
})

test('who has logged out in another window has done so here', async () => {
  reload.mockClear()
  store.toggleUSER(5)
  const scope = effectScope()
  scope.run(followOtherTabs)
  const look = () => document.dispatchEvent(new Event('visibilitychange'))
  // The stored user is still 5 and only the token differs, so `look` takes the token over instead
  // of restarting.
  kept.userToken.write({ tokenName: 'token', tokenValue: 'of a new login' })
  look()
  expect(store.sidebar.tokenValue).toBe('of a new login')
  expect(reload).not.toHaveBeenCalled()
  kept.userId.remove()
  look()
  expect(reload).toHaveBeenCalledOnce()

  // The other window is in view as well.
  const other = new BroadcastChannel('session')
  // A channel never hears its own messages, so the other window needs a second one. The stored
  // user id is still missing, which makes `look` restart again.
  other.postMessage('')
  await waitFor(() => expect(reload).toHaveBeenCalledTimes(2))
  const told = vi.fn()
  other.onmessage = told
  store.tooggleCurUserId(0)
  await waitFor(() => expect(told).toHaveBeenCalledOnce())
  other.close()
  scope.stop()
})
