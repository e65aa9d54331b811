/*
 * Buys products as a customer and checks what the client sends as well as what it shows. Most
 * tests open a product, tap through the sheet of options and end at the checkout address with its
 * pay number, while `ordersOf` collects the orders that went out on the way. `during` disturbs
 * chosen requests for as long as its callback runs, so where a step stands, inside or after it,
 * decides what is tested. Waits for requests, popups and short messages are begun before or
 * together with the tap that causes them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer, order } from './buyer'
import { button, keepPlace, logIn, openAsUser, openRoute } from './user'

const buyer = '13800132046'
const sheet = (page: Page) => page.getByRole('dialog', { name: '商品规格' })
const heading = (page: Page) => page.getByRole('heading', { level: 2 }).first()

/**
 * Resolves once the heading of the product is there, so a test can tap right away. `keepPlace`
 * comes after that, on a page that has already loaded.
 */
async function openProduct(route: string) {
  const app = await openAsUser(route)
  await heading(app.page).waitFor()
  await keepPlace(app.page)
  return app
}

/** The orders that the client sends. */
function ordersOf(page: Page) {
  // The list is handed out empty and fills up as requests leave, so this has to be called before
  // the order is sent. The listener belongs to the page and goes on listening after a reload.
  const sent: Record<string, unknown>[] = []
  page.on('request', request => {
    // The body is a form whose field `data` holds a JSON list. The list is spread, so the tests
    // count orders and not requests; the same order sent twice counts as two.
    if (request.url().includes('SaveOrders')) sent.push(...JSON.parse(new URLSearchParams(request.postData()!).get('data')!))
  })
  return sent
}

test('a friend of a user logs in on the way, goes on where he was, and stands at the checkout with one order', async () => {
  const { page } = await openApp('/?mutag=10&gid=3009&suid=1020017')
  await keepPlace(page)
  await button(page, '立即购买').tap()
  // Awaited from before the login, because the request that credits the friend may leave before
  // the page has loaded again.
  const credit = page.waitForRequest(/saveShareLog.*shareUserId=1020017/)
  await Promise.all([page.waitForEvent('load'), credit, logIn(page, buyer)])
  const orders = ordersOf(page)
  await sheet(page).getByRole('button', { name: '增加' }).tap()
  await shot(page, 'product-options')
  // Two quick taps must make one order. `toMatchObject` also compares the length of a list, so a
  // second order would fail the check below.
  await sheet(page).getByRole('button', { name: '立即购买' }).dblclick()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  expect(orders).toMatchObject([{ shareuserId: 1020017 }])
})

