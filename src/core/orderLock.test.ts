/*
 * Checks who is kept from paying a bill, first by judging a lock that is handed in, then by asking
 * the fake server. The clock starts at the second the lock was set, so the seconds of a row are
 * the lock's age.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getLockLPOrderResult, getLockLPOrderStat } from './orderLock'

const start = new Date(2026, 2, 5, 12, 0, 0)
// Only `Date` is faked, so real timers go on running for whatever the awaited request needs.
beforeEach(() => void vi.useFakeTimers({ now: start, toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const lock = { isLock: 1, userId: 5, key: 'qzv-locklporder-P1', setDate: '2026/03/05 12:00:00' }
// At 30 seconds the lock still holds, at 31 no more. "?" gives NaN, and NaN <= 30 is false.
test.each([
  ['another guest', {}, 6, 30, 1],
  ['another guest, later', {}, 6, 31, 0],
  ['who set it', {}, 5, 0, 0],
  ['another guest, once it is released', { isLock: 0 }, 6, 0, 0],
  ['another guest, by the lock of another bill', { key: 'qzv-locklporder-P2' }, 6, 0, 0],
  ['another guest, when nobody can say since when', { setDate: '?' }, 6, 0, 0],
])('who may not pay a bill that is being paid: %s', (_, change, userId, seconds, isLock) => {
  vi.setSystemTime(start.getTime() + seconds * 1000)
  expect(getLockLPOrderStat('P1', userId, { ...lock, ...change }).isLock).toBe(isLock)
})

test.each([
  ['0', '', true],
  ['200', '', true],
  ['601', '', true],
  ['601', '系统繁忙', false],
  ['500', '', false],
  ['-1', '', false],
])('a bill without a lock is free unless the server fails to tell (%s %s)', async (code, msg, isFree) => {
  fakeServer.reply = () => ({ body: { code, msg } })
  // After a failure `data` is undefined, which a caller can tell from the 0 of a free bill.
  expect((await getLockLPOrderResult('P1', 5)).data?.isLock).toBe(isFree ? 0 : undefined)
})
