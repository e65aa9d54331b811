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
 * A whole Chromium prepares an address bar for each window, which is as much work as the page in it. Of several lists of features the last
 * one counts, so what Playwright has on its own goes along.
 */
async function withoutAddressBar(executablePath: string) {
  const browser = await chromium.launch({ executablePath })
  const { commandLine } = await (await browser.newBrowserCDPSession()).send('SystemInfo.getInfo')
  await browser.close()
  const [without = '--disable-features='] = /--disable-features=\S*/.exec(commandLine) ?? []
  return { executablePath, args: [[without, 'WebUIOmniboxPopup', 'WebUIOmniboxAimPopup'].join()] }
}

/** Once for all journeys: the browser is found and the client is built. */
export default async function (project: TestProject) {
  project.provide('chromium', await withoutAddressBar(chromiumPath()))
  const { folder, output, remove } = await buildDemo()
  project.provide('folder', folder)
  project.provide('scripts', scriptOfFirstPages(output))
  return remove
}
