import type { Locator, Page } from 'playwright-core'
import { vi } from 'vitest'
import { type Circumstances, openApp } from './app'

/** The local server prints the codes that it sends. */
const print = vi.spyOn(console, 'log').mockImplementation(() => undefined)
export async function nextCode(): Promise<string> {
  print.mockClear()
  await vi.waitUntil(() => print.mock.calls.length, { timeout: 5000 })
  return print.mock.calls[0][0].slice(-6)
}

/** What the user does next is meant for the page that opens: the one before is gone by then. */
export async function openRoute(page: Page, route: string) {
  // Until the client has entered its first page, another address would take the place of that one.
  await page.locator('#app > *').first().waitFor({ state: 'attached' })
  await page.evaluate(route => {
    const [shown, before] = [document.querySelector('#app > *'), location.hash]
    location.hash = route
    const asked = location.hash
    Object.assign(window, { isLeft: () => asked === before || location.hash !== asked || !shown?.isConnected })
  }, route)
  await page.waitForFunction('!window.isLeft || isLeft()')
}
export const button = (page: Page | Locator, name: string) => page.getByRole('button', { name, exact: true })
export const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })

const picture = {
  mimeType: 'image/png',
  buffer: Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64'),
}
/** Taps what asks for pictures, and chooses them from the album. The local server can read what a paper says from its file name. */
export async function upload(field: Locator, names = ['photo.png']) {
  const page = field.page()
  await field.tap()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '从相册选择').tap()])
  await chooser.setFiles(names.map(name => ({ ...picture, name })))
}

/** Proves to be no machine. */
export async function slide(page: Page) {
  for (let step = 0; step < 13; step++) await page.getByRole('slider').press('ArrowRight')
}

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

const logins = new Map<string, Circumstances['kept']>()
/**
 * What a phone keeps of a login, which costs more than most journeys: each file makes one once, and its next phones begin with that.
 * The login itself is tested by `logIn`.
 */
export async function keptOf(who: string, login: () => Promise<Page>) {
  if (!logins.has(who)) {
    const page = await login()
    logins.set(who, await page.context().storageState())
    await page.close()
  }
  return logins.get(who)
}

export interface UserCircumstances extends Circumstances {
  /** His mobile number. */
  user?: string
}

/** The phone of somebody who is logged in. */
export async function openAsUser(route = '/', { user = '13800132046', ...circumstances }: UserCircumstances = {}) {
  const kept = await keptOf(user, async () => {
    const { page } = await openApp('/denglu')
    await Promise.all([page.waitForEvent('load'), logIn(page, user)])
    return page
  })
  return openApp(route, { kept, ...circumstances })
}

/** Whenever this question comes up it is answered. It can go by itself, or lie below another one: no finger waits until it can be reached. */
export const answerAlways = (answer: Locator) =>
  answer
    .page()
    .addLocatorHandler(answer, () => answer.dispatchEvent('click', {}, { timeout: 500 }).catch(() => undefined), { noWaitAfter: true })

/** Whenever the app asks where he is, the user keeps it to himself. */
export const keepPlace = (page: Page) => answerAlways(button(page, '拒绝').first())
