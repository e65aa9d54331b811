/*
 * Changes who is logged in, by registering, WeChat, logging out, an expired session or the phone
 * app, and checks what the next page shows. Each test first brings the page into the earlier
 * state, so that leftovers of it could be noticed. Cookies are inspected or cleared directly to
 * tell a lost login from a deliberate logout. In the phone app test the steps build on each other:
 * the login on this phone comes first, and the later automatic logins depend on it.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { openCounter } from './merchant'
import { inPhoneApp } from './phoneApp'
import { askForCode, button, codeField, keepPlace, logIn, openRoute } from './user'

async function register(page: Page) {
  // Requests to this host get an empty 204 and do not reach the network. A navigation answered so
  // leaves the current page standing.
  await page.route('https://shop.example/**', route => route.fulfill({ status: 204 }))
  await openRoute(page, '/downapp')
  // The code is requested first, since the argument is awaited before `fill` runs.
  await codeField(page).fill(await askForCode(page, '13912345001'))
  await page.getByText('注册即视为已阅读并同意').tap()
  await button(page, '注册').tap()
  await page.getByText('注册成功').waitFor()
}
/** By the WeChat account of somebody else. */
async function land(page: Page) {
  await openRoute(page, '/wxlogin?bid=1')
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).tap()
}

// The first cell fills the `%s` of the title, and the second is the function that changes the
// user. Both start from the same buyer.
test.each([
  ['registers another number', register],
  ['comes as another user of WeChat', land],
])('who %s sees what is his own, and not what the user before him has', async (_, become) => {
  const { page } = await openAsBuyer('/myAddrAllList')
  // The first user's address has to be on screen before the change. Otherwise nothing of his might
  // be loaded that could leak into the next user's list.
  await page.getByText('林小鹿').first().waitFor()
  await become(page)
  await openRoute(page, '/myAddrAllList')
  await page.getByText('还没有外卖地址').waitFor()
  await openRoute(page, '/remaining')
  await page.getByText('5.00').first().waitFor()
  await shot(page, 'other-user')
})

test('who logs out takes his shop along, in the window beside as well', async () => {
  const { page } = await openCounter('/myService')
  // A page of the same context shares cookies and localStorage with the first, like a second tab.
  const beside = await page.context().newPage()
  await beside.goto(page.url().replace(/#.*/, '#/memberList'))
  await beside.waitForURL('**/#/memberList')
  await button(page, '退出登录').tap()
  await button(page, '登录/注册').waitFor()
  await openRoute(page, '/storeindex')
  await page.getByPlaceholder('请输入账户').waitFor()
  // Nothing is done in the second window after the logout, so it has to go to the merchant login
  // by itself.
  await beside.getByPlaceholder('请输入账户').waitFor()
  // By such a cookie the server knows whoever stands behind a counter.
  expect((await page.context().cookies()).filter(({ name }) => name === 'merchant-token')).toEqual([])
})

// In the second case the answer that reports the ended session is lost as well. Both cases have to
// end at the login with the same message.
test.each(['expire=deleteStatusUser', 'expire; drop=deleteStatusUser'])(
  'whose session has ended is led to the login, and does not read that his account is closed (%s)',
  async trouble => {
    const app = await openAsBuyer('/myService')
    const { page } = app
    await page.getByRole('button', { name: /^注销服务/ }).tap()
    await button(page, '注销账户').waitFor()
    await during(app, trouble, async () => {
      await button(page, '注销账户').tap()
      await page.getByText('登录已过期，请重新登录').waitFor()
    })
    await page.waitForURL('**/#/denglu')
    // This is read after the login page has been reached, when a false message of success would
    // have had its chance to appear.
    expect(await page.getByText('注销成功！').count()).toBe(0)
  },
)

/** The phone app asks whose phone it is once a guest leaves its home page. */
async function leaveHome(page: Page) {
  await openRoute(page, '/')
  // A shop heading shows that the home page has content, so it is really visited before it is
  // left.
  await page.getByRole('heading', { level: 3 }).first().waitFor()
  await openRoute(page, '/mymine')
}

test('the phone app logs in the user of the phone, unless he has logged out; a guest hears nothing when that fails', async () => {
  const app = await openApp('/about')
  const { page } = app
  // With the page's timers under control, `runFor` can pass seconds without waiting for them.
  await page.clock.install()
  await page.evaluate(() => ['QZV-IsAppFirstOpen', 'QZV-PRODUCTION-ReadPolicy'].forEach(key => localStorage.setItem(key, '1')))
  await inPhoneApp(page, (_, method) => (method === 'getId' ? { identifier: 'phone-1' } : { platform: 'android', version: '1.10.0' }))
  const guest = button(page, '登录/注册')
  /** Long enough for what would lead him to the login. */
  async function staysGuest() {
    await guest.waitFor()
    // Three seconds of page time let delayed redirects and toasts fire. The pair below then shows
    // in one failure whether the guest button or a toast was the trouble.
    await page.clock.runFor(3000)
    expect([await guest.isVisible(), await page.locator('.van-toast:visible').count()]).toEqual([true, 0])
  }
  await openRoute(page, '/denglu')
  // The wait for the response is set up before the login, and the cookies are cleared only after
  // that request has been answered.
  await Promise.all([page.waitForResponse(/getUserApp.*userId=1028846/), logIn(page, '13800132046')])

  // The app has lost his login, not he.
  await page.context().clearCookies()
  await page.reload()
  await during(app, 'nosession', async () => {
    // The answer to `userDetail` has to be in before the guest is checked, so that the silence
    // follows a real attempt.
    await Promise.all([page.waitForResponse(/userDetail/), leaveHome(page)])
    await staysGuest()
  })
  // The same walk without the trouble logs him in, which shows that the earlier failure did not
  // end further attempts.
  await leaveHome(page)
  await page.getByText('林小鹿').waitFor()

  // His session has ended, and he is led to the login. That closes once the phone has logged him in.
  await keepPlace(page)
  await openRoute(page, '/')
  await page.context().clearCookies({ name: 'user-token' })
  await during(app, '', async () => {
    // The wait for the login address starts before the reload, because that page may close again
    // quickly. Nothing is typed there, and his name has to appear all the same.
    await Promise.all([page.waitForURL('**/#/denglu'), page.reload()])
    await page.getByText('林小鹿').waitFor()
  })

  await openRoute(page, '/myService')
  await button(page, '退出登录').tap()
  await guest.waitFor()
  // After a deliberate logout, the reload and the same walk that logged him in before have to
  // leave him a guest. The logout therefore has to be remembered beyond the page's memory.
  await page.reload()
  await leaveHome(page)
  await staysGuest()
})
