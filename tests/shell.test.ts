/*
 * These tests exercise the app around its pages in a real browser: the frame without scripts,
 * outdated browsers, tabs, unknown addresses, lost network and files, the way back, slow loading,
 * quick taps and keyboard focus. Each test opens a page of its own and then disturbs it before it
 * acts, by answering or delaying scripts, removing a builtin or stopping the clock. Such a
 * disturbance reaches only what is loaded after it, so some tests reload once it is set. Checks on
 * things that settle late are polled, while a plain expect reads a state that an earlier wait has
 * already secured.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot, soon } from './app'
import { openAsBuyer } from './buyer'
import { inPhoneApp } from './phoneApp'
import { keepPlace, leaveBy, skipNews } from './user'

/**
 * A locator is resolved anew at each use, so the same helper can wait for the list and later count
 * that it is gone.
 */
const shops = (page: Page) => page.getByRole('heading', { level: 3 })

test('the frame stands before the client has arrived', async () => {
  const { page } = await openApp()
  // Scripts get an empty body instead of an error, so what the reload shows comes from the
  // document and its styles alone.
  await page.route('**/*.js', route => route.fulfill({ contentType: 'text/javascript', body: '' }))
  await page.reload()
  await shot(page, 'frame')
  expect(await page.locator('nav a').allInnerTexts()).toEqual(['首页', '附近门店', '我的'])
  expect(await page.locator('body').evaluate(body => getComputedStyle(body).backgroundImage)).toContain('rgb(255, 223, 0)')
})

test('a browser that is too old for the client says so, whether it can read the code or not', async () => {
  const { page, errors } = await openApp('/lifeList?id=101', { width: 360 })
  // An init script runs before the page's own code at every later load, so the second reload below
  // lacks the method too.
  await page.addInitScript('delete Array.prototype.at')
  await page.reload({ waitUntil: 'networkidle' })
  await shot(page, 'too-old')
  const message = '您的浏览器或微信版本过低，请更新后再打开'
  expect(await page.locator('body').innerText()).toBe(message)
  expect(errors).toEqual([])

  // Two bare words in a row are no valid JavaScript, so none of these files runs at all. The
  // message must therefore come from somewhere that doesn't need them.
  await page.route('**/*.js', route => route.fulfill({ contentType: 'text/javascript', body: 'new syntax' }))
  await page.reload({ waitUntil: 'networkidle' })
  expect(await page.locator('body').innerText()).toBe(message)
  // This empties the very array that openApp returned, so the parse errors just provoked don't
  // remain in it. Assigning a new array would leave the old one filled.
  errors.length = 0
})

test('a phone app that is too old for the client shows the same, and not its splash screen', async () => {
  const { page } = await openApp()
  await page.addInitScript('delete Array.prototype.at')
  const calls: string[] = []
  await inPhoneApp(page, (...[plugin, method]) => void calls.push(`${plugin}.${method}`))
  await page.getByText('版本过低').waitFor()
  // The whole list is compared, so a second call or one to another plugin would fail the test as
  // well.
  await expect.poll(() => calls).toEqual(['SplashScreen.hide'])
})

test('the tabs open their pages and show where the user is', async () => {
  const { page } = await openApp()
  await keepPlace(page)
  await skipNews(page)
  // This follows the mark from tab to tab, and reading its text fails if two tabs carry the mark
  // at once.
  const current = page.locator('nav [aria-current]')
  // 首页 stands last, so its tap starts from another tab and really has to change the address.
  for (const [name, address] of [
    ['附近门店', '#/shoplist'],
    ['我的', '#/mymine'],
    ['首页', '#/'],
  ]) {
    await page.getByRole('link', { name, exact: true }).tap()
    await page.waitForURL(`**/${address}`)
    expect(await current.innerText()).toBe(name)
  }
})

test('an address without a page leads back into the app', async () => {
  const { page } = await openApp('/no-such-page?id=1')
  await page.getByText('这个地址没有页面').waitFor()
  await shot(page, 'unknown')
  await page.getByRole('button').first().tap()
  await page.getByRole('link', { name: '首页', exact: true }).waitFor()
})

test('without a network the client says so, and goes on once it is back', async () => {
  const { page } = await openApp('/', { offline: true })
  await page.getByText('网络请求失败，请检查您的网络').waitFor()
  await shot(page, 'offline')
  await page.context().setOffline(false)
  // The event is sent by hand, so the page hears of the network whether or not lifting the
  // emulation raises one.
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await page.getByText('点击重试').tap()
  await shops(page).first().waitFor()
})

