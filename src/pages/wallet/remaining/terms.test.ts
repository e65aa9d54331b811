/*
 * Checks the rules for withdrawing cash at their edges: what is left for today, when the gate and
 * a pause end, which ways are offered and which fault is named first. The functions get their sums
 * and the time as arguments, so the tests need neither a store nor a fake clock.
 */
import { expect, test } from 'vitest'
import type { WithdrawMethod } from '@/core/store/types'
import { allowanceOf, amountFault, isGateOpen, offeredWays, pauseText } from './terms'

// The limit less what was withdrawn, between 0 and the balance: 50 - 35 leaves 15, 50 - 60 leaves
// 0. Plain subtraction of 50.1 from 50.3 would miss 0.2 by a fraction, which `toBe` would not
// forgive.
test.each([
  ['the rest of the day', 100, 50, 35, 15],
  ['no more than there is', 8, 50, 35, 8],
  ['nothing when more has left than is allowed', 100, 50, 60, 0],
  ['to the cent', 100, 50.3, 50.1, 0.2],
])('can be withdrawn: %s', (_, balance, dayLimit, withdrawnToday, rest) =>
  expect(allowanceOf({ balance, dayLimit, withdrawnToday })).toBe(rest),
)

const now = new Date(2026, 11, 23, 12, 0, 0)
// Whole minutes count: 11:40:01 is 19 minutes back and still open, 11:40:00 is 20 and closed.
// 13:00 gives -60, which is below 20 too. An unreadable time gives NaN, and no comparison with
// that is true.
test.each([
  ['never', null, false],
  ['19 minutes ago', '2026-12-23 11:40:01', true],
  ['20 minutes ago', '2026-12-23 11:40:00', false],
  ['later, by a clock that was set back', '2026-12-23 13:00:00', true],
  ['nobody can read when', 'x', false],
])('the gate for who has passed it %s', (_, passedAt, isOpen) => expect(isGateOpen(passedAt, now.getTime())).toBe(isOpen))

// The last moment still belongs to the pause. NaN makes an invalid date, which fails every
// comparison.
test.each([
  ['until this second', '维护中', 0, '维护中'],
  ['without words', ' ', 0, '对不起，提现功能暂停开放！'],
  ['that is over', '维护中', -1, undefined],
  ['whose end nobody can read', '维护中', NaN, undefined],
])('a pause %s', (_, alert, seconds, text) => {
  const dtEnd = new Date(now.getTime() + seconds * 1000)
  expect(pauseText({ isOpen: true, dtStart: new Date(0), dtEnd, alert }, now)).toBe(text)
})
// `now` lies within both ends here, but the start has to be before the end.
test("a pause without dates doesn't hold for the moment in which it is read", () =>
  expect(pauseText({ isOpen: true, dtStart: now, dtEnd: now }, now)).toBeUndefined())

const method = (way: string, enabled: number, isDefault = 0) => ({ way, enabled, default: isDefault, name: way }) as WithdrawMethod
// Disabled ways drop out before the usual one is sought, so `zfb` as default loses to `wx`. `yl`
// is enabled but is no known way.
test.each([
  ['the platform says nothing', [], ['wx', 'zfb'], 'wx'],
  ['only one is enabled', [method('zfb', 0, 1), method('wx', 1)], ['wx'], 'wx'],
  ['the second is the usual one', [method('wx', 1), method('zfb', 1, 1)], ['wx', 'zfb'], 'zfb'],
  ['none is enabled, or known', [method('wx', 0), method('yl', 1)], [], undefined],
])('the ways when %s', (_, methods, names, usual) => {
  const offered = offeredWays(methods)
  expect([offered.ways.map(({ way }) => way), offered.usual]).toEqual([names, usual])
})

// With nothing typed and no balance two faults apply, and the one about the amount comes first.
test.each([
  ['nothing typed, nothing there', 0, 0, 0, '请输入提现金额'],
  ['more than today allows', 20, 100, 15, '超过今日可提现金额'],
  ['too little', 0.29, 100, 15, '提现金额需满0.3元'],
  ['just enough', 0.3, 100, 15, undefined],
])('%s', (_, amount, balance, allowance, fault) => expect(amountFault(amount, balance, allowance)).toBe(fault))
