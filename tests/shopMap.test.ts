/*
 * Checks the map of shops, the way to a single shop and the map of a rider, with positions that
 * the tests give to the browser. Most of it starts in openShopMap, which settles the permission
 * before the map opens and returns once the first row of the list is there. Rows are found as
 * links and the sheet by its slider handle, whose aria-valuetext tells where it rests. Fingers are
 * played through the devtools protocol, time through playwright's clock, and failing answers
 * through during.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type App, during, openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, openRoute } from './user'

const hotpot = '巷口老火锅（海岸城店）'
const dumplings = '阿婆手工水饺馆（南山书城地铁口店）'
const goods = (page: Page) => page.getByRole('link')
/**
 * Counts rows from 0, among those drawn at this moment.
 */
const nameOf = (page: Page, at: number) => goods(page).nth(at).getByRole('heading').innerText()
const handle = (page: Page) => page.getByRole('slider')

/**
 * Both parts are needed: without the permission the browser withholds the position, and without a
 * position there is nothing to give.
 */
const answerWhereabouts = async ({ page }: App) => {
  await page.context().setGeolocation({ latitude: 22.5185, longitude: 113.9402 })
  await page.context().grantPermissions(['geolocation'])
}
/** The map of shops around a user who may be located, or not, opened from the third of them. */
async function openShopMap(isLocated = true) {
  // Starts on the front page, so that the permission is settled before the map's own code asks for
  // a position.
  const app = await openApp('/')
  const { page } = app
  if (isLocated) await answerWhereabouts(app)
  await openRoute(page, `/shopMap?${new URLSearchParams({ id: '103', companyName: dumplings, latitude: '22.536', longitude: '113.9424' })}`)
  // This is the page's own question and comes in both cases. What the browser allows is decided
  // apart from it.
  await button(page, '同意并继续').tap()
  await goods(page).first().waitFor()
  return app
}

/** Swipes a finger down the screen, or up. */
async function swipe(page: Page, from: number, to: number) {
  const session = await page.context().newCDPSession(page)
  // Each y becomes one finger at x = 195. With no y the list of points is empty, which is what the
  // protocol wants for touchEnd.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...ys: number[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map(y => ({ x: 195, y })) })
  await touch('touchStart', from)
  // Eight even steps, so that the page sees a movement and not a jump: from 780 to 560 each goes
  // 27.5 up, from 752.5 to 560.
  for (let step = 1; step <= 8; step++) await touch('touchMove', from + ((to - from) * step) / 8)
  await touch('touchEnd')
}

test('over the map lies a sheet that follows finger, mouse and keys; the list in it scrolls by itself', async () => {
  const { page } = await openShopMap()
  expect(await nameOf(page, 0)).toBe(dumplings)
  const rest = () => handle(page).getAttribute('aria-valuetext')
  const top = async () => {
    // The sheet may still be gliding to its rest. Measured too early, the handle would be
    // elsewhere by the time the swipe starts.
    await page.waitForTimeout(400)
    const { y, height } = (await handle(page).boundingBox())!
    return y + height / 2
  }
  expect(await rest()).toBe('半屏')
  await swipe(page, await top(), 780)
  expect(await rest()).toBe('收起')
  await swipe(page, await top(), 100)
  expect(await rest()).toBe('全屏')
  await page.mouse.move(195, await top())
  await page.mouse.down()
  await page.mouse.move(195, 500, { steps: 4 })
  await page.mouse.up()
  // Dragging to 500 leaves the sheet near its middle rest, and there it must settle.
  expect(await rest()).toBe('半屏')

  const before = await top()
  // Starts below the handle, within the list, so the rows have to move up and not the sheet.
  await swipe(page, 780, 560)
  await expect
    .poll(() =>
      goods(page)
        .first()
        .evaluate(row => row.getBoundingClientRect().top),
    )
    .toBeLessThan(500)
  await swipe(page, 250, 350)
  // Neither of the two swipes may have moved the sheet: the middle of the handle and its rest are
  // compared with what they were before.
  expect([await top(), await rest()]).toEqual([before, '半屏'])
  await shot(page, 'shop-map')

  // An arrow key goes one rest down, from half to closed; Home goes straight to the full height
  // from wherever the sheet is.
  await handle(page).press('ArrowDown')
  expect(await rest()).toBe('收起')
  await handle(page).press('Home')
  expect(await rest()).toBe('全屏')
})

