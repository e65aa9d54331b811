/*
 * Checks the home page as a place to return to: its list, scroll position and city must survive a
 * visit elsewhere, and a failed load must be cured by one tap. leaveBy follows a link and gives
 * the scroll position at that moment, which the tests compare with scrollY after going back.
 * during makes the server slow or unwilling for as long as its callback runs.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, leaveBy } from './user'

const card = (page: Page, name: string) => page.getByRole('heading', { level: 3, name })
const hotpot = '巷口老火锅（海岸城店）'

test('who comes back from a shop or a product finds the page as it was, at once', async () => {
  const app = await openApp()
  const { page } = app
  await card(page, hotpot).waitFor()
  await shot(page, 'home')
  await button(page, '热门商品').tap()
  const products = page.getByRole('link').filter({ hasText: '优惠价' })
  // The sixth product lies far enough down to make the page scroll, so the position to come back
  // to is a real one.
  await products.nth(5).scrollIntoViewIfNeeded()
  await shot(page, 'home-hot')
  const name = await products.nth(5).getByRole('heading').innerText()

  const place = await leaveBy(products.nth(5))
  await page.waitForURL('**/#/spxiangq?**')
  // With answers held up, a page that loaded its list again would stay empty and short. Reaching
  // the old position quickly means that the list was kept.
  await during(app, 'slow=3000', async () => {
    await page.goBack()
    await expect.poll(() => page.evaluate(() => scrollY)).toBe(place)
    expect(await products.nth(5).getByRole('heading').innerText()).toBe(name)
  })
})

test('the shops are those of the chosen city, also when it has none', async () => {
  const { page } = await openApp()
  await card(page, hotpot).waitFor()
  await button(page, '深圳市').tap()
  await button(page, '拒绝').tap()
  await button(page, '厦门市').first().tap()
  await card(page, '沙坡尾').first().waitFor()
  // Checked after a shop of the new city has appeared; before that the old list might still be
  // there, or none at all.
  expect(await card(page, hotpot).count()).toBe(0)

  await button(page, '厦门市').tap()
  await button(page, '拒绝').tap()
  // No shops are expected in this city, so the page has to say so instead of showing those of the
  // city before.
  await button(page, '成都市').first().tap()
  await page.getByText('暂无数据').waitFor()
  await shot(page, 'home-empty')
})

test('after a failure one tap brings the whole page', async () => {
  const app = await openApp()
  const { page } = app
  await during(app, 'refuse', async () => {
    await page.reload()
    await button(page, '点击重试').waitFor()
  })
  await shot(page, 'home-failed')
  // The server answers again from here on. The checks below look at the shops, a category and an
  // activity, because one tap must bring all these parts and not just the list.
  await button(page, '点击重试').tap()
  await card(page, hotpot).waitFor()
  await button(page, '火锅').waitFor()
  await button(page, '活动1').tap()
  await page.waitForURL('**/#/lifeList?id=101')
})

test('a take-away order on its way is shown to who has ordered it', async () => {
  const { page } = await openAsBuyer()
  await page.getByRole('heading', { name: '骑手已取件' }).waitFor()
  await shot(page, 'home-take-away')

  // The card of the order slides in above the list. It must not do so again when the user comes back.
  await page.waitForTimeout(500)
  const place = await leaveBy(card(page, '炭间烧鸟'))
  // At position 0 the comparison below would prove nothing, since a fresh page begins there too.
  expect(place).toBeGreaterThan(0)
  await page.waitForURL('**/#/lifeList?**')
  await page.goBack()
  await card(page, '炭间烧鸟').waitFor()
  // Time enough for a second slide to show itself by moving the list away from its place.
  await page.waitForTimeout(500)
  expect(await page.evaluate(() => scrollY)).toBe(place)
  await page.evaluate(() => scrollTo(0, 0))
  await button(page, '查看').tap()
  await page.waitForURL('**/#/pintuan?pno=*')
})

test('a link that means a shop opens it, with the home page below', async () => {
  const { page } = await openApp('/?mutag=16&id=101')
  await page.waitForURL('**/#/lifeList?id=101&scn=1**')
  // The shop was opened by the link itself, yet one step back must find the home page and not
  // leave the app.
  await page.goBack()
  await page.waitForURL('**/#/')
  await card(page, hotpot).waitFor()
})
