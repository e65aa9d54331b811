/*
 * Checks when `sendSmsValidCode` makes a number wait and when it stops asking the server, with a
 * fake server and a clock that is set by hand. The waiting times and full days live in maps of the
 * module that outlast a test, so the two tests use different numbers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { toast } from '@/core/toast'
import { nextCodeAt, sendSmsValidCode } from './smsCode'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
beforeEach(() => {
  // Only `Date` is faked; real timers go on running, so requests can finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-01T12:00') })
  fakeServer.requests.length = 0
})
afterEach(() => void vi.useRealTimers())

/**
 * The length of `pmap` is what counts as the number of codes sent today.
 */
const answers = (rspCode: number, rspMsg: string, codesToday: number) => () => ({
  body: { rspCode, rspMsg, data: { pmap: Array(codesToday) } },
})

test.each([
  ['sent', answers(1, '', 1), true, []],
  ['refused', answers(-1, '号码已停用', 0), false, [['号码已停用']]],
  ['lost on the way', () => new Error('no network'), false, [['网络异常，请检查网络']]],
])('only a code that was %s makes the user wait for the next', async (_, reply, isSent, told) => {
  vi.mocked(toast).mockClear()
  fakeServer.reply = reply
  const phone = '13800000010'
  expect(await sendSmsValidCode(phone)).toBe(isSent)
  expect(nextCodeAt(phone) > Date.now()).toBe(isSent)
  expect(vi.mocked(toast).mock.calls).toEqual(told)
})

test('the limit of a day holds for one number and for that day', async () => {
  // 20 codes reach the daily limit, so the first answer already marks the number as full, and the
  // next call returns without a request.
  fakeServer.reply = answers(1, '', 20)
  const asked = async (phone: string) => {
    const before = fakeServer.requests.length
    await sendSmsValidCode(phone)
    return fakeServer.requests.length > before
  }
  expect(await asked('13800000011')).toBe(true)
  expect(await asked('13800000011')).toBe(false)
  expect(await asked('13800000012')).toBe(true)
  // One minute past midnight the stored day no longer equals today, so the number is asked for
  // again.
  vi.setSystemTime(new Date('2026-05-02T00:01'))
  expect(await asked('13800000011')).toBe(true)
})