test('the shop that the user came from is there for who keeps his place to himself, too', async () => {
  const { page } = await openShopMap(false)
  await page.getByRole('dialog', { name: '获取定位权限' }).getByRole('button', { name: '拒绝' }).tap()
  await page.getByText('开启定位权限，查看附近的门店').waitFor()
  // Once in the list, once on the map.
  await expect.poll(() => page.getByText(dumplings).count()).toBe(2)
  await shot(page, 'shop-map-without-place')
  await goods(page).first().tap()
  await page.waitForURL('**/#/lifeList?id=103**')
})

test('shops are found by radius, order, district, kind and word; whatever was asked before has no say', async () => {
  const app = await openShopMap()
  const { page } = app
  const names = () => goods(page).getByRole('heading', { level: 3 }).allInnerTexts()
  // A menu button bears the option now chosen, so a later call has to name that option to open the
  // same menu. The exact name keeps an option from matching others that merely contain it.
  const choose = async (menu: string, option: string) => {
    await button(page, menu).tap()
    await page.getByRole('dialog').getByRole('button', { name: option, exact: true }).tap()
  }
  await choose('附近', '1km')
  await expect.poll(names).toEqual([hotpot, '半山茶铺'])
  await shot(page, 'shop-map-found')
  // Another sort order ends the radius.
  await choose('智能排序', '开奖数量')
  await expect.poll(async () => (await names()).length).toBeGreaterThan(2)
  // The button has lost its radius, so the user doesn't read a limit that is no longer applied.
  expect(await button(page, '1km').count()).toBe(0)

  // The answer for the whole city arrives after the one for a district, and must not replace it.
  const late = page.waitForResponse(/queryCompany.*typeId=/)
  await during(app, 'slow=1500', () => choose('全部美食', '火锅 1'))
  await choose('火锅', '全部美食')
  await choose('附近', '盐田区')
  // The wait for this answer was set up before the tap that causes it, or it could be missed. Only
  // when its body is in does the empty list below prove that the late answer was ignored.
  await (await late).finished()
  await page.getByText('暂无数据').waitFor()

  await during(app, 'refuse', async () => {
    await choose('盐田区', '不限')
    await button(page, '点击重试').waitFor()
  })
  await button(page, '点击重试').tap()
  // A list that is loaded anew is shown from its top.
  await goods(page).nth(4).waitFor()
  // Scrolls down first, since a list that is already at its top would show nothing.
  await goods(page).last().scrollIntoViewIfNeeded()
  await choose('开奖数量', '智能排序')
  // A list that had kept its old place would have its first row above the screen, with a small or
  // negative y.
  await expect.poll(async () => (await goods(page).first().boundingBox())!.y).toBeGreaterThan(100)
  await page.getByPlaceholder('请输入搜索关键词').fill('水饺')
  await page.getByPlaceholder('请输入搜索关键词').press('Enter')
  await expect.poll(names).toEqual([dumplings])

  await button(page, '全部美食').tap()
  // With a menu open, going back has to close the menu and stay on the map; otherwise there would
  // be no row to tap.
  await page.goBack()
  await goods(page).first().tap()
  await page.waitForURL('**/#/lifeList?id=*')
})

test('later pages leave no shop out', async () => {
  const { page } = await openShopMap()
  const all = await page.evaluate(async () => {
    // Asks the server directly for the names to compare with, past the page and its paging.
    const response = await fetch('/spell/companyMsg/queryCompany?shopType=4&business=0&city=深圳市&pid=-7&state=1')
    return (await response.json()).data.map(({ companyName }: { companyName: string }) => companyName)
  })
  // Only the rows near the screen are drawn, so they are collected while scrolling.
  const seen = new Set<string>()
  const scrollOn = async () => {
    // The set keeps a name once, however often its row is drawn. So the names in the full answer
    // have to differ from each other, or the two lists could never be equal.
    for (const name of await goods(page).getByRole('heading', { level: 3 }).allTextContents()) seen.add(name)
    await goods(page).last().scrollIntoViewIfNeeded()
    return [...seen].toSorted()
  }
  // Each round scrolls by one screenful of rows at the most, so the whole list needs more time
  // than a usual poll.
  await expect.poll(scrollOn, { timeout: 20_000 }).toEqual(all.toSorted())
})

