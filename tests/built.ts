import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { chromiumPath } from '../scripts/chromium.mjs'
import { buildDemo } from '../scripts/demo.mjs'
import { scriptOfFirstPages } from '../scripts/weight.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: { executablePath: string; args: string[] }
    folder: string
    /** How much script each of the first pages loads, in bytes. */
    scripts: Record<string, number>
  }
}

/**
 * A full Chromium also draws an address bar for each window, which costs as much as the page itself. This switches it off. Of several
 * lists of features only the last one counts, so Playwright's own list is repeated.
 */
async function withoutAddressBar(executablePath: string) {
  const browser = await chromium.launch({ executablePath })
  const { commandLine } = await (await browser.newBrowserCDPSession()).send('SystemInfo.getInfo')
  await browser.close()
  const [without = '--disable-features='] = /--disable-features=\S*/.exec(commandLine) ?? []
  return { executablePath, args: [[without, 'WebUIOmniboxPopup', 'WebUIOmniboxAimPopup'].join()] }
}

/** Runs once for all journeys: finds the browser and builds the client. */
export default async function (project: TestProject) {
  project.provide('chromium', await withoutAddressBar(chromiumPath()))
  const { folder, output, remove } = await buildDemo()
  project.provide('folder', folder)
  project.provide('scripts', scriptOfFirstPages(output))
  return remove
}
