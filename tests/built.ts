import type { TestProject } from 'vitest/node'
import { chromiumPath } from '../scripts/chromium.mjs'
import { buildDemo } from '../scripts/demo.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
    folder: string
  }
}

/** Once for all journeys: the browser is found and the client is built. */
export default async function (project: TestProject) {
  project.provide('chromium', chromiumPath())
  const { folder, remove } = await buildDemo()
  project.provide('folder', folder)
  return remove
}