test('without a map it is tried again above the sheet, and who may be located is not asked to allow it', async () => {
  const app = await openApp('/')
  const { page } = app
  await answerWhereabouts(app)
  await during(app, /\/maps\b/, async () => {
    await openRoute(page, '/shopMap')
    await button(page, '同意并继续').tap()
    await page.getByText('没有找到您的位置').waitFor()
  })
  await shot(page, 'shop-map-failed')
  // Two buttons bear the same name here, one for the map and one for the position. The first is
  // therefore looked for within the alert; once the alert is gone the name is unique.
  await button(page.getByRole('alert').filter({ hasText: '地图加载失败' }), '点击重试').tap()
  await page.getByText('地图加载失败').waitFor({ state: 'hidden' })
  await button(page, '点击重试').tap()
  await goods(page).first().waitFor()
})

test('without his place the user is told so, and goes on once he allows it', async () => {
  const app = await openApp('/')
  const { page } = app
  const shop = { companyName: hotpot, latitude: 22.5173, longitude: 113.9364, companySite: '文心五路33号' }
  await openRoute(page, `/toNavigation?curCompanyData=${encodeURIComponent(JSON.stringify(shop))}`)
  await button(page, '同意并继续').tap()
  await page.getByText('温馨提示').waitFor({ state: 'hidden' })
  await button(page, '拒绝').tap()
  await button(page, '到这里去').tap()
  await page.getByRole('button', { name: '百度地图导航' }).tap()
  // Without a position the choice of a map app leads nowhere yet, and the choice stays open for a
  // second try.
  await page.getByText('请开启定位权限！').waitFor()
  await shot(page, 'navigation-without-place')

  await answerWhereabouts(app)
  await page.getByRole('button', { name: '百度地图导航' }).tap()
  // The address must carry the shop's own position and its name, latitude first.
  await page.waitForURL(/maps\/direction\?destination=latlng:22.5173,113.9364\|name:/)
  await page.goBack()
  // The shop is 0.0012° of latitude and 0.0038° of longitude away from the user: about 133 m and
  // 390 m, which makes 412 m in a straight line.
  await page.getByText('412m').waitFor()
  await shot(page, 'navigation')
  await button(page, '到这里去').tap()
  await page.getByRole('button', { name: '腾讯地图导航' }).tap()
  await page.waitForURL(/maps\/uri\/v1\/routeplan/)
})

test('the rider of a take-away order is looked for every ten seconds, while somebody looks', async () => {
  const app = await openAsBuyer()
  const { page } = app
  // Has to be installed before the rider's map opens, so that the timer the map starts runs on
  // this clock.
  await page.clock.install()
  await button(page, '查看').tap()
  await page.waitForURL('**/#/pintuan?pno=*')
  // The route lies behind the #, where URL sees no query. Without "#/" the address
  // ".../#/pintuan?pno=X" becomes ".../pintuan?pno=X", and pno can be read.
  const payNo = new URL(page.url().replace('#/', '')).searchParams.get('pno')
  let asked = 0
  // Number turns true into 1 and false into 0, so this counts the requests for the rider, refused
  // ones included.
  page.on('request', request => void (asked += Number(request.url().includes('takeout/delivery/detail'))))
  await openRoute(page, `/takeOutMap?payNo=${payNo}`)
  await page.getByText('赵师傅').waitFor()
  await page.getByText('距您').waitFor()
  await shot(page, 'rider')

  const look = (state: 'visible' | 'hidden') =>
    page.evaluate(state => {
      // The document gets a property of its own that hides the browser's. It has to be
      // configurable, or the second call could not define it again.
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: state })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  await during(app, 'refuse', async () => {
    await page.clock.runFor(10_000)
    await page.getByText('暂时无法办理').waitFor()
  })
  // One request when the map opened and one after ten seconds, which was refused.
  expect(asked).toBe(2)
  await look('hidden')
  await page.clock.runFor(60_000)
  // A minute would have brought six more requests if the hidden page had gone on asking.
  expect(asked).toBe(2)
  await look('visible')
  // The clock isn't run forward here: becoming visible is itself a reason to ask.
  await expect.poll(() => asked).toBe(3)
  // The refusal and the pause must neither remove the rider nor show him twice.
  expect(await page.getByText('赵师傅').count()).toBe(1)
})
