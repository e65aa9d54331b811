import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['tests/*.test.ts'],
    globalSetup: 'tests/built.ts',
    setupFiles: 'tests/clock.ts',
    testTimeout: 120_000,
    // Journeys spend half of their time waiting, so each processor can take one.
    maxWorkers: '100%',
    // A slow moment of a shared machine should not fail the whole run. `npm test` names the tests that needed a second try.
    retry: 1,
    hookTimeout: 60_000,
    // Pages are slow on a busy machine.
    expect: { poll: { timeout: 10_000 } },
  },
})
