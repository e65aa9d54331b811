/*
 * Checks what wantPermission makes of the plugin's answers on both systems, with the device and
 * the plugin replaced by fakes.
 */
import { expect, test, vi } from 'vitest'
import { wantPermission } from './permissions'

const phone = vi.hoisted(() => ({ isIOS: false }))
vi.mock('./device', () => ({ phoneDevice: async () => phone }))

test.each([
  ['that its user has given', false, [true], 'held'],
  ['that he gives when he is asked', false, [false, true], 'granted'],
  ['that he refuses', false, [false, false], 'refused'],
  ['on an iPhone, where the plugin claims to hold every one', true, [true], 'absent'],
])('a permission %s', async (_, isIOS, answers, outcome) => {
  phone.isIOS = isIOS
  // Checking and asking draw from one queue: with [false, true] the check takes false and the
  // request true, which gives 'granted'.
  const answer = (_: string, done: (state: object) => void) => done({ hasPermission: answers.shift() })
  Object.assign(window, { cordova: { plugins: { permissions: { checkPermission: answer, requestPermission: answer } } } })
  expect(await wantPermission('CAMERA')).toBe(outcome)
})
