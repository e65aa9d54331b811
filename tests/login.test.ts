/*
 * Logs users in by phone code and by WeChat, and checks where they end up: on the page they asked
 * for, with the right history behind it. Many steps pair an action with a wait for `load`, since
 * logging in there starts the client afresh, while a login after an ended session must keep the
 * running client. `openFromWechat` prepares the return from WeChat by storing a begun login and
 * handing out `comeBack`, which the tests call inside a section where answers are slow, refused or
 * lost. Waits for requests and loads are set up before the action that causes them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { askForCode, button, codeField, logIn, nextCode, openAsUser, openRoute, slide } from './user'

/** Adds WeChat's SDK from the next page load on. It gives the code, or fails without one. */
const withWechat = (page: Page, code?: string) =>
  page.addInitScript(code => {
    type Answer = (answer: unknown) => void
    // `code` is the argument passed along with the script. The function runs in the browser and
    // can't reach the variables of the test, so everything it needs must come in this way.
    const auth = (_scope: string, _state: string, agree: Answer, fail: Answer) => (code ? agree({ code }) : fail('no answer'))
    Object.assign(window, { Wechat: { auth } })
  }, code)

/** All that a user fills in to have another number, or his first. */
async function enterNewNumber(page: Page, mobile: string) {
  await openRoute(page, '/wxlogin?lgt=1')
  await page.getByPlaceholder('请输入手机号').fill(mobile)
  await button(page, '验证码').tap()
  // `nextCode` is called first, so that it is already waiting when the slider is moved.
  const [code] = await Promise.all([nextCode(), slide(page)])
  await codeField(page).fill(code)
  await page.getByText('我已阅读并同意').tap()
}

