/*
 * Leaves lists, orders and shops and comes back to them, checking that the search word, scroll
 * position, chosen mode or table is as it should be. Most journeys go one or more pages deep and
 * return by the browser's history or the page's own button. Data that changed meanwhile, such as a
 * new favourite or order, has to appear on the page returned to. Scroll checks first make sure
 * that the page was scrolled at all, since otherwise an equal position would prove nothing.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { buy, chooseSpecs, openAsBuyer } from './buyer'
import { button, keepPlace, leaveBy, openRoute } from './user'

/**
 * This reads the position once, so callers poll it where the page may still be moving.
 */
const place = (page: Page) => page.evaluate(() => scrollY)
const shop = (page: Page, name: string) => page.getByRole('heading', { level: 3, name })

test('a list of shops comes back with the word that it was searched by, and follows a new city from its top', async () => {
  const { page } = await openApp('/shoplist')
  await keepPlace(page)
  const box = page.getByRole('searchbox', { name: '搜索' })
  await box.fill('十分钟')
  await box.press('Enter')
  await shop(page, '一勺盖饭').tap()
  await page.waitForURL('**/#/lifeList?**')
  await page.goBack()
  await shop(page, '一勺盖饭').waitFor()
  expect(await box.inputValue()).toBe('十分钟')

  await openRoute(page, '/')
  // The last shop is brought into view to get well away from the top. Without that, the zero at
  // the end would hold even if the old position were never dropped.
  await page.getByRole('heading', { level: 3 }).last().scrollIntoViewIfNeeded()
  await expect.poll(() => place(page)).toBeGreaterThan(200)
  await openRoute(page, '/switchcity?lt=1')
  await button(page, '广州市').first().tap()
  await page.waitForURL('**/#/')
  await page.getByText('广州市', { exact: true }).first().waitFor()
  // A late return to the old position gets half a second to show itself. Polling for zero would
  // accept a zero that holds for a moment only.
  await page.waitForTimeout(500)
  expect(await place(page)).toBe(0)
})

test('what the user has just marked is among his favourites when he comes back', async () => {
  const { page } = await openAsBuyer('/collecTion', { user: '13800136540' })
  // The goods tab is opened while still empty, so a list remembered from this visit would lack the
  // product marked below.
  await page.getByText('商品', { exact: true }).tap()
  await page.getByText('暂无收藏数据！').waitFor()
  await page.getByText('店铺', { exact: true }).tap()
  await openRoute(page, '/spxiangq?gid=3009')
  // The server has marked it, but its answer is lost.
  await during(page, 'drop=SaveFav', () => Promise.all([page.waitForEvent('requestfailed'), button(page, '收藏').tap()]))
  // With the answer lost, the page has to find out the true state. Its requests are allowed to
  // finish before the button is expected to be pressed.
  await page.waitForLoadState('networkidle')
  await page.getByRole('button', { name: '收藏', pressed: true }).waitFor()
  await button(page, '返回').first().tap()
  await page.getByText('商品', { exact: true }).tap()
  await page.getByRole('heading', { name: '现煮桂花乌龙奶茶' }).waitFor()
})