test('who logged in long after he came by the link of a friend still buys as his friend', async () => {
  const app = await openApp('/?suid=1020017')
  const { page } = app
  await page.getByRole('heading', { level: 3 }).first().waitFor()
  await openRoute(page, '/denglu')
  await logIn(page, '13912345678')
  await Promise.all([page.waitForEvent('load'), page.getByAltText('去新人专区').tap()])
  const orders = ordersOf(page)
  // The friend has to be named in the order even while `getShareLog` is disturbed, so his number
  // can't hang on that answer alone.
  await during(app, /getShareLog/, async () => {
    await openRoute(page, '/spxiangq?gid=3065')
    await keepPlace(page)
    await button(page, '支付').tap()
    await sheet(page).getByRole('button', { name: '确认支付' }).tap()
    await page.waitForURL(/#\/toddxq\?payno=\w+/)
  })
  expect(orders).toMatchObject([{ shareuserId: 1020017 }])
})

test('what is for new users is bought once it was shared', async () => {
  const { page } = await openProduct('/spxiangq?gid=3085')
  await button(page, '立即购买').tap()
  // The popup may open before the tap has returned, so both are awaited at once.
  const [douyin] = await Promise.all([page.waitForEvent('popup'), button(page, '转发抖音').tap()])
  await button(douyin, '转发').tap()
  await sheet(page).locator('.van-button--primary').tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
})

test('who has the last places and does not pay keeps nobody waiting: the others buy in the next period', async () => {
  const late = await openAsBuyer('/spxiangq?gid=3001')
  await button(late.page, '立即购买').tap()
  // The sheet has to be open before the other buyer orders. It then offers places that are gone by
  // the time it is confirmed.
  await sheet(late.page).waitFor()
  const { page: quick } = await openAsBuyer('/', { user: '13800136540' })
  // `order` stops at the checkout, so the two places are taken without being paid.
  await order(quick, 3001, 2)
  const confirm = sheet(late.page).locator('.van-button--primary')
  await Promise.all([late.page.waitForResponse(/QuerySpellfast/), confirm.tap()])
  await late.page.getByText('本期已满，请参加下一期').waitFor()
  // The same button in the same sheet, tapped once more after the refusal, now orders in the next
  // period.
  await confirm.tap()
  await late.page.waitForURL(/#\/toddxq\?payno=\w+/)
})

test('who buys a place is in the group', async () => {
  const { page } = await openProduct('/spxiangq?gid=3063')
  await page.getByText('差2人开奖').waitFor()
  const orders = ordersOf(page)
  await button(page, '付定金抽奖').tap()
  await sheet(page).getByRole('button', { name: '确认支付' }).tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  expect(orders).toMatchObject([{ linkNo: 11, spellType: 13, amount: 10, way: 0, detail: [{ price: 10 }] }])
  // The order alone takes the place: nothing was paid here, and the two that were missing have
  // become one.
  await openRoute(page, '/spxiangq?gid=3063')
  await page.getByText('差1人开奖').waitFor()
})

test('an order that could not be sent is neither lost nor made twice', async () => {
  const app = await openProduct('/spxiangq?gid=3005')
  const { page } = app
  await button(page, '立即购买').tap()
  const buy = sheet(page).getByRole('button', { name: '立即购买' })
  await during(app, /SaveOrders/, async () => {
    await buy.tap()
    await page.getByText('新增订单失败！').waitFor()
  })
  // The sheet has stayed open with its choice, so one more tap is enough now that requests get
  // through.
  await buy.tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
})

// The second value of a row is the trouble for `during`. In both rows the order arrives but its
// answer is lost; the second row also slows the search for it, so that the reload comes before the
// search has an answer.
test.each([
  ['at once', 'drop=SaveOrders', false],
  ['after a reload in the middle', 'drop=SaveOrders; slow=20000,QueryOnlyOrder_new', true],
])('an order whose answer is lost is found %s, and not made again', async (_, trouble, reloads) => {
  const app = await openProduct('/spxiangq?gid=3005')
  const { page } = app
  const orders = ordersOf(page)
  await button(page, '立即购买').tap()
  await during(app, trouble, async () => {
    const looksForIt = page.waitForRequest(/QueryOnlyOrder_new/)
    await sheet(page).getByRole('button', { name: '立即购买' }).tap()
    await looksForIt
    // Without a reload the order has to be found while answers to `SaveOrders` are still being
    // lost. With one, the callback ends as soon as the search has begun, and the page goes on from
    // what outlives a reload.
    if (!reloads) await page.waitForURL(/#\/toddxq\?payno=\w+/)
  })
  if (reloads) await page.reload()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  expect(orders).toHaveLength(1)
})

test.each([
  ['the last one was sold', { ckstock: 0, stock: 0 }, '3041', '库存不足！'],
  ['the price has changed', { spellprice: 1 }, '3005', '商品价格已变动，请刷新后重新下单'],
])('%s while the user was choosing', async (_, stale, gid, message) => {
  const { page } = await openAsUser()
  // The real answer is fetched and a few fields are laid over every row. With `{ spellprice: 1 }`
  // a row keeps its stock and name but costs 1, which no longer fits what the user was shown.
  await page.route(/QuerySpellDetail/, async route => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, data: answer.data.map((row: object) => ({ ...row, ...stale })) } })
  })
  await openRoute(page, `/spxiangq?gid=${gid}`)
  await keepPlace(page)
  await button(page, '立即购买').tap()
  await sheet(page).getByRole('button', { name: '立即购买' }).tap()
  await page.getByText(message).waitFor()
})

