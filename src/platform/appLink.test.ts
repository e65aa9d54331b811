/*
 * Checks `followAppLink` as the phone app runs it, with a mocked launcher: its answer decides
 * between 'done' and 'absent', and addresses with a forbidden scheme never reach it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { followAppLink } from './appLink'

const openUrl = vi.fn<(options: { url: string }) => Promise<{ completed: boolean }>>()
vi.mock('@capacitor/app-launcher', () => ({ AppLauncher: { openUrl: (options: { url: string }) => openUrl(options) } }))
afterEach(() => {
  vi.unstubAllGlobals()
  // Otherwise calls from the first table would still count in `not.toHaveBeenCalled` below.
  openUrl.mockReset()
})

test.each([
  ['opens', 'weixin://dl/business/?t=1', async () => ({ completed: true }), 'done'],
  ['is not installed', 'kwai://publish', async () => ({ completed: false }), 'absent'],
  ['fails', 'kwai://publish', async () => Promise.reject(new Error('no activity')), 'absent'],
])('an app that %s', async (_, address, answer, outcome) => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  openUrl.mockImplementation(answer)
  expect(await followAppLink(address)).toBe(outcome)
})

test.each(['javascript://%0aalert(1)', ' JavaScript:alert(1)', 'java\nscript://x', 'data:text/html,x', 'file:///etc/hosts', ''])(
  'an address from outside never runs here: %s',
  async address => {
    vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
    // The launcher would succeed, so an address that slipped through would give 'done' and fail
    // the test.
    openUrl.mockResolvedValue({ completed: true })
    expect(await followAppLink(address)).toBe('absent')
    expect(openUrl).not.toHaveBeenCalled()
  },
)
