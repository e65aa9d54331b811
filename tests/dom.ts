import { type Environment, populateGlobal } from 'vitest/runtime'

/**
 * The runner's own `happy-dom`, bundled into one file instead of a thousand. Each test file loads it, which takes a fifth of the time
 * that way.
 */
export default {
  name: 'dom',
  viteEnvironment: 'client',
  async setup(global) {
    const file = new URL('../node_modules/.cache/dom.mjs', import.meta.url).href
    const { GlobalWindow }: typeof import('happy-dom') = await import(file)
    const page = new GlobalWindow({ console, url: 'http://localhost:3000', settings: { disableErrorCapturing: true } })
    const { keys, originals } = populateGlobal(global, page, { bindFunctions: true, additionalKeys: ['FormData'] })
    return {
      async teardown() {
        await page.happyDOM.abort()
        page.close()
        for (const key of keys) delete global[key]
        for (const [key, value] of originals) global[key] = value
      },
    }
  },
} satisfies Environment
