import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { kept } from './storage'
import { store } from './store'
import { saveShareUserId } from './user'

beforeEach(() => {
  fakeServer.requests.length = 0
  store.tooggleCurShareUserId(0)
  kept.shareSaveUserId.write('5')
})

test.each([
  ['a server that always refuses is asked four times', 9, 4, false, '5'],
  ['a sharer who is credited in the end is forgotten', 2, 3, true, '0'],
])('%s', async (_, refusals, requests, isDone, left) => {
  fakeServer.reply = () => ({ body: fakeServer.requests.length > refusals ? { rspCode: 0 } : { rspCode: 1, rspMsg: '稍后' } })
  expect(await saveShareUserId(7, 5, '')).toBe(isDone)
  expect(fakeServer.requests).toHaveLength(requests)
  expect(kept.shareSaveUserId.read()).toBe(left)
})

test('the same sharer is credited once', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  for (const _ of [1, 2]) await saveShareUserId(7, 5, '')
  expect(fakeServer.requests).toHaveLength(1)
})
