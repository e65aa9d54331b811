import type { Page } from 'playwright-core'
import { openApp } from './app'
import { button, keepPlace, logIn, openRoute } from './user'

/** Logged in, and asked no more where he is. */
export async function openAsBuyer(headers?: Record<string, string>, mobile = '13800132046') {
  const app = await openApp('/denglu', { headers })
  const { page } = app
  await Promise.all([page.waitForEvent('load'), logIn(page, mobile)])
  await keepPlace(page)
  return app
}

/** The question about the location, or news of a win, can come just when the button is tapped, and take the tap. */
export async function chooseSpecs(page: Page, count = 1, action = '立即购买') {
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  for (let tries = 6; tries > 0 && !(await sheet.isVisible()); tries--) {
    await button(page, action)
      .first()
      .tap({ timeout: 5000 })
      .catch(() => page.getByText('不再显示').tap({ timeout: 1000 }))
      .catch(() => undefined)
    await sheet.waitFor({ timeout: 3000 }).catch(() => undefined)
  }
  for (let more = count - 1; more > 0; more--) await sheet.getByRole('button', { name: '增加' }).tap()
  await sheet.locator('.van-button--primary').tap()
}

export async function order(page: Page, gid: number) {
  await openRoute(page, `/spxiangq?gid=${gid}`)
  await chooseSpecs(page)
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
}

export async function pay(page: Page, way: string) {
  // From the list of orders the checkout is entered to pay, not to order.
  await page.getByRole('button', { name: /^(提交订单|去支付)$/ }).tap()
  await page.getByRole('radio', { name: way }).tap()
  await page.getByRole('button', { name: /^立即支付/ }).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
}
export async function buy(page: Page, gid: number, way = '余额支付') {
  await order(page, gid)
  await pay(page, way)
}
