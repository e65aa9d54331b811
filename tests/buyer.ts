import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { answerAlways, button, keepPlace, openAsUser, openRoute } from './user'

/** The phone of a user who is logged in. The question where he is gets refused whenever it comes up. */
export async function openAsBuyer(...where: Parameters<typeof openAsUser>) {
  const app = await openAsUser(...where)
  await keepPlace(app.page)
  return app
}

/** From the product to its checkout, with `count` pieces. */
export async function chooseSpecs(page: Page, count = 1) {
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  const news = page.getByText('不再显示')
  await answerAlways(news)
  // A notice that appears just then takes the tap, so the button is tapped again.
  for (let tries = 6; tries > 0 && !(await sheet.isVisible()); tries--) {
    await page
      .getByRole('button', { name: /^(立即购买|支付|付定金抽奖)$/ })
      .first()
      .tap({ timeout: 5000 })
      .catch(() => undefined)
    await sheet.waitFor({ timeout: 3000 }).catch(() => undefined)
  }
  await page.removeLocatorHandler(news)
  for (let more = count - 1; more > 0; more--) await sheet.getByRole('button', { name: '增加' }).tap()
  await sheet.locator('.van-button--primary').tap()
}

export async function order(page: Page, gid: number, count?: number) {
  await openRoute(page, `/spxiangq?gid=${gid}`)
  await chooseSpecs(page, count)
  await reachCheckout(page)
}
const checkout = /#\/toddxq\?payno=\w+/
/** A special offer is shared before it is paid. */
export async function reachCheckout(page: Page) {
  const moments = button(page, '转发至朋友圈')
  // Two waits at once, one of them left over, could hold up each other's next steps: Playwright loses track of what it waits for between them.
  await expect.poll(async () => checkout.test(page.url()) || moments.isVisible(), { timeout: 30_000 }).toBe(true)
  if (await moments.isVisible()) await shareToMoments(page)
  await page.waitForURL(checkout)
}

/** A browser asks its user whether he has. */
async function shareToMoments(page: Page) {
  await button(page, '转发至朋友圈').tap()
  await page.getByText('点击右上角(...)分享到朋友圈').waitFor()
  await page.touchscreen.tap(100, 500)
  await button(page, '确定').tap()
}

/** Answers the pay number, by which buyer and shop find the payment. */
export async function pay(page: Page, way = '余额支付') {
  // The button has another name when the checkout was opened from the list of orders.
  await page.getByRole('button', { name: /^(提交订单|去支付)$/ }).tap()
  await page.getByRole('radio', { name: way }).tap()
  await page.getByRole('button', { name: /^立即支付/ }).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
  return /pno=(\w+)/.exec(page.url())![1]
}
export async function buy(page: Page, gid: number, count?: number, way?: string) {
  await order(page, gid, count)
  return pay(page, way)
}
