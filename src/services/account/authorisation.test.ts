/*
 * Runs both authorisations with the exit and the server faked. The address handed to `leaveTo` is
 * read back for its state, and the requests that reached the server show whether a share was
 * tried.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import * as outside from '@/platform/outside'
import { askThrough } from '@/core/question'
import { kept } from '@/core/storage'
import { dowithKuaiShouAuth, gotoGetH5WXCode, takeWXGetCode } from './authorisation'

const left = vi.spyOn(outside, 'leaveTo').mockImplementation(() => undefined)
askThrough(async () => true)

test('an authorisation by WeChat counts once, and only with its own state', async () => {
  const begin = async () => {
    await gotoGetH5WXCode('/#/lifeList?id=5', 0)
    return new URLSearchParams(left.mock.lastCall![0].split('?')[1].split('#')[0]).get('state')!
  }
  const state = await begin()
  expect(takeWXGetCode(state)).toMatchObject({ url: '/#/lifeList?id=5', state })
  expect(takeWXGetCode(state)).toBeNull()
  expect(await begin()).not.toBe(state)
  // The second `begin` has overwritten what was kept, so the older state no longer fits.
  expect(takeWXGetCode(state)).toBeNull()
})

// The first state is encoded here and again in the call, so one decoding leaves `%7C` without a
// bar and a second is needed.
test.each([
  ['its own state, encoded twice', encodeURIComponent('1|7|101|app|x'), 1, 1],
  ['a forged state', '1|8|101|app|x', 0, 0],
])('an authorisation by Kuaishou with %s', async (_, state, aust, shared) => {
  // Both rows share this list; a forged state must leave it empty.
  fakeServer.requests.length = 0
  fakeServer.reply = () => ({ body: { code: 0 } })
  kept.kuaiShouAuthState.write('1|7|101|app|x')
  const dowithAfterKSAuth = vi.fn()
  await dowithKuaiShouAuth({ dowithAfterKSAuth }, { code: 'c', state: encodeURIComponent(state) }, 1)
  expect(dowithAfterKSAuth.mock.calls[0][0]).toMatchObject({ algt: 1, aust })
  expect(fakeServer.requests.map(({ address }) => address)).toEqual(Array(shared).fill('kuaishou/shareVideo'))
})
