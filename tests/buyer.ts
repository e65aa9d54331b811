import type { Page } from 'playwright-core'
import { answerAlways, keepPlace, openAsUser, openRoute } from './user'

/** Logged in, and asked no more where he is. */
export async function openAsBuyer(...where: Parameters<typeof openAsUser>) {
  const app = await openAsUser(...where)
  await keepPlace(app.page)
  return app
}

/** From the product to its checkout, with so many pieces. */
export async function chooseSpecs(page: Page, count = 1) {
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  const news = page.getByText('不再显示')
  await answerAlways(news)
  // What moves in just when the button is tapped takes the tap.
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
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
}

/** Answers the number by which buyer and shop know the payment. */
export async function pay(page: Page, way = '余额支付') {
  // From the list of orders the checkout is entered to pay, not to order.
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
