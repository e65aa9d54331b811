import type { TestProject } from 'vitest/node'
import { chromiumPath } from '../scripts/chromium.mjs'
import { buildDemo } from '../scripts/demo.mjs'
import { scriptOfFirstPages } from '../scripts/weight.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
    folder: string
    /** How much script each of the first pages loads, in bytes. */
    scripts: Record<string, number>
  }
}

/** Once for all journeys: the browser is found and the client is built. */
export default async function (project: TestProject) {
  project.provide('chromium', chromiumPath())
  const { folder, output, remove } = await buildDemo()
  project.provide('folder', folder)
  project.provide('scripts', scriptOfFirstPages(output))
  return remove
}
