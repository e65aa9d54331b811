import type { Locator, Page } from 'playwright-core'
import { vi } from 'vitest'
import { type Circumstances, openApp, server } from './app'

/** The local server prints its SMS codes, and they are read from there. */
const print = vi.spyOn(console, 'log').mockImplementation(() => undefined)
export async function nextCode(): Promise<string> {
  print.mockClear()
  await vi.waitUntil(() => print.mock.calls.length, { timeout: 5000 })
  return print.mock.calls[0][0].slice(-6)
}

/** Opens a route, and waits until the page before is gone: the next step must not hit it. */
export async function openRoute(page: Page, route: string) {
  // Before the client has entered its first page, a new address would replace that page.
  await page.locator('#app > *').first().waitFor({ state: 'attached' })
  await page.evaluate(route => {
    const [shown, before] = [document.querySelector('#app > *'), location.hash]
    location.hash = route
    const asked = location.hash
    Object.assign(window, { isLeft: () => asked === before || location.hash !== asked || !shown?.isConnected })
  }, route)
  await page.waitForFunction('!window.isLeft || isLeft()')
}
/**
 * Taps, and tells how far the page was scrolled then: where something still covers what a test taps, Playwright scrolls the page until it
 * can be hit.
 */
export async function leaveBy(target: Locator): Promise<number> {
  const place = () => new Promise<number>(done => document.addEventListener('click', () => done(scrollY), { capture: true, once: true }))
  const [left] = await Promise.all([target.page().evaluate(place), target.tap()])
  return left
}
export const button = (page: Page | Locator, name: string) => page.getByRole('button', { name, exact: true })
export const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })

const picture = {
  mimeType: 'image/png',
  buffer: Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64'),
}
/** Taps a control that takes pictures, and chooses them from the album. The local server reads the text of a paper from its file name. */
export async function upload(field: Locator, names = ['photo.png']) {
  const page = field.page()
  await field.tap()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '从相册选择').tap()])
  await chooser.setFiles(names.map(name => ({ ...picture, name })))
}

/** Moves the slider that proves that the user is no machine. */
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

/**
 * The storage of a phone after a login. A login takes longer than most journeys, so each test file does it once for each user, and copies
 * the result to further phones. `logIn` tests the login itself.
 */
export async function keptOf(who: string, login: () => Promise<Page>) {
  const { logins } = server
  if (!logins.has(who)) {
    const page = await login()
    logins.set(who, await page.context().storageState())
    await page.close()
  }
  return logins.get(who)
}

export interface UserCircumstances extends Circumstances {
  /** The mobile number by which the user logs in. */
  user?: string
}

/** The phone of a user who is logged in. */
export async function openAsUser(route = '/', { user = '13800132046', ...circumstances }: UserCircumstances = {}) {
  const kept = await keptOf(user, async () => {
    const { page } = await openApp('/denglu')
    await Promise.all([page.waitForEvent('load'), logIn(page, user)])
    return page
  })
  return openApp(route, { kept, ...circumstances })
}

/**
 * Answers a question whenever it comes up. The click is sent directly, since the question can vanish by itself or lie below another one.
 */
export const answerAlways = (answer: Locator) =>
  answer
    .page()
    .addLocatorHandler(answer, () => answer.dispatchEvent('click', {}, { timeout: 500 }).catch(() => undefined), { noWaitAfter: true })

/** Refuses whenever the app asks where the user is. */
export const keepPlace = (page: Page) => answerAlways(button(page, '拒绝').first())
/** Wants no notice again that greets the user on a page. */
export const skipNews = (page: Page) => answerAlways(button(page, '不再显示').first())
