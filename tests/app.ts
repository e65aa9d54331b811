import { join } from 'node:path'
import { type BrowserContext, chromium, devices, type Locator, type Page, type Request } from 'playwright-core'
import { afterAll, beforeEach, expect, inject, onTestFinished } from 'vitest'
import { serveDemo } from '../scripts/demo.mjs'
import { browserClock, moveClock } from './clock'

// Each test file has a server of its own, so that none sees what another has bought. It alone knows who has logged in there.
const folder = inject('folder')
const serve = async () => ({ ...(await serveDemo(folder)), logins: new Map<string, Circumstances['kept']>() })
export let server = await serve()
const browser = await chromium.launch(inject('chromium'))
beforeEach(async ({ task }) => {
  if (!task.result?.retryCount) return
  // What a failed try has bought would be in the way of the second.
  void server.close()
  server = await serve()
})
afterAll(() => Promise.all([browser.close(), server.close()]))

const phone = {
  userAgent: devices['Pixel 7'].userAgent,
  isMobile: true,
  hasTouch: true,
  deviceScaleFactor: 2,
  locale: 'zh-CN',
  timezoneId: browserClock.timezoneId,
}

/** How the console reports an answer that failed, or a file that never came. */
const unloaded = /^Failed to load resource|Unable to preload|Failed to fetch dynamically imported/

export interface App {
  page: Page
  /** What went wrong in the page. The test fails if something is left in here at its end. */
  errors: string[]
}

const errorsOf = new WeakMap<Page, string[]>()
/** Requests that have not been answered yet. */
const openQuestions = new WeakMap<Page, Set<Request>>()

export interface Circumstances {
  width?: number
  height?: number
  /** How the local server behaves: `slow=2000; refuse`. README.md lists what it knows. */
  local?: string
  /** Opened without a network: the phone app then has only the files that came with it. */
  offline?: boolean
  /** The storage of this phone from an earlier visit. */
  kept?: Awaited<ReturnType<BrowserContext['storageState']>>
}

/** Opens a route of the client on a new phone. */
export async function openApp(path = '/', { width = 390, height = 844, local, offline, kept }: Circumstances = {}): Promise<App> {
  const context = await browser.newContext({
    ...phone,
    viewport: { width, height },
    extraHTTPHeaders: local ? { 'x-local': local } : {},
    offline,
    storageState: kept,
  })
  await context.addInitScript(moveClock, browserClock.ahead)
  if (offline) {
    // Not every Chromium tells a page that there is no network.
    await context.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false, configurable: true }))
    const fileOf = (address: string) => join(folder, new URL(address).pathname.replace(/\/$/, '/index.html'))
    await context.route(/(\/|\/assets\/.*)$/, route => route.fulfill({ path: fileOf(route.request().url()) }))
  }
  const page = await context.newPage()
  // A machine that drives eight browsers at once slows each of them down.
  page.setDefaultTimeout(30_000)

  // Until the next page is there the one before would take its taps, and answer for it where both have the same name. A message on the way
  // doesn't wait: it would be gone by then.
  await page.addLocatorHandler(page.locator('html.on-the-way:not(:has(.van-toast:visible))'), async () => undefined)

  const errors: string[] = []
  const isWanted = (text: string) => (local || offline) && unloaded.test(text)
  page.on('pageerror', error => errors.push(error.stack ?? String(error)))
  page.on('console', message => {
    if (message.type() === 'error' && !isWanted(message.text())) errors.push(`${message.text()} (${message.location().url})`)
  })
  errorsOf.set(page, errors)
  const asked = new Set<Request>()
  openQuestions.set(page, asked)
  page.on('request', request => asked.add(request))
  for (const end of ['requestfinished', 'requestfailed'] as const) page.on(end as 'requestfinished', request => asked.delete(request))
  onTestFinished(async ({ task }) => {
    // The last screen often shows why a test has failed.
    if (task.result?.state === 'fail') await page.screenshot({ path: `shots/failed/${task.name} ${Date.now()}.png` }).catch(() => undefined)
    // Answers that a test has made up end with the test.
    if (!page.isClosed()) await page.unrouteAll({ behavior: 'ignoreErrors' })
    await context.close()
    expect(errors).toEqual([])
  })

  await page.goto(`${server.address}#${path}`)
  return { page, errors }
}

/**
 * Runs one step while the local server misbehaves (`slow=2000`, `refuse`, `fail`, `expire`, `nojson`, `drop=SaveOrders`), while the
 * network is gone (`offline`), or while requests that match a pattern fail.
 */
export async function during(where: App | Page, trouble: string | RegExp, step: () => Promise<unknown>) {
  const page = 'page' in where ? where.page : where
  const errors = errorsOf.get(page)!
  if (trouble instanceof RegExp) await page.route(trouble, route => route.abort())
  else if (trouble === 'offline') await page.context().setOffline(true)
  else await page.setExtraHTTPHeaders({ 'x-local': trouble })
  await step()
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.setExtraHTTPHeaders({})
  await page.context().setOffline(false)
  errors.splice(0, errors.length, ...errors.filter(error => !unloaded.test(error)))
}

/**
 * Waits for something that only time brings, without taking that time: the phone's clock runs ahead until it is there, but never while an
 * answer is on its way. The test has to call `page.clock.install()` before.
 */
export async function soon(awaited: Locator, state: 'visible' | 'hidden' = 'visible') {
  const page = awaited.page()
  while ((await awaited.isVisible()) !== (state === 'visible'))
    await (openQuestions.get(page)!.size ? page.waitForTimeout(20) : page.clock.runFor(200))
}

/** With SHOTS=1 the picture of a page is kept in shots/, to look at. */
export async function shot(page: Page, name: string) {
  if (!process.env.SHOTS) return
  // Animations come to their end first.
  await page.waitForTimeout(400)
  await page.screenshot({ path: `shots/${name}.png` })
}
