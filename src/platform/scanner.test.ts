/*
 * Tests scanCode against a fake native scanner whose answers are queued per row, an Error as a
 * rejection and anything else as a result. Fake timers let the pauses between two attempts pass at
 * once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scanCode } from './scanner'

const scanBarcode = vi.hoisted(() => vi.fn())
vi.mock('./phone', () => ({ isPhoneApp: () => true }))
vi.mock('@capacitor/core', () => ({ registerPlugin: () => ({ scanBarcode }) }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  // Also drops answers that were not used, such as the code left over after 'stays busy', which
  // the next test would otherwise receive.
  scanBarcode.mockReset()
})

const ended = (message: string, code = '') => Object.assign(new Error(message), { code })
const busy = ended('Scan already in progress')

test.each([
  ['reads a code', [{ ScanResult: 'U1' }], { text: 'U1' }],
  ['is closed by the user', [ended('cancelled', 'OS-PLUG-BARC-0006')], 'cancelled'],
  ['may not use the camera', [ended('no access', 'OS-PLUG-BARC-0007')], 'refused'],
  ['breaks', [ended('no idea')], 'failed'],
  ['is still busy, and then reads a code', [busy, busy, { ScanResult: 'U1' }], { text: 'U1' }],
  ['stays busy', [busy, busy, busy, { ScanResult: 'U1' }], 'failed'],
])('the phone’s scanner %s', async (_, answers, outcome) => {
  for (const answer of answers)
    answer instanceof Error ? scanBarcode.mockRejectedValueOnce(answer) : scanBarcode.mockResolvedValueOnce(answer)
  const scan = scanCode({ prompt: '', view: document.createElement('video'), signal: new AbortController().signal })
  // The scan is awaited only after the clock has moved; awaited first, a busy row would hang,
  // because its next attempt waits for a faked timer.
  await vi.advanceTimersByTimeAsync(5000)
  expect(await scan).toEqual(outcome)
})

test('who has left while it was busy does not see it open', async () => {
  scanBarcode.mockRejectedValue(busy)
  const left = new AbortController()
  const scan = scanCode({ prompt: '', view: document.createElement('video'), signal: left.signal })
  // By now the first attempt has met the busy scanner and the second is still to come. Leaving in
  // this pause must end the scan with that single call.
  await vi.advanceTimersByTimeAsync(500)
  left.abort()
  await vi.advanceTimersByTimeAsync(5000)
  expect([await scan, scanBarcode.mock.calls.length]).toEqual(['cancelled', 1])
})
