// @vitest-environment node
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LedgerType } from '@/services/terms'
import { accountOperations } from './account'
import { loginOperations } from './login'
import type { Asked } from '../operation'
import type { State } from '../state'
import { createState } from '../history'

const mobile = '13800132046'
let state: State
/**
 * The latest line sent to `console.log`, from which `lastCode` takes the six digits at its end.
 */
let printed: string
beforeEach(() => {
  state = createState()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-01T12:00') })
  vi.spyOn(console, 'log').mockImplementation(line => void (printed = line))
})
afterEach(() => void vi.useRealTimers())

/**
 * `state` is read at the time of the call, so each test works on the one made just before it.
 */
const ask = (operation: string, asked: Partial<Asked>) =>
  loginOperations[operation].answer({ params: {}, body: {}, userId: 0, channel: 'personal', rows: 0, ...asked }, state)
const sendCode = () => ask('main_user/sendCode', { params: { mobile } })
const logIn = (code: string) => ask('POST auth/login-by-phone', { body: { phone: mobile, code } })
const lastCode = () => /\d{6}$/.exec(printed)![0]
/**
 * Raises the first digit by one, with 9 turning to 0: 482913 becomes 582913. The result has six
 * digits and always differs from the real code.
 */
const wrong = () => lastCode().replace(/^./, digit => String((Number(digit) + 1) % 10))
const minutesPass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

test('a code from the terminal logs in once, within five minutes', () => {
  sendCode()
  expect(() => logIn(wrong())).toThrow('验证码错误')
  expect(logIn(lastCode())).toMatchObject({ user: { id: 1028846, mobile } })
  expect(() => logIn(lastCode())).toThrow('已失效')

  // A fresh code is needed, as the first is spent and would be refused whatever the time.
  sendCode()
  minutesPass(6)
  expect(() => logIn(lastCode())).toThrow('已失效')
})

test('who closes his account and registers again with the same number gets no second bonus', () => {
  // The token is the same at each call, so a different id means a new account.
  const register = () =>
    (ask('POST wy', { params: { token: '13912345678' } }) as { body: { data: { data: { id: number } } } }).body.data.data.id
  const bonuses = () => state.purse.filter(({ type }) => type === LedgerType.welcome).length
  const [before, userId] = [bonuses(), register()]
  accountOperations['main_user/deleteStatusUser'].answer({ params: {}, body: {}, userId, channel: 'personal', rows: 0 }, state)
  // The second registration runs before the bonuses are counted, as array items are evaluated in
  // order. The one bonus is that of the first registration.
  expect([register() === userId, bonuses() - before]).toEqual([false, 1])
})

test('guessing ends after five tries', () => {
  sendCode()
  for (let i = 0; i < 5; i++) expect(() => logIn(wrong())).toThrow('验证码错误')
  // Even the right code is refused now, so the wrong tries have used it up.
  expect(() => logIn(lastCode())).toThrow('已失效')
})

test('a number gets twenty codes a day', () => {
  for (let i = 0; i < 20; i++) sendCode()
  expect(sendCode).toThrow('明天再试')
  // From noon to noon, a new calendar day has begun and 24 hours are over as well.
  minutesPass(24 * 60)
  expect(sendCode).not.toThrow()
})

test('an account opens its own entrance only', () => {
  const body = { username: 'xiangkou', password: 'eed3d00eb62f4064b313317008b60fd0' }
  const enter = (channel: Asked['channel']) => ask('POST auth/login-by-account', { body, channel })
  expect(enter('merchant')).toMatchObject({
    body: { data: { user: { username: 'xiangkou' }, company: { companyName: '巷口老火锅（海岸城店）' } } },
  })
  // Name and password are those that just worked, so the refusal comes from the channel alone.
  expect(() => enter('platform')).toThrow('账号或密码错误')
})
