import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['tests/*.test.ts'],
    globalSetup: 'tests/built.ts',
    setupFiles: 'tests/clock.ts',
    testTimeout: 120_000,
    // Half of a journey is waiting.
    maxWorkers: '100%',
    // One slow moment of a shared machine fails no whole run; the report names what has needed a second try.
    retry: process.env.CI ? 1 : 0,
    hookTimeout: 60_000,
    // On a busy machine a page takes its time.
    expect: { poll: { timeout: 10_000 } },
  },
})
