import type { Page } from 'playwright-core'
import encodeQR from 'qr'
import { openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, keepPlace, keptOf, nextCode, openAsUser, sheet, type UserCircumstances } from './user'

export async function logInMerchant(page: Page, account = 'xiangkou', password = 'xiangkou123') {
  await page.getByPlaceholder('请输入账户').fill(account)
  await page.getByPlaceholder('请输入密码').fill(password)
  await button(page, '登录').tap()
}

const waiter = '13800132017'
/** Some things are done in the name of the shop's login. That takes its password, which no copy of a phone has: here it is typed. */
export async function openBackOffice(account = 'xiangkou', user = waiter) {
  const { page } = await openAsUser('/admindl', { user })
  await logInMerchant(page, account, `${account}123`)
  await page.waitForURL('**/#/storeindex**')
  return page
}
/** Behind the counter of a shop, or somewhere else in its back office, with the phone of somebody who stands there. */
export async function openCounter(route = '/storeindex', account = 'xiangkou', user = waiter) {
  const kept = await keptOf(account + user, () => openBackOffice(account, user))
  const app = await openApp(route, { kept })
  await keepPlace(app.page)
  return app
}

/** What is delicate takes a code that goes to the phone of the shop. */
export const codeBox = (page: Page) => page.getByRole('textbox', { name: /验证码$/ })
export async function askForCode(page: Page) {
  const [code] = await Promise.all([nextCode(), button(page, '获取验证码').tap()])
  return code
}

/** What each new product needs, with one specification: its texts by the fields of the form. */
export async function describeProduct(page: Page, name: string, spec: Record<string, string>) {
  await page.getByLabel('商品名称').fill(name)
  await page.getByRole('button', { name: '商品分类' }).tap()
  await sheet(page, '选择所属分类').getByRole('checkbox').first().tap()
  await button(sheet(page, '选择所属分类'), '确定').tap()
  await page.getByRole('button', { name: '规格设置' }).tap()
  const specs = sheet(page, '规格设置')
  for (const [field, text] of Object.entries(spec)) await specs.getByLabel(field).fill(text)
  await shot(page, 'editor-specs')
  await button(specs, '保存').tap()
}
/** How it is sold where it has no draw of its own. */
export async function chooseSale(page: Page, mode: string) {
  await page.getByRole('button', { name: '抽奖/直购标识设置' }).tap()
  const modes = sheet(page, '选择商品标识')
  await modes.getByRole('radio', { name: mode }).tap()
  await button(modes, '确定').tap()
}

/** Behind the counter, with the phone of a customer beside it. `soon` waits for what one hears of the other, without the time. */
export async function openShop(route?: string, { account, ...user }: UserCircumstances & { account?: string } = {}) {
  const { page: counter } = await openCounter(route, account)
  const { page: customer } = await openAsBuyer('/', user)
  for (const page of [counter, customer]) await page.clock.install()
  return { counter, customer }
}

/** From the next document on the phone has a camera, which sees what is held before it. */
export const withCamera = (page: Page) =>
  page.addInitScript(() => {
    const [width, height] = [720, 1280]
    const seen = Object.assign(document.createElement('canvas'), { width, height })
    const brush = seen.getContext('2d')!
    const show = (code: boolean[][] = []) => {
      const size = 560 / code.length
      brush.fillStyle = '#fff'
      brush.fillRect(0, 0, width, height)
      brush.fillStyle = '#000'
      code.forEach((row, y) => row.forEach((isDark, x) => isDark && brush.fillRect(80 + x * size, 360 + y * size, size + 1, size + 1)))
    }
    // A camera goes on sending pictures, whether something moves or not.
    setInterval(() => show((window as unknown as { code?: boolean[][] }).code), 50)
    navigator.mediaDevices.getUserMedia = async () => seen.captureStream(20)
  })
export const holdUp = (page: Page, text: string) =>
  page.evaluate(code => void Object.assign(window, { code }), encodeQR(text, 'raw', { border: 4 }))
