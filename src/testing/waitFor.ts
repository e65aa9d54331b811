import { vi } from 'vitest'

/** Waits until `check` no longer throws. Code that is loaded on demand takes its time on a busy machine. */
export const waitFor = <T>(check: () => T | Promise<T>) => vi.waitFor(check, { timeout: 40_000 })
