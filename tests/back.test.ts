/*
 * Follows the browser's history through the client: which page lies below which, and what a step
 * back does to pops, logins and pages that load slowly. Routes live in the hash, so moving between
 * them keeps the document, while a reload or a login starts the client anew. Several tests go back
 * both with the browser's own step and with the arrow on the page. They check the address together
 * with something on screen, because the address can change before the page is drawn.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { button, keepPlace, logIn, openAsUser, openRoute } from './user'

/**
 * Reads the hash of this moment and doesn't wait, so callers first wait for the page or poll.
 */
const address = (page: Page) => page.evaluate(() => location.hash)
const product = (page: Page) => page.getByRole('heading', { level: 2 }).first()
const arrow = (page: Page) => button(page, '返回').first().tap()

test('the back key closes a pop and leaves the product, with what was chosen, as it is', async () => {
  const { page } = await openAsUser('/spxiangq?gid=3009')
  await keepPlace(page)
  await button(page, '立即购买').tap()
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  await sheet.getByText('超大杯', { exact: true }).tap()
  // Keeps the heading element itself on the window. A page that was built anew would show the same
  // text in another element, and `contains` would then be false.
  await product(page).evaluate(heading => Object.assign(window, { heading }))

  await page.goBack()
  await sheet.waitFor({ state: 'hidden' })
  expect(await address(page)).toMatch(/^#\/spxiangq/)
  expect(await page.evaluate(() => document.contains((window as unknown as { heading: Element }).heading))).toBe(true)
  await shot(page, 'back-pop')
  // The tab bar must not cover the button.
  await button(page, '立即购买').tap()
  await sheet.getByText('已选：超大杯').waitFor()
})

test('so it does where a link has opened the product in a new window', async () => {
  const { page } = await openApp()
  const home = page.url()
  // The blank page lies below the product, as in a window just opened by a link. Leaving the
  // document also makes the next `goto` a full load instead of a mere change of hash.
  await page.goto('about:blank')
  await page.goto(`${home}spxiangq?gid=3009`)
  await button(page, '立即购买').tap()
  const login = page.getByRole('dialog', { name: '登录禾木集' })
  await login.waitFor()
  await page.goBack()
  await login.waitFor({ state: 'hidden' })
  await product(page).waitFor()
  await openRoute(page, '/lifeList?id=102')
  await button(page, '拒绝').tap()
  await arrow(page)
  await product(page).waitFor()
  // Without an open pop Back leaves the site.
  await page.goBack()
  await page.waitForURL('about:blank')
})

test('arrow and back key lead over the same pages: from a link in a new window, through a login, behind an unknown address', async () => {
  // Each way of going back gets a new phone, since the steps use up the history.
  for (const goBack of [arrow, (page: Page) => page.goBack()]) {
    const { page } = await openApp('/spxiangq?gid=3009')
    await product(page).waitFor()
    await openRoute(page, '/lifeList?id=102')
    await button(page, '拒绝').tap()
    await openRoute(page, '/wxBind')
    await page.waitForURL('**/#/denglu')
    await Promise.all([page.waitForEvent('load'), logIn(page, '13800132046')])
    await page.getByText('微信绑定').waitFor()
    await openRoute(page, '/no-such-page')
    await page.getByText('这个地址没有页面').waitFor()

    // The pages from the top down, in the order in which they must appear. The login page is not
    // among them: going back from the page that asked for the login must skip it.
    const road = {
      '#/wxBind': page.getByText('微信绑定'),
      '#/lifeList?id=102': button(page, '选规格').first(),
      '#/spxiangq?gid=3009': product(page),
    }
    for (const [below, landmark] of Object.entries(road)) {
      await goBack(page)
      await expect.poll(() => address(page)).toBe(below)
      // A tap before the page is there would hit the one that is being left.
      await landmark.waitFor()
    }
    // No page of the client lies below the product now. The arrow leads to the home page instead,
    // in both rounds, whereas the back key would leave the site.
    await arrow(page)
    await page.waitForURL('**/#/')
  }
})

test('an address that is typed lies over the page on screen, also where that one was to answer the page below; typed twice it is one step', async () => {
  const { page } = await openApp('/about')
  const at = (name: string) => page.getByRole('heading', { level: 1, name }).waitFor()
  await openRoute(page, '/myAddrList')
  await at('选择收货地址')
  await page.goto(page.url().replace('myAddrList', 'about'))
  await at('关于')
  // Going to the address that is already open must add no step, so a single step back reaches the
  // address list.
  await page.goto(page.url())
  await page.goBack()
  await at('选择收货地址')
  await arrow(page)
  await at('关于')
  expect(await address(page)).toBe('#/about')
})

test('what is tapped while the page below takes its time is opened, and that page lies below it', async () => {
  for (const goBack of [arrow, (page: Page) => page.goBack()]) {
    const { page } = await openApp('/spxiangq?gid=3009')
    await product(page).waitFor()
    await openRoute(page, '/about')
    // After the reload the client has loaded only what this page needs, so the product's scripts
    // still have to come. The delay is set up afterwards, to slow down those and not the reload.
    await page.reload({ waitUntil: 'networkidle' })
    await page.route('**/*.js', async route => {
      await new Promise(done => setTimeout(done, 1000))
      await route.continue()
    })
    // A tap of the test itself would wait for the next page.
    const row = await page.waitForSelector('text=抽奖须知')
    await goBack(page)
    await page.waitForURL('**/#/spxiangq?gid=3009')
    // The address is already the product's, but its page is still loading, so the click hits a row
    // of the page that is being left. What it opens must lie over the product: the next step back
    // leads there.
    await row.evaluate(row => (row as HTMLElement).click())
    await page.waitForURL('**/#/intellecTual?index=1')
    await goBack(page)
    await product(page).waitFor()
    expect(await address(page)).toBe('#/spxiangq?gid=3009')
  }
})

test('a tab that is tapped before the client is there is opened, with the first page below', async () => {
  const { page } = await openApp()
  await page.route('**/*.js', async route => {
    await new Promise(done => setTimeout(done, 1000))
    await route.continue()
  })
  // Returns as soon as the document begins to arrive. Waiting for the load event, as `reload`
  // otherwise does, would let the delayed scripts come first, and the tap would no longer be an
  // early one.
  await page.reload({ waitUntil: 'commit' })
  await page.getByRole('link', { name: '我的', exact: true }).tap()
  await page.getByText('个人中心').waitFor()
  expect(await address(page)).toBe('#/mymine')
  await page.goBack()
  await page.getByRole('heading', { level: 3 }).first().waitFor()
  expect(await address(page)).toBe('#/')
})

test('a link to a shop opens it and nothing else; from the open home page, too, and a product’s once', async () => {
  const { page } = await openApp('/wxBind')
  await keepPlace(page)
  // A guest is led on from there, which must not happen under the next address.
  await page.waitForURL('**/#/denglu**')
  await page.waitForLoadState('networkidle')
  // Collected only after the first page has come to rest, so that its own requests are not counted
  // against the link.
  const asked: string[] = []
  page.on('request', request => asked.push(request.url()))
  // Changes the address without telling the running client, as `replaceState` fires no event. The
  // reload then starts the client directly at the link.
  await page.evaluate(() => history.replaceState(null, '', '#/?mutag=16&id=101'))
  await page.reload()
  await page.waitForURL('**/#/lifeList?id=101&scn=1**')
  await page.waitForLoadState('networkidle')
  expect(asked.filter(url => /gbannerList|mysy/.test(url))).toEqual([])
  await arrow(page)
  await page.waitForURL('**/#/')
  await openRoute(page, '/?mutag=16&id=102')
  await page.waitForURL('**/#/lifeList?id=102&scn=1**')
  await page.goBack()
  await page.waitForURL('**/#/')

  // Who taps the link to a product twice leaves it with one step.
  for (let taps = 2; taps > 0; taps--) {
    // The first round starts at the home page, the second at the product that the first has
    // opened. The second must add no step, or the single Back below would end at the product
    // again.
    await page.goto(page.url().replace(/#.*/, '#/?mutag=10&gid=3009'))
    await product(page).waitFor()
  }
  await page.goBack()
  await page.waitForURL('**/#/')
})