test('what is put into the cart waits in the shop', async () => {
  const { page } = await openProduct('/spxiangq?gid=3009')
  await button(page, '加入购物车').tap()
  // Who goes on to another page before his cart is known stays there.
  await during(page, 'slow=1000,get', async () => {
    await sheet(page).getByRole('button', { name: '加入购物车' }).tap()
    // This wait begins after the tap, which is early enough because the slowed requests come
    // before the cart is saved.
    const saved = page.waitForRequest(/spell\/insert/)
    await openRoute(page, '/mymine')
    await saved
  })
  // Read after the cart was saved, when the client would otherwise have moved on to the shop, as
  // it does below for a user who stays.
  expect(page.url()).toContain('/mymine')

  await openRoute(page, '/spxiangq?gid=3009')
  await button(page, '加入购物车').tap()
  await sheet(page).getByRole('button', { name: '加入购物车' }).tap()
  await page.waitForURL(/#\/lifeList\?id=102&taw=0/)
})

test('what is put into the cart with a session that has ended is there after the login', async () => {
  const app = await openProduct('/spxiangq?gid=3009')
  const { page } = app
  await button(page, '加入购物车').tap()
  await during(app, 'expire=insert', async () => {
    await sheet(page).getByRole('button', { name: '加入购物车' }).tap()
    await page.waitForURL(/#\/denglu/)
  })
  // The name of the product in the body shows that it is the choice from before the login that is
  // saved, not just some cart.
  const saved = page.waitForRequest(request => /spell\/insert/.test(request.url()) && /现煮桂花乌龙奶茶/.test(request.postData()!))
  await logIn(page, buyer)
  await page.waitForURL(/#\/lifeList\?id=102/)
  await saved

  // Who orders with such a session reads that it has ended, not that his cart has changed.
  await during(app, 'expire=get', async () => {
    await button(page, '结算').tap()
    await page.waitForURL(/#\/denglu/)
  })
  expect(await page.getByText('购物车有变动').count()).toBe(0)
})

test('at a table that pays later the dishes go to its bill', async () => {
  const { page } = await openProduct('/spxiangq?gid=3001&tbn=8&ts=1')
  await button(page, '立即购买').tap()
  await sheet(page).getByRole('button', { name: '立即购买' }).tap()
  await button(page, '3').tap()
  await shot(page, 'guests')
  await button(page, '确定').tap()
  // The 3 that was tapped arrives as `cnt=3`, while `payNo` is still empty: the order leaves with
  // the button on this next page.
  await page.waitForURL(/#\/extPayOrder\?payNo=&cnt=3/)

  // Who goes back while they are on their way can't order them again. He hears that they are ordered, and stays where he is.
  await page.route(/SaveOrders/, async route => {
    await page.getByText('订单提交中......').waitFor()
    await route.continue()
  })
  await Promise.all([page.waitForRequest(/SaveOrders/), button(page, '提交订单').tap()])
  await page.goBack()
  await button(page, '立即购买').tap()
  // Begun before the tap, so that a message which soon goes away is not missed.
  const told = page.getByText('下单成功').waitFor()
  await sheet(page).getByRole('button', { name: '立即购买' }).tap()
  await told
  expect(page.url()).toContain('/spxiangq')
})

test('a take-away order names the way and its fees', async () => {
  const { page } = await openProduct('/spxiangq?gid=3029')
  const orders = ordersOf(page)
  await button(page, '立即购买').tap()
  // The sheet begins with one piece, so two taps make three.
  const more = sheet(page).getByRole('button', { name: '增加' })
  await more.tap()
  await more.tap()
  await sheet(page).getByRole('button', { name: '立即购买' }).tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  // Types count here: `way` is the text '72', whereas the draw above sends the number 0.
  expect(orders).toMatchObject([{ way: '72', deliveryflag: 1 }])
})

test('a special offer is shared once it is ordered, and then paid; who closes the question orders it again, and has one order', async () => {
  const { page } = await openProduct('/spxiangq?gid=3004')
  const orders = ordersOf(page)
  const buy = async () => {
    await button(page, '支付').tap()
    await sheet(page).getByRole('button', { name: '确认支付' }).dblclick()
    await button(page, '转发至快手').waitFor()
  }
  await buy()
  await shot(page, 'product-share-first')
  await page.goBack()
  await buy()
  // A refusal must leave the question open, so that it can be answered again. The checkout is
  // awaited after the second answer, the consent.
  for (const answer of ['拒绝', '同意']) {
    await button(page, '转发至快手').tap()
    await page.getByRole('link', { name: answer }).tap()
    await button(page, '知道了').tap()
  }
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  // Two double taps are four attempts to order, with the question closed in between, and one order
  // may come of them.
  expect(orders).toHaveLength(1)
})
