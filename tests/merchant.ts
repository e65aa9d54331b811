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
/** Logs in with the password. Some actions need the credentials of the shop's login, which a copied phone (`openCounter`) doesn't have. */
export async function openBackOffice(account = 'xiangkou', user = waiter) {
  const { page } = await openAsUser('/admindl', { user })
  await logInMerchant(page, account, `${account}123`)
  await page.waitForURL('**/#/storeindex**')
  return page
}
/** Opens a page of a shop's back office on the phone of one of its staff. */
export async function openCounter(route = '/storeindex', account = 'xiangkou', user = waiter) {
  const kept = await keptOf(account + user, () => openBackOffice(account, user))
  const app = await openApp(route, { kept })
  await keepPlace(app.page)
  return app
}

/** The field for the SMS code that sensitive changes need. The code goes to the phone of the shop. */
export const codeBox = (page: Page) => page.getByRole('textbox', { name: /验证码$/ })
export async function askForCode(page: Page) {
  const [code] = await Promise.all([nextCode(), button(page, '获取验证码').tap()])
  return code
}

/** Fills in what each new product needs, with one specification. `spec` holds its texts by the names of the fields. */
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
/** Chooses how a product without a draw is sold. */
export async function chooseSale(page: Page, mode: string) {
  await page.getByRole('button', { name: '抽奖/直购标识设置' }).tap()
  const modes = sheet(page, '选择商品标识')
  await modes.getByRole('radio', { name: mode }).tap()
  await button(modes, '确定').tap()
}

/**
 * Opens the back office, and beside it the phone of a customer. Both clocks are in the test's hands, so `soon` can skip the time until
 * one phone notices the other.
 */
export async function openShop(route?: string, { account, ...user }: UserCircumstances & { account?: string } = {}) {
  const { page: counter } = await openCounter(route, account)
  const { page: customer } = await openAsBuyer('/', user)
  for (const page of [counter, customer]) await page.clock.install()
  return { counter, customer }
}

/** Adds a camera to the phone from the next page load on. It sees the code that `holdUp` shows. */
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
    // A camera goes on sending pictures, even when nothing moves.
    setInterval(() => show((window as unknown as { code?: boolean[][] }).code), 50)
    navigator.mediaDevices.getUserMedia = async () => seen.captureStream(20)
  })
export const holdUp = (page: Page, text: string) =>
  page.evaluate(code => void Object.assign(window, { code }), encodeQR(text, 'raw', { border: 4 }))
