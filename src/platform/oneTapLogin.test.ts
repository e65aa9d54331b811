/*
 * Runs askPhoneNumber against a fake plugin put on window, one row for each way the login can end.
 * The fake answers at once, so no row waits for a timeout, and it records whether its screen is
 * open, because the screen must be closed whatever the outcome.
 */
import { expect, test } from 'vitest'
import { askPhoneNumber } from './oneTapLogin'

const token = { token: 't', accessToken: 'a' }

test.each([
  ['logs in', true, { success: true, ...token }, token],
  ['gives it up', true, { success: false, cancel: true }, 'cancelled'],
  ['has no mobile network', false, { success: true, ...token }, 'failed'],
  ['is not confirmed by the network', true, { success: false }, 'failed'],
  ['wants another way', true, undefined, 'other'],
])('a user who %s', async (_, isReady, answer, outcome) => {
  let isOpen = false
  class QuickPass {
    tap?: (widget: object) => void
    preFetchNumber = (done: (answer: object) => void) => done({ success: isReady })
    setUiConfig = (_screen: object, tapped: (widget: object) => void) => void (this.tap = tapped)
    login(done: (answer: object) => void) {
      isOpen = true
      // A widget that does nothing is tapped first. Only the first resolve counts, so if this tap
      // settled the login, the rows that expect a token or 'cancelled' would get 'other'.
      this.tap?.({ action: 'handleCustomEvent1' })
      if (answer) done(answer)
      else this.tap?.({ action: 'handCustomOtherLogin' })
    }
    closeAuthController = () => void (isOpen = false)
  }
  Object.assign(window, { YidunQuickPass: QuickPass })
  expect(await askPhoneNumber('id', 'ios')).toEqual(outcome)
  expect(isOpen).toBe(false)
})