test('what he has ordered once more, and not paid yet, stands in the list that he comes back to', async () => {
  const { page } = await openAsBuyer()
  await buy(page, 3008)
  await openRoute(page, '/myList?id=-1')
  const orders = page.getByRole('article')
  await orders.first().getByRole('link').tap()
  await button(page, '再买一单').tap()
  await page.waitForURL(/#\/spxiangq/)
  await chooseSpecs(page)
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  // The `!` relies on the wait just above, which has already matched a payment number in the
  // address.
  const payNo = /payno=(\w+)/.exec(page.url())![1]
  // The way back runs from payment over product and order to the list. Each step waits for its
  // address, because a `goBack` sent too early could start from the wrong entry.
  await page.goBack()
  await page.waitForURL(/#\/spxiangq/)
  await page.goBack()
  await page.waitForURL(/#\/pintuan/)
  await page.goBack()
  // The list was opened before this order existed, so showing its old rows again would fail here.
  await orders.filter({ hasText: payNo }).waitFor()
})

test('who looks at a product in his order comes back to the order, whichever way he goes', async () => {
  const { page } = await openAsBuyer()
  const payNo = await buy(page, 3008)
  // The order's own number is part of the pattern, so arriving at another order does not pass.
  const isOnOrder = () => page.waitForURL(new RegExp(`#/pintuan\\?pno=${payNo}`))
  const name = page.getByText('精酿小麦啤酒500ml').first()
  await name.tap()
  await page.waitForURL(/#\/spxiangq/)
  await page.goBack()
  await isOnOrder()
  await name.tap()
  await page.waitForURL(/#\/spxiangq/)
  // The reload wipes the page's memory, so the button has to find the order without it. The first
  // round used the browser's history and no reload.
  await page.reload()
  await page.getByRole('heading', { name: '精酿小麦啤酒500ml' }).waitFor()
  await button(page, '返回').first().tap()
  await isOnOrder()
  await page.getByText('待核销 x 1').waitFor()
})

test('the order behind a bill lies over the bills: the user is back where he was', async () => {
  const { page } = await openAsBuyer('/wallet-v2/bills')
  await page.getByText('其他明细', { exact: true }).tap()
  await page
    .getByText(/消费支出/)
    .last()
    .tap()
  // `left` is compared with the position after the return. Being above 200, it rules out a match
  // of two untouched pages.
  const left = await leaveBy(button(page, '关联订单'))
  expect(left).toBeGreaterThan(200)
  await page.getByRole('dialog').getByText('实付金额:').waitFor()
  await page.goBack()
  await expect.poll(() => place(page)).toBe(left)
})

test('a shop that is loaded anew is still the one for take-away; who reads its menu keeps his table, for half an hour after that', async () => {
  const { page } = await openAsBuyer('/lifeList?id=101')
  await button(page, '外卖').tap()
  await page.waitForURL(/taw=1/)
  await page.reload()
  // The button may be missing or replaced while the page loads. A failed read counts as an empty
  // string, and the poll tries again.
  await expect
    .poll(() =>
      button(page, '外卖')
        .getAttribute('aria-pressed')
        .catch(() => ''),
    )
    .toBe('true')

  await openRoute(page, '/?mutag=16&id=101&scanCode=A3')
  await page.getByText('A3桌', { exact: true }).waitFor()
  // Moves the stored time back by the given minutes, then signals a change of visibility as if the
  // user had returned. The event is handled synchronously, so the value read afterwards includes
  // what its listeners stored at once.
  const lookAfter = (minutes: number) =>
    page.evaluate(minutes => {
      const key = 'QZV-Shop-TableNo'
      const [shop, table, time] = localStorage.getItem(key)!.split(',')
      const then = new Date(new Date(time).getTime() - minutes * 60_000)
      // The `sv` locale writes a date like 2024-05-01 13:45:00. It has no comma, so the entry
      // still splits into three parts, and `Date` can read it again.
      localStorage.setItem(key, [shop, table, then.toLocaleString('sv')].join())
      document.dispatchEvent(new Event('visibilitychange'))
      return localStorage.getItem(key)
    }, minutes)
  // Three looks of 25 minutes add up to 75, beyond the half hour. They pass only if each look
  // renews the time, as otherwise the second would already stand at 50.
  for (let times = 3; times > 0; times--) expect(await lookAfter(25)).toContain('A3')
  await page.getByText('A3桌', { exact: true }).waitFor()
  // A single gap of 35 minutes is over the limit, so the table has to go, with a request to scan
  // again.
  await lookAfter(35)
  await page.getByText('桌号已失效，请重新扫码').waitFor()
  expect(await page.getByText('A3桌', { exact: true }).count()).toBe(0)
  await shot(page, 'table-over')
})
