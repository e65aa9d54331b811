/*
 * Follows a noted sharer from the opened link to the credit on the server. The note lies in
 * `kept.shareSaveUserId`, the credited sharer in the store, and the tests watch both along with
 * the number of requests.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { HttpFailure } from './http'
import { kept } from './storage'
import { store } from './store'
import { creditNotedSharer, getKnownSharer, saveShareUserId } from './user'

// A sharer already in the store counts as credited and would cause no request, so the store goes
// back to 0 and the note to 5.
beforeEach(() => {
  fakeServer.requests.length = 0
  store.tooggleCurShareUserId(0)
  kept.shareSaveUserId.write('5')
})

test.each([
  ['a server that always refuses is asked four times, and no more with the next user of the phone', 9, 4, false, '0'],
  ['a sharer who is credited in the end is forgotten', 2, 3, true, '0'],
])('%s', async (_, refusals, requests, isDone, left) => {
  // With 2 refusals the third request succeeds; with 9 all four attempts are used up.
  fakeServer.reply = () => ({ body: fakeServer.requests.length > refusals ? { rspCode: 0 } : { rspCode: 1, rspMsg: '稍后' } })
  expect(await saveShareUserId(7, 5, '')).toBe(isDone)
  expect(fakeServer.requests).toHaveLength(requests)
  expect(kept.shareSaveUserId.read()).toBe(left)
})

// No answer is no refusal, so the note stays for the next start.
test('who is not credited because no answer came is tried again', async () => {
  fakeServer.reply = () => new HttpFailure('network')
  expect([await saveShareUserId(7, 5, ''), kept.shareSaveUserId.read()]).toEqual([false, '5'])
})

test('the same sharer is credited once', async () => {
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  for (const _ of [1, 2]) await saveShareUserId(7, 5, '')
  expect(fakeServer.requests).toHaveLength(1)
})

test('of two who have shared a link both are named, also when the second link is opened meanwhile', async () => {
  const named = () => fakeServer.requests.map(({ address }) => /shareUserId=(\d+)/.exec(address)![1])
  fakeServer.reply = () => ({ body: { rspCode: 0 } })
  // Not awaited: the note has to change to 6 while 5 is still being credited. The second call
  // joins the running one, which finds the new note at its end and goes on with it.
  const first = creditNotedSharer(7)
  kept.shareSaveUserId.write('6')
  await Promise.all([first, creditNotedSharer(7)])
  expect([named(), kept.shareSaveUserId.read()]).toEqual([['5', '6'], '0'])
})

test('a link of his own leaves nobody to be credited with the next user of the phone', async () => {
  await creditNotedSharer(5)
  expect([fakeServer.requests.length, kept.shareSaveUserId.read()]).toEqual([0, '0'])
})

test('an order names whose link was opened last, also before the server has heard of it, and never the buyer', () => {
  store.tooggleCurShareUserId(4)
  const named = (buyer: number) => {
    store.tooggleCurUserId(buyer)
    return getKnownSharer()
  }
  // Buyer 5 is the noted sharer himself, so the sharer in the store, 4, is named instead.
  expect([named(7), named(5)]).toEqual([5, 4])
  // `beforeEach` doesn't reset the current user.
  store.tooggleCurUserId(0)
})
