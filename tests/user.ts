import type { Locator, Page } from 'playwright-core'
import { vi } from 'vitest'

/** The local server prints the codes that it sends. */
const print = vi.spyOn(console, 'log').mockImplementation(() => undefined)
export async function nextCode(): Promise<string> {
  print.mockClear()
  await vi.waitUntil(() => print.mock.calls.length, { timeout: 5000 })
  return print.mock.calls[0][0].slice(-6)
}

export const openRoute = (page: Page, route: string) => page.evaluate(address => void (location.hash = address), route)
export const button = (page: Page | Locator, name: string) => page.getByRole('button', { name, exact: true })
export const codeField = (page: Page) => page.getByPlaceholder('手机验证码')

export async function askForCode(page: Page, mobile: string) {
  await page.getByPlaceholder('请输入手机号').fill(mobile)
  const [code] = await Promise.all([nextCode(), button(page, '验证码').tap()])
  return code
}
export async function logIn(page: Page, mobile: string) {
  await codeField(page).fill(await askForCode(page, mobile))
  await page.getByText('我已阅读并同意').tap()
  await button(page, '登录').tap()
}

/** Whenever the app asks where he is, the user keeps it to himself. */
export async function keepPlace(page: Page) {
  const no = button(page, '拒绝')
  // The question goes by itself when the page that asked is left; one that is still there is answered at the next look.
  await page.addLocatorHandler(no, () => no.tap({ timeout: 2000 }).catch(() => undefined), { noWaitAfter: true })
}
