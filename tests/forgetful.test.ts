/*
 * Checks that the app works in a browser that keeps little, nothing, or rubbish. forbid replaces
 * cookies, and on demand every other storage, from the next load on, so each test reloads after
 * calling it. isLoggedIn then tells the outcome by visiting a page for members. The last test
 * instead writes damaged values over what is stored and expects pages and requests to go on
 * without errors.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { button, logIn, openRoute } from './user'

const home = (page: Page) => page.getByRole('heading', { level: 3 }).first()
/** Tells by the page that binds WeChat, which sends guests away. */
async function isLoggedIn(page: Page) {
  await openRoute(page, '/wxBind')
  // count() does not wait, so first one of the two possible pages has to appear. Asked too early,
  // it would say "not logged in" for everybody.
  await page.getByText('微信绑定').or(page.getByPlaceholder('请输入手机号')).first().waitFor()
  return (await page.getByText('微信绑定').count()) > 0
}

/** From the next page load on the browser takes no cookies, or keeps nothing at all. */
const forbid = (page: Page, everything: boolean) =>
  page.addInitScript(everything => {
    // Reading gives nothing and writing is ignored without an error, as when a browser blocks
    // cookies quietly.
    Object.defineProperty(document, 'cookie', { get: () => '', set: () => undefined })
    const refuse = () => {
      throw new DOMException('The user has forbidden it.', 'SecurityError')
    }
    if (everything)
      for (const name of ['localStorage', 'sessionStorage', 'indexedDB', 'BroadcastChannel'])
        Object.defineProperty(window, name, { get: refuse })
  }, everything)

test('without cookies a user stays logged in for as long as the window is open', async () => {
  const { page } = await openApp()
  await forbid(page, false)
  await page.reload()
  await openRoute(page, '/denglu')
  // Here the login reloads the page. The wait for the load starts beforehand, because the event
  // could otherwise pass unnoticed.
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
  await home(page).waitFor()
  expect(await isLoggedIn(page)).toBe(true)
})

test('where nothing at all is kept he is logged in until the next reload, and is told so', async () => {
  const { page } = await openApp()
  await forbid(page, true)
  await page.reload()
  await home(page).waitFor()
  await openRoute(page, '/denglu')
  // Nothing can carry the login over a load in this case, so no load is awaited and the user gets
  // a warning instead.
  await logIn(page, '13800132046')
  await page.getByText('刷新或关闭页面后需要重新登录').waitFor()
  await shot(page, 'forgetful')
  await button(page, '知道了').tap()
  expect(await isLoggedIn(page)).toBe(true)
  await page.reload()
  await home(page).or(page.getByPlaceholder('请输入手机号')).first().waitFor()
  expect(await isLoggedIn(page)).toBe(false)
})

test('what was kept and is damaged stops neither pages nor requests', async () => {
  const { page, errors } = await openApp()
  await home(page).waitFor()
  // Valid JSON of the wrong shape, a token with a space, a line break and Chinese characters,
  // which a request header would not take, and text that is no JSON at all.
  for (const damage of ['{}', '[]', '[null]', '5', '"x"', '{"tokenName":"a b","tokenValue":"火\\n锅"}', '{', 'null']) {
    await page.evaluate(damage => {
      const lists = ['QZV-RouterVersionList', 'QZV-ScanShopPidList', 'QZV-StoreAccount', 'QZV-PlatAccountInfo', 'preCityInfo']
      // The named keys are damaged even if the app has not written them yet; the others are those
      // it has stored so far.
      for (const key of [...lists, ...Object.keys(localStorage)]) localStorage.setItem(key, damage)
      sessionStorage.setItem('routePageList', damage)
      for (const name of ['UserInfo', 'UserToken', 'MerchantToken', 'PlatformToken'])
        document.cookie = `QZV-PRODUCTION-${name}=${encodeURIComponent(damage)}`
    }, damage)
    // The app must read the damaged values afresh. The product page after it makes requests with
    // them as well.
    await page.reload()
    await home(page).waitFor()
    await openRoute(page, '/spxiangq?gid=3009')
    await page.getByRole('heading', { level: 2 }).first().waitFor()
    await page.goBack()
    await home(page).waitFor()
    // The errors add up over all rounds. The second argument names the value that was being tried
    // when the check failed.
    expect(errors, damage).toEqual([])
  }
})
