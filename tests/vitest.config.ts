import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['tests/*.test.ts'],
    globalSetup: 'tests/built.ts',
    testTimeout: 120_000,
    maxWorkers: '60%',
    hookTimeout: 60_000,
    // On a busy machine a page takes its time.
    expect: { poll: { timeout: 10_000 } },
  },
})