test('a guest logs in, goes on where he was, and logs out', async () => {
  const { page } = await openApp('/wxBind?ltag=2')
  await page.waitForURL('**/#/denglu')
  await shot(page, 'login')
  await codeField(page).fill('12345678')
  await page.getByRole('checkbox').press('Space')
  await page.getByPlaceholder('请输入手机号').fill('13800132046')
  await button(page, '登录').tap()
  await page.getByText('验证码已失效').waitFor()
  // Eight digits were typed, and the field keeps the first six.
  expect(await codeField(page).inputValue()).toBe('123456')

  await codeField(page).fill(await askForCode(page, '+86 138 0013 2046'))
  await Promise.all([page.waitForEvent('load'), button(page, '登录').tap()])
  // The login must outlive a reload, not just the load that follows it.
  await page.reload()
  await page.getByText('微信绑定').waitFor()
  expect(page.url()).toMatch(/#\/wxBind\?ltag=2$/)
  // A second page of the same context shares its storage. It is left open to show that giving up
  // the account sends this page to the login, too.
  const beside = await page.context().newPage()
  await beside.goto(page.url())
  await beside.getByText('微信绑定').waitFor()

  // The number belongs to another user, who can give up the account that has it.
  await enterNewNumber(page, '13800132017')
  await button(page, '绑定').tap()
  await shot(page, 'number-taken')
  await Promise.all([page.waitForEvent('load'), button(page, '注销此前注册过的手机号码').tap()])
  await codeField(page).waitFor()
  await openRoute(page, '/wxBind')
  await page.waitForURL('**/#/denglu')
  await beside.waitForURL('**/#/denglu')
})

test('whose session has ended logs in again and finds his pages as he left them', async () => {
  const app = await openApp('/wxBind?ltag=2')
  const { page } = app
  await withWechat(page, 'a.1')
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
  // Requests from the client's start must be over: they belong to the session that hasn't ended yet.
  await page.waitForLoadState('networkidle')
  // A mark on `window` is lost with a full page load. Finding it after the second login proves
  // that the client went on running, and with it the pages the user had open.
  await page.evaluate(() => Object.assign(window, { isSameClient: true }))

  await during(app, 'expire', async () => {
    await button(page, '微信一键绑定').tap()
    await slide(page)
    await page.getByText('登录已过期，请重新登录').waitFor()
    await page.waitForURL('**/#/denglu')
  })
  await button(page, '手机验证码登录').tap()
  await logIn(page, '13800132046')
  await page.waitForURL('**/#/wxBind?ltag=2')
  expect(await page.evaluate(() => 'isSameClient' in window)).toBe(true)
})

test('the login says what it is for, and keeps what was typed', async () => {
  const { page } = await openApp('/myList')
  await page.getByText('登录后查看您的订单').waitFor()
  await page.getByPlaceholder('请输入手机号').fill('13800132046')
  await page.getByText('我已阅读并同意').tap()
  await button(page, '登录').tap()
  await page.getByText('请输入验证码').waitFor()
  // Trying to log in without a code puts the cursor into the field that is missing.
  expect(await codeField(page).evaluate(field => field === document.activeElement)).toBe(true)
  await codeField(page).fill('000000')
  await shot(page, 'login')
  await button(page, '登录').tap()
  await expect.poll(() => codeField(page).inputValue()).toBe('000000')
  expect(await page.getByPlaceholder('请输入手机号').inputValue()).toBe('13800132046')
})

test('who has just registered sees his bonus before the client starts afresh', async () => {
  const { page } = await openApp('/denglu?suid=1020017')
  // Starts listening before the login and is awaited after it. The number must be the `suid` that
  // the guest's address carried.
  const credit = page.waitForRequest(/saveShareLog.*shareUserId=1020017/)
  await logIn(page, '13912345678')
  await credit
  await Promise.all([page.waitForEvent('load'), page.getByAltText('去新人专区').tap()])
  expect(page.url()).toMatch(/#\/kuaipinqu\?lp=1$/)
})

test('where WeChat fails the phone is there', async () => {
  const { page } = await openApp('/denglu')
  await withWechat(page)
  // `openApp` has already loaded the page without the SDK, so it takes a reload for the script to
  // run.
  await page.reload()
  await page.getByText('我已阅读并同意').tap()
  await shot(page, 'login-wechat')
  await button(page, '微信一键登录').tap()
  await page.getByText('微信授权失败，您是否切换到手机登录方式？').waitFor()
  await button(page, '确定').tap()
  await codeField(page).waitFor()
})

test('a guest who asks for another page while he is to log in finds that one, and the first below it', async () => {
  const { page } = await openApp('/about')
  await openRoute(page, '/myList?id=-1')
  await page.getByText('查看您的订单').waitFor()
  await openRoute(page, '/mycoupon')
  await page.getByText('查看您的优惠券').waitFor()
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
  // Walks down the history: the page asked for last is on top, the one asked for before it comes
  // next, and the page where the guest began lies below both. The login itself must not turn up in
  // between.
  for (const found of ['**/#/mycoupon', '**/#/myList?id=-1', '**/#/about']) {
    await page.waitForURL(found)
    await page.goBack()
  }
})

test('a link that only looks like an answer of WeChat logs nobody in', async () => {
  const { page } = await openApp('/wxCallback?code=xiaolu.1&state=guessed')
  await page.getByText('登录校验失败').waitFor()
  await codeField(page).waitFor()
})

const about = (page: Page) => page.getByRole('heading', { level: 1, name: '关于' }).waitFor()

/** The phone of a guest whom WeChat sends back to where he has begun to log in, for his coupons. */
async function openFromWechat() {
  const app = await openApp('/about')
  const { page } = app
  await about(page)
  // Replaces all from the `#` on, so `…#/about` becomes `…#/wxCallback?code=xiaolu.1&state=mine`
  // on the same origin, where the stored login can be read.
  const address = page.url().replace(/#.*/, '#/wxCallback?code=xiaolu.1&state=mine')
  // `state` must equal the one in the address. An answer for which no login was begun is turned
  // away, as the test with the guessed state shows.
  const begun = { url: '/mycoupon', tag: 0, state: 'mine', appid: 'local' }
  await page.evaluate(begun => localStorage.setItem('QZV_WX_GetCode', JSON.stringify(begun)), begun)
  // Going to an address that differs only after the `#` would not load the page again. The blank
  // page in between makes `comeBack` a real start of the client.
  await page.goto('about:blank')
  // Lets a test run the page's timers ahead with `runFor` instead of waiting for them.
  await page.clock.install()
  // `comeBack` ends when the login request has been sent and the page has loaded, not when the
  // request is answered, so callers can act in between.
  return { ...app, comeBack: () => Promise.all([page.waitForRequest(/userLogin/), page.goto(address)]) }
}

test('who waits for his login by WeChat finds what it was for, also where it fails and after a reload', async () => {
  // Only the slow answer ends in a login by WeChat. After a refusal, a lost answer or a reload
  // during the wait, the user has to log in by phone, and must still reach his coupons.
  for (const answer of ['slow=1500,auth/userLogin', 'refuse=auth/userLogin', 'drop=auth/userLogin', 'reload']) {
    const { page, comeBack, ...app } = await openFromWechat()
    await during({ page, ...app }, answer === 'reload' ? 'slow=5000,auth/userLogin' : answer, async () => {
      await comeBack()
      if (answer === 'reload') await page.reload()
      if (!answer.startsWith('slow=1500')) await codeField(page).waitFor()
    })
    if (!answer.startsWith('slow=1500')) await logIn(page, '13800132046')
    await page.waitForURL('**/#/mycoupon')
  }
})

test('who does not wait for his login or his new number stays where he has gone on', async () => {
  const { page, comeBack } = await openFromWechat()
  // The refusal comes after 1.5 seconds, when the user is already on another page. He is told of
  // it there.
  await during(page, 'slow=1500,auth/userLogin; refuse=auth/userLogin', async () => {
    await comeBack()
    await openRoute(page, '/about')
    await page.getByText('暂时无法办理').waitFor()
  })
  // Three seconds of timers are run, so that a delayed move to another page would have happened by
  // now. The user must still be where he went.
  await page.clock.runFor(3000)
  await about(page)

  await openRoute(page, '/denglu')
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
  await openRoute(page, '/myService')
  await enterNewNumber(page, '13800132999')
  await during(page, 'slow=1500,yzCode', async () => {
    await button(page, '绑定').tap()
    await openRoute(page, '/about')
    await page.getByText('手机号绑定成功').waitFor()
  })
  await page.clock.runFor(3000)
  await about(page)
})

test('a new number is bound although its answer is lost; who enters the one that he has still needs a good code', async () => {
  const { page } = await openAsUser('/myService', { user: '13800133370' })
  await enterNewNumber(page, '13800133371')
  // The server's answer never arrives, yet the user must be told of success, and the masked number
  // below, 138****3371, shows that 13800133371 was bound.
  await during(page, 'drop=yzCode', async () => {
    await button(page, '绑定').tap()
    await page.getByText('手机号绑定成功').waitFor()
  })
  await page.getByText('138****3371').waitFor()

  await openRoute(page, '/wxlogin?lgt=1')
  await page.getByPlaceholder('请输入手机号').fill('13800133371')
  // The number is already his own, but that must not let a wrong code pass.
  await codeField(page).fill('000000')
  await page.getByText('我已阅读并同意').tap()
  await button(page, '绑定').tap()
  await page.getByText('验证码已失效').waitFor()
})

test('in its own browser WeChat asks on a page of its own, and sends the user back', async () => {
  const { page } = await openApp('/about')
  // Adds WeChat's mark to the browser's name before the client starts; the reload lets the client
  // see it.
  await page.addInitScript("Object.defineProperty(navigator, 'userAgent', { value: navigator.userAgent + ' MicroMessenger/8.0' })")
  await page.reload()
  await openRoute(page, '/mycoupon')
  await page.getByText('我已阅读并同意').tap()
  await button(page, '微信一键登录').tap()
  await page.getByText('张未使用').waitFor()
  expect(page.url()).toMatch(/\/#\/mycoupon$/)
})

test('who logs in for the app is back where he asked for it, and Back does not lead to the login', async () => {
  const { page } = await openApp('/')
  await openRoute(page, '/about')
  await openRoute(page, '/denglu?ltag=1')
  await logIn(page, '13800132046')
  await page.getByRole('heading', { name: '下载禾木集' }).waitFor()
  // Back goes from the download page straight to the page before the login, and once more to the
  // home page, so the login has left no entry of its own.
  await page.goBack()
  await about(page)
  await page.goBack()
  await page.getByRole('heading', { level: 3 }).first().waitFor()
})

test('a user whom the back key leads to an old answer of WeChat goes on, and its code goes nowhere', async () => {
  const { page } = await openApp('/denglu')
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
  // Requests that belong to the login must be over before the recording starts.
  await page.waitForLoadState('networkidle')
  const home = page.url().replace(/#.*/, '#/')
  const told: string[] = []
  page.on('request', async request => {
    // Records only the requests that scripts make. Loading the page itself carries the code in its
    // address in the first of the two cases, which no client code can prevent.
    if (!['xhr', 'fetch'].includes(request.resourceType())) return
    // The last requests may still be on their way when the page is closed.
    const referer = await request.headerValue('referer').catch(() => null)
    told.push(request.url(), referer ?? '')
  })
  // Before the `#` the code is part of the query and could travel on in a referer; after it,
  // browsers leave it out of the referer, but a script could still send it.
  for (const answer of ['?code=xiaolu.1&state=old#/wxCallback', '#/wxCallback?code=xiaolu.1&state=old']) {
    await page.goto('about:blank')
    await page.goto(new URL(answer, home).href)
    await page.getByRole('heading', { level: 3 }).first().waitFor()
    // The code must also be gone from the address bar.
    expect(page.url()).toBe(home)
  }
  expect(told.filter(text => text.includes('xiaolu.1'))).toEqual([])
})