test('who taps again for a page whose file was lost finds it, also in a browser that never asks for a lost file again', async () => {
  const { page, errors } = await openApp('/about')
  let isLost = true
  // The file stays lost until a whole document is requested. A second import within the same
  // document would still fail, so only a fresh load can get the user to the page.
  page.on('request', request => void (request.isNavigationRequest() && (isLost = false)))
  await page.route(/intellecTual/, route => (isLost && route.request().resourceType() === 'script' ? route.abort() : route.continue()))
  const row = page.getByRole('button', { name: '抽奖须知' })
  await row.tap()
  await page.getByText('网络异常，请检查网络').waitFor()
  // The wait for the load is registered before the tap, or a quick reload could be missed.
  await Promise.all([page.waitForEvent('load'), row.tap()])
  await page.getByText('抽奖商品不退单').waitFor()
  await page.goBack()
  await row.waitFor()
  errors.length = 0
})

test('the way back leads to the place on a kept page that the user left', async () => {
  const { page } = await openApp()
  const shop = shops(page).nth(9)
  const place = await leaveBy(shop)
  // From the very top the last check would prove nothing, as a page that forgot its place would
  // also stand at 0.
  expect(place).toBeGreaterThan(0)
  await page.waitForURL('**/#/lifeList**')
  await page.goBack()
  await shop.waitFor()
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(place)
})

test('a tap is answered while the next page is still on its way, or a pop', async () => {
  const { page } = await openApp()
  await shops(page).first().waitFor()
  // The delay is set once the start page is up, so it holds back only scripts that are asked for
  // from now on, and leaves 1.5 seconds in which the bar can be seen.
  await page.route(/assets\/.*\.js/, async route => {
    await new Promise(done => setTimeout(done, 1500))
    await route.continue()
  })
  const isBarShown = () =>
    page.evaluate(() => {
      // The bar is drawn as a pseudo-element of the root, which no locator can find, so its
      // computed style is read instead.
      const { content, visibility } = getComputedStyle(document.documentElement, '::before')
      return content !== 'none' && visibility === 'visible'
    })
  await page.evaluate(() => void (location.hash = '/copartner'))
  await expect.poll(isBarShown).toBe(true)
  await shot(page, 'on-the-way')
  await expect.poll(isBarShown).toBe(false)
  expect(await shops(page).count()).toBe(0)

  // The dialog for the region needs a script of its own, so the bar has to come up a second time
  // within the same page.
  await page.getByRole('button', { name: '填写资料' }).tap()
  await page.getByRole('button', { name: '请选择所在地区' }).tap()
  await expect.poll(isBarShown).toBe(true)
  await page.getByRole('dialog', { name: '选择所在地区' }).waitFor()
  await expect.poll(isBarShown).toBe(false)
})

test('a second tap hits nothing that has only just come up, but a stepper counts fast taps', async () => {
  const { page } = await openAsBuyer('/spxiangq?gid=3001')
  await page.clock.install()
  const spotOf = async (target: Locator) => {
    const { x, y, width, height } = (await target.boundingBox())!
    return [x + width / 2, y + height / 2] as const
  }
  const buy = page.getByRole('button', { name: '立即购买' })
  await buy.waitFor()
  // The spot is measured before the first tap, because afterwards the dialog lies over the button.
  const spot = await spotOf(buy)
  const specs = page.getByRole('dialog', { name: '商品规格' })
  // The clock stands still, or a slow machine would take its second tap too late.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 60_000))
  await buy.tap()
  await soon(specs)
  // The sheet must have stopped moving, or the second tap could land beside the button that it is
  // aimed at.
  await (await specs.elementHandle())!.waitForElementState('stable')
  // The button that orders lies there now.
  await page.touchscreen.tap(...spot)
  await page.clock.resume()

  // This finds its button only while the sheet is still open, so the tap before must not have led
  // on from it.
  await specs.getByRole('button', { name: '增加' }).tap()
  const more = await spotOf(specs.getByRole('button', { name: '增加' }))
  // Raw taps skip the checks that a locator makes before it taps, so they follow each other fast.
  // Starting at 1, the tap above and these four make 6.
  for (let taps = 0; taps < 4; taps++) await page.touchscreen.tap(...more)
  await specs.getByText('6', { exact: true }).waitFor()
})

test('the keyboard shows where it is, and never leads below a bar', async () => {
  const { page } = await openApp()
  await shops(page).nth(5).waitFor()
  const focused = () =>
    page.evaluate(() => {
      const element = document.activeElement!
      const { left, right, top, bottom } = element.getBoundingClientRect()
      // An element counts as seen at a height if the topmost element there is itself or lies
      // within it. For one from 100 to 140 the heights 108 and 132 are tried, so a bar over either
      // end is noticed. Outside the window the lookup gives null, which counts as not seen.
      const isSeenAt = (y: number) => element.contains(document.elementFromPoint((left + right) / 2, y))
      return { isMarked: getComputedStyle(element).outlineStyle !== 'none', isSeen: isSeenAt(top + 8) && isSeenAt(bottom - 8) }
    })
  for (let stop = 0; stop < 40; stop++) {
    await page.keyboard.press('Tab')
    // Scrolling to the focused element may take a moment, so each stop is polled before the next
    // key.
    await expect.poll(focused, { message: `stop ${stop}` }).toEqual({ isMarked: true, isSeen: true })
  }
})
