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

/** The question about the location can come just when the button is tapped, and take the tap. */
export async function chooseSpecs(page: Page, count = 1) {
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  const isOpen = () =>
    sheet.waitFor({ timeout: 3000 }).then(
      () => true,
      () => false,
    )
  do await button(page, '立即购买').first().tap()
  while (!(await isOpen()))
  for (let more = count - 1; more > 0; more--) await sheet.getByRole('button', { name: '增加' }).tap()
  await sheet.getByRole('button', { name: '立即购买' }).tap()
}

export async function order(page: Page, gid: number) {
  await openRoute(page, `/spxiangq?gid=${gid}`)
  await chooseSpecs(page)
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
}

export async function pay(page: Page, way: string) {
  await button(page, '提交订单').tap()
  await page.getByRole('radio', { name: way }).tap()
  await page.getByRole('button', { name: /^立即支付/ }).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
}
export async function buy(page: Page, gid: number, way = '余额支付') {
  await order(page, gid)
  await pay(page, way)
}
