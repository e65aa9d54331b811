import { setTimeout as passed } from 'node:timers/promises'
import { chromium, devices } from 'playwright-core'
import { chromiumPath } from './chromium.mjs'

const phone = { ...devices['Pixel 7'], viewport: { width: 390, height: 844 }, locale: 'zh-CN' }
const cpuSlowdown = 4
const line = { offline: false, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8 }

/** A browser of its own for each measurement: nothing is cached. */
async function onSlowPhone(extraHTTPHeaders, measure) {
  const browser = await chromium.launch({ executablePath: chromiumPath() })
  try {
    const context = await browser.newContext({ ...phone, extraHTTPHeaders })
    const page = await context.newPage()
    const devtools = await context.newCDPSession(page)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: cpuSlowdown })
    return await measure(page, devtools)
  } finally {
    await browser.close()
  }
}

/** Runs in the page before its own scripts. */
function observe() {
  const seen = (window.seen = { largestPaint: 0, blocked: 0, last: 0 })
  const watch = (type, note) => new PerformanceObserver(list => list.getEntries().forEach(note)).observe({ type, buffered: true })
  watch('largest-contentful-paint', ({ startTime }) => (seen.largestPaint = startTime))
  watch('resource', ({ responseEnd }) => (seen.last = responseEnd))
  watch('longtask', ({ startTime, duration }) => {
    // A task may take 50 ms before the user feels it.
    seen.blocked += duration - 50
    seen.last = startTime + duration
  })
}

const isQuiet = () => performance.now() - window.seen.last > 2000

/** Runs in the page once it is quiet. */
function collect() {
  const { largestPaint, blocked } = window.seen
  const files = [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')]
  const sizeOf = list => list.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0)
  // Scripts that are loaded ahead, once the screen stands, delay nobody.
  const scripts = files.filter(({ name, startTime }) => new URL(name).pathname.endsWith('.js') && startTime < largestPaint)
  const [{ startTime: firstPaint }] = performance.getEntriesByName('first-contentful-paint')
  return { script: sizeOf(scripts), total: sizeOf(files), firstPaint, largestPaint, blocked }
}

const openOnSlowLine = address =>
  onSlowPhone({}, async (page, devtools) => {
    await devtools.send('Network.enable')
    await devtools.send('Network.emulateNetworkConditions', line)
    await page.addInitScript(observe)
    await page.goto(address, { timeout: 0 })
    // A page that never comes to rest is measured as it is.
    await page.waitForFunction(isQuiet, null, { polling: 200, timeout: 60_000 }).catch(() => undefined)
    return page.evaluate(collect)
  })

const middle = list => list.toSorted((a, b) => a - b)[Math.floor(list.length / 2)]

/** Opens an address three times and answers the median of each value. */
export async function measureOpening(address) {
  const runs = [await openOnSlowLine(address), await openOnSlowLine(address), await openOnSlowLine(address)]
  return Object.fromEntries(Object.keys(runs[0]).map(key => [key, middle(runs.map(run => run[key]))]))
}

async function flick(devtools) {
  const touch = (type, ...touchPoints) => devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: 195, y: 700 })
  for (let y = 660; y > 100; y -= 40) await touch('touchMove', { x: 195, y })
  await touch('touchEnd')
  await passed(500)
}

/** Runs in the page: notes the time from each frame to the next. */
function watchFrames() {
  const times = (window.frameTimes = [])
  let before = performance.now()
  requestAnimationFrame(function next(now) {
    times.push(now - before)
    before = now
    requestAnimationFrame(next)
  })
}

/** Flicks through a list of ten thousand rows, all from one quick answer. */
export const measureScrolling = address =>
  onSlowPhone({ 'x-local': 'rows=10000' }, async (page, devtools) => {
    await page.goto(address, { waitUntil: 'networkidle' })
    await page.evaluate(watchFrames)
    for (let count = 0; count < 50; count++) await flick(devtools)
    const [times, distance] = await page.evaluate(() => [window.frameTimes, window.scrollY])
    // Three screen refreshes last a little more than 50 ms.
    return { frames: times.length, longest: Math.max(...times), slow: times.filter(time => time > 51).length, distance }
  })

/** Runs in the page: resolves with the time from the next tap until the product that it opens stands there, picture and all. */
function timeTap() {
  window.opened = new Promise(resolve => {
    const isThere = () => document.querySelector('.photos img')?.complete && document.querySelector('.facts h2')?.textContent
    const follow = start => (isThere() ? resolve(performance.now() - start) : requestAnimationFrame(() => follow(start)))
    addEventListener('pointerdown', ({ timeStamp }) => follow(timeStamp), { once: true, capture: true })
  })
}

/** Times the way from a card of the home page to its product, with a server that answers in 100 ms. */
export const measureTap = address =>
  onSlowPhone({ 'x-local': 'slow=100' }, async page => {
    await page.goto(address, { waitUntil: 'networkidle' })
    await page.getByRole('button', { name: '热门商品' }).tap()
    const card = page.getByRole('link').filter({ hasText: '优惠价' }).first()
    await card.waitFor()
    await page.waitForLoadState('networkidle')
    await passed(2000)
    await page.evaluate(timeTap)
    await card.tap()
    return page.evaluate(() => window.opened)
  })
