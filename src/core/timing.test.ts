/*
 * Runs the three wrappers through one series of calls on fake timers, so that their results can be
 * compared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounceStart, debounceTail, throttle } from './timing'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Calls at 0, 100, 200, … 900 and 1500 ms; answers which of them ran. */
function ran(wrap: typeof throttle) {
  const runs: number[] = []
  const call = wrap((at: number) => runs.push(at), 500)
  for (let at = 0; at < 1000; at += 100) {
    // With `throttle` the timer set at 0 fires as the clock reaches 500, just before that call,
    // which therefore runs.
    call(at)
    vi.advanceTimersByTime(100)
  }
  vi.advanceTimersByTime(500)
  call(1500)
  // Lets the call at 1500 come through `debounceTail`, which runs it only 500 ms later.
  vi.advanceTimersByTime(500)
  return runs
}

test.each([
  ['a burst of taps counts once, at its first', debounceStart, [0, 1500]],
  ['a burst of typing counts once, at its last', debounceTail, [900, 1500]],
  ['scrolling counts now and then', throttle, [0, 500, 1500]],
])('%s', (_, wrap, runs) => expect(ran(wrap)).toEqual(runs))
