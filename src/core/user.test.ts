import { beforeEach, expect, test, vi } from 'vitest'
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
  ['a server that always refuses is asked four times', 9, 4, [null, -1, '稍后', 0], '5'],
  ['a sharer who is credited in the end is forgotten', 2, 3, [expect.anything(), 1, '', 0], '0'],
])('%s', async (_, refusals, requests, answer, left) => {
  fakeServer.reply = () => ({ body: fakeServer.requests.length > refusals ? { rspCode: 0 } : { rspCode: 1, rspMsg: '稍后' } })
  const dowithSaveShareUserId = vi.fn()
  await saveShareUserId({ dowithSaveShareUserId }, 7, 5, '', 0, 0, 3)
  expect(fakeServer.requests).toHaveLength(requests)
  expect(dowithSaveShareUserId.mock.calls).toEqual([answer])
  expect(kept.shareSaveUserId.read()).toBe(left)
})

test('the same sharer is credited once', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  for (const _ of [1, 2]) await saveShareUserId(null, 7, 5, '', 0, 0, 3)
  expect(fakeServer.requests).toHaveLength(1)
})
