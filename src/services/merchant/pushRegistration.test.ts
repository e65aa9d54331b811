/*
 * Lets the one-minute registration watch run on fake timers against a fake server, with 'A' stored
 * as the last reported name while the phone answers 'B'. Each test sets its replies, lets minutes
 * pass and compares storage with requests.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { clearJPushData, setJPushRegistrationId, setJPushUserId, startJPushRidWatch } from './pushRegistration'

const reports = () => fakeServer.requests.map(({ address }) => address.split('?')[1])
const stored = () => localStorage.getItem('QZV-JPushRegistrationId')
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000)

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  fakeServer.requests.length = 0
  Object.assign(window, { JPush: { getRegistrationID: (answer: (id: string) => void) => answer('B') } })
  setJPushRegistrationId('A')
  setJPushUserId(5)
  startJPushRidWatch(5)
})
afterEach(() => {
  clearJPushData()
  vi.useRealTimers()
})

test('a new registration is reported until the server has taken it, and then no more', async () => {
  const replies = [new Error('offline'), { body: { code: 500, msg: '稍后再试' } }, { body: { code: 0 } }]
  fakeServer.reply = () => replies.shift()!
  await minutes(2)
  expect(stored()).toBe('A')
  // Round three gets code 0 and stores 'B'. Rounds four and five find that name stored and send
  // nothing, so the emptied `replies` stays untouched.
  await minutes(3)
  expect([stored(), reports()]).toEqual(['B', Array(3).fill('registrationId=B&userId=5')])
})

test('who logs out while the report is on its way is forgotten all the same', async () => {
  let answer = (_: { body: object }) => {}
  fakeServer.reply = () => new Promise(resolve => (answer = resolve))
  // Three rounds pass but one request goes out, because a pending report blocks the next.
  await minutes(3)
  expect(reports()).toHaveLength(1)
  clearJPushData()
  answer({ body: { code: 0 } })
  await minutes(3)
  expect([stored(), reports().length]).toEqual([null, 1])
})
