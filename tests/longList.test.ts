/*
 * Builds the small page in `tests/longList`, serves it, and tries the long list in a real browser:
 * how few rows are drawn, how pages are added, refused and refreshed, and whether the user's place
 * is kept. The tests change `window.server` inside the page to bring new orders or failures.
 * `walk` then scrolls through the whole list and returns the order numbers as they were seen,
 * which is compared with `numbers`.
 */
import type { Page } from 'playwright-core'
import { afterAll, expect, test } from 'vitest'
import { buildDemo, serveDemo } from '../scripts/demo.mjs'
import { openApp, shot } from './app'
import { button } from './user'

const file = 'tests/longList/index.html'
/**
 * Built and served once, before the tests are registered, and shared by them all; `afterAll` stops
 * the server and removes the folder.
 */
const { folder, remove } = await buildDemo(file)
const { address, close } = await serveDemo(folder)
afterAll(() => Promise.all([close(), remove()]))

async function open(route: string, width?: number) {
  const { page } = await openApp('/', { width })
  await page.goto(`${address}${file}#${route}`)
  await page.locator('h3').first().waitFor()
  return page
}
const toEnd = (page: Page) => page.evaluate(() => scrollTo(0, document.body.scrollHeight))

test('of ten thousand rows only those near the screen are in the page, and each is where it belongs', async () => {
  const page = await open('/')
  const shown = () => page.locator('h3').count()
  await expect.poll(shown).toBeGreaterThan(10)
  expect(await shown()).toBeLessThan(50)
  const whole = await page.evaluate(() => document.body.scrollHeight)

  // The page's height has to stand for all rows, also those not drawn. Half of it must therefore
  // land near row 5000, the rows being counted from 0 to 9999.
  await page.evaluate(height => scrollTo(0, height / 2), whole)
  await page.getByText('门店 5000', { exact: true }).waitFor()
  await toEnd(page)
  await page.getByText('门店 9999', { exact: true }).waitFor()
  expect(await shown()).toBeLessThan(50)
})

/** Rows that come onto the screen are drawn with the next frames. */
const drawn = (page: Page) =>
  page.evaluate(async () => {
    for (let frames = 0; frames < 4; frames++) await new Promise(requestAnimationFrame)
  })

/** Scrolls down, and collects the numbers of all orders that are seen on the way. */
async function walk(page: Page) {
  const seen = new Set<number>()
  await page.evaluate(() => scrollTo(0, 0))
  await drawn(page)
  for (let isEnd = false; !isEnd;) {
    // Decided before the titles are read, so the last stretch is still collected when the end is
    // reached. One pixel of tolerance allows for fractions in the scroll position.
    isEnd = await page.evaluate(
      () => document.body.innerText.includes('已经到底了') && scrollY + innerHeight >= document.body.scrollHeight - 1,
    )
    // `订单 25 待发货` splits at the spaces and gives 25. The set drops rows seen twice but keeps the
    // order of first sight, so a wrong sequence shows up as well as a gap.
    for (const title of await page.locator('h3').allInnerTexts()) seen.add(Number(title.split(' ')[1]))
    await page.evaluate(() => scrollBy(0, 400))
    await page.waitForTimeout(100)
    await drawn(page)
  }
  return [...seen]
}

/** A finger draws down from the upper part of the screen. */
async function pull(page: Page) {
  // Playwright's touchscreen only taps, so the drag is sent as raw touch events through the
  // DevTools protocol, which needs Chromium.
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: 195, y: 200 })
  // Eleven moves of 20 pixels take the finger from 200 to 420. The picture is taken before it is
  // lifted, while the list is still pulled.
  for (let y = 220; y <= 420; y += 20) await touch('touchMove', { x: 195, y })
  await shot(page, 'list-pulled')
  await touch('touchEnd')
}

/**
 * The space after the number keeps order 2 from matching order 22.
 */
const order = (page: Page, payNo: number) => page.getByRole('heading', { name: new RegExp(`^订单 ${payNo} `) })
/**
 * Counts from 1: `numbers(85, 5)` is 1 to 85 without 5.
 */
const numbers = (to: number, ...gone: number[]) => Array.from({ length: to }, (_, at) => at + 1).filter(payNo => !gone.includes(payNo))

test('a list of many pages: one taken out, a page refused, pulled down to refresh', async () => {
  const page = await open('/orders')
  // The first page of rows is too short for the screen and the part ahead of it, so the next one loads at once.
  await order(page, 22).waitFor()
  // `nth` counts from 0, so this cancels order 5.
  await button(page, '取消订单').nth(4).tap()
  await page.evaluate(() => (window.server.isBusy = true))
  await toEnd(page)
  await page.getByText('系统繁忙').waitFor()
  await shot(page, 'list-refused')
  await page.evaluate(() => (window.server.isBusy = false))
  await button(page, '点击重试').tap()
  // Cancelling moves all later orders up by one on the server. With pages of ten, say, order 21
  // would slip from the third page to the second, and a list that just asked for its third page
  // would lose it. No number but 5 may be missing.
  expect(await walk(page)).toEqual(numbers(85, 5))

  await page.evaluate(() => {
    scrollTo(0, 0)
    window.server.orders.unshift({ payNo: 99, state: '待支付' })
  })
  await pull(page)
  await order(page, 99).waitFor()
  expect(await walk(page)).toEqual([99, ...numbers(85, 5)])
})

test('who comes back from an order finds the list where he left it, and what he has changed there', async () => {
  const page = await open('/orders')
  // Some browsers don't keep the user's place by themselves when rows are added above.
  await page.addStyleTag({ content: '* { overflow-anchor: none }' })
  await toEnd(page)
  await order(page, 25).scrollIntoViewIfNeeded()
  // Rounded, so that fractions of a pixel don't count. An order without a box gives NaN, which
  // equals no real position.
  const topOf = async (payNo: number) => Math.round((await order(page, payNo).boundingBox())?.y ?? NaN)
  const top = await topOf(25)

  await order(page, 25).tap()
  await button(page, '支付').tap()
  // Two new orders have come meanwhile.
  await page.evaluate(() => window.server.orders.unshift({ payNo: 98, state: '待支付' }, { payNo: 99, state: '待支付' }))
  await page.goBack()
  await page.getByRole('heading', { name: '订单 25 待发货' }).waitFor()
  // Two rows now stand above that were not there before, yet order 25 must be at the same height
  // on the screen.
  await expect.poll(() => topOf(25)).toBe(top)

  await order(page, 26).tap()
  await button(page, '取消订单').tap()
  await page.goBack()
  await expect.poll(() => topOf(25)).toBe(top)
  expect(await walk(page)).toEqual([98, 99, ...numbers(85, 26)])
})

test('the words of the tabs stay whole in large text on a small phone, and the chosen one comes into view', async () => {
  const page = await open('/orders', 360)
  await page.evaluate(() => document.documentElement.style.setProperty('-webkit-text-size-adjust', '125%'))
  const last = button(page, '已退款')
  await last.focus()
  await page.keyboard.press('Enter')
  await page.getByText('暂无数据').waitFor()
  await shot(page, 'list-tabs')
  // The right edge of the chosen tab must lie within the 360 pixels of the screen.
  await expect.poll(async () => (await last.boundingBox())!.x + (await last.boundingBox())!.width).toBeLessThanOrEqual(360)
  await button(page, '刷新').waitFor()
})
