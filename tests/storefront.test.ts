/*
 * Checks how dishes get from a shop's page into a cart and from there onto an order, at a table,
 * as take-away and in the shop. Most tests fill the cart with choose, tap the button for the bill
 * and read from the address which page they have reached: extPayOrder asks a table to confirm,
 * toddxq shows an order, pintuan follows the payment. Tests with several phones open one page for
 * each and order their steps so that one phone acts on a state the other has already changed. Some
 * answers are rewritten with page.route, which has to happen before the page asks for them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot, soon } from './app'
import { openAsBuyer, order, pay } from './buyer'
import { button, keepPlace, logIn, openAsUser, openRoute } from './user'

const dish = (page: Page, name: string) => page.getByRole('link', { name })
/**
 * Looks inside the navigation only, since the name of a category is also a heading in the list.
 */
const category = (page: Page, name: string) => page.getByRole('navigation', { name: '商品分类' }).getByRole('button', { name })
const cart = (page: Page) => page.getByRole('dialog', { name: '购物车' })
/**
 * Expects a single marked category: innerText waits for the first to appear and throws if there
 * are two.
 */
const current = (page: Page) => page.getByRole('navigation', { name: '商品分类' }).locator('[aria-current]').innerText()
const place = (page: Page) => page.evaluate(() => scrollY)

/**
 * Puts one portion into the cart and as many more as asked: with more = 3 there are four. The
 * choices are tapped before the amount is raised. The dish has to be on the shop's page already,
 * and the call ends there again.
 */
async function choose(page: Page, name: string, more = 0, ...choices: string[]) {
  // A dish may stand in several places of the menu, and each has its button; the last one is
  // taken.
  await dish(page, name).last().getByRole('button', { name: '选规格' }).tap()
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  await sheet.waitFor()
  for (const choice of choices) await sheet.getByRole('button', { name: choice }).tap()
  for (; more > 0; more--) await sheet.getByRole('button', { name: '增加' }).tap()
  await sheet.getByRole('button', { name: '加入购物车' }).tap()
  // Waits until the shop is back, so that the caller's next tap doesn't hit the page of the dish.
  await page.waitForURL(/#\/lifeList/)
  await button(page, '打开购物车').waitFor()
}

test('a scanned table orders, orders again, and pays everything on one bill', async () => {
  const { page } = await openAsBuyer('/?mutag=16&id=101&scanCode=A3')
  await page.getByText('A3桌', { exact: true }).waitFor()
  await shot(page, 'storefront')
  await category(page, '主食酒水').tap()
  await choose(page, '番茄肥牛饭')
  await button(page, '结算').tap()
  await button(page, '3').tap()
  await button(page, '确定').tap()
  // The first order of a table has no number yet, so payNo is empty; cnt is the number of guests
  // just entered.
  await page.waitForURL(/#\/extPayOrder\?payNo=&cnt=3/)
  await button(page, '提交订单').tap()
  await button(page, '继续点单').tap()

  // Dishes that the kitchen already has must not be ordered again.
  await page.getByText('A3桌', { exact: true }).waitFor()
  await category(page, '主食酒水').tap()
  await choose(page, '精酿小麦啤酒')
  await button(page, '结算').tap()
  // The second round carries the number of the running bill and the guests from the first one;
  // nobody is asked for them again.
  await page.waitForURL(/#\/extPayOrder\?payNo=\w+&cnt=3/)
  await button(page, '提交订单').tap()
  await page.getByText('共2件商品').waitFor()

  // On the smallest phones, too, no button lies over the sum.
  await page.setViewportSize({ width: 320, height: 640 })
  const isSumRead = await page.locator('.total .price').evaluate(sum => {
    const { right, y, height } = sum.getBoundingClientRect()
    // Asks which element lies on top at the right end of the sum, one pixel inside, because the
    // edge itself is no longer part of it. Anything that covers the sum is found instead, and
    // contains gives false.
    return sum.contains(document.elementFromPoint(right - 1, y + height / 2))
  })
  expect(isSumRead).toBe(true)

  // The next guest who scans this table sees the bill first.
  await openRoute(page, '/?mutag=16&id=101&scanCode=A3')
  // The table's code is the same as before. The open bill alone decides that it leads to the order
  // and not to the menu.
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await button(page, '支付买单').tap()
  await page.getByRole('radio', { name: '余额支付' }).tap()
  await page.getByRole('button', { name: /^立即支付/ }).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
})

test('friends at a table see what the others add and pay; whoever has ordered keeps his table until the bill is paid', async () => {
  const table = '/?mutag=16&id=101&scanCode=B7'
  const { page } = await openAsBuyer(table)
  await page.getByText('B7桌', { exact: true }).waitFor()
  // While it is being installed, the clock of a page stands at 1970: a table that was scanned then would be lost.
  await page.clock.install()
  await category(page, '主食酒水').tap()
  await choose(page, '番茄肥牛饭')
  await button(page, '结算').tap()
  // Two guests, confirmed, and the order is sent.
  for (const key of ['2', '确定', '提交订单']) await button(page, key).tap()
  await page.getByText('共1件商品').waitFor()

  // Dishes that were in the friend's cart before he scanned the table are still there.
  const { page: friend } = await openAsBuyer('/lifeList?id=101', { user: '13800131502' })
  // He isn't at the table yet, so this dish goes into his ordinary cart.
  await category(friend, '锅底').tap()
  await choose(friend, '番茄牛油鸳鸯锅')
  await openRoute(friend, table)
  await friend.waitForURL(/#\/toddxq\?payno=\w+/)
  await button(friend, '继续点单').tap()
  await friend.getByText('B7桌', { exact: true }).waitFor()
  // He isn't asked for the number of guests, since the table's bill already has it. His one dish
  // and the one already there make two.
  for (const key of ['结算', '提交订单']) await button(friend, key).tap()
  await friend.getByText('共2件商品').waitFor()
  // Nothing is tapped on the first phone: the bill has to follow by itself.
  await soon(page.getByText('共2件商品'))
  await shot(page, 'bill-of-friends')

  // Jumps 31 minutes at once, just over half an hour, as if the phone had been lying unused.
  const halfAnHour = () => page.clock.fastForward(31 * 60_000)
  await halfAnHour()
  await page.goBack()
  await page.getByText('B7桌', { exact: true }).waitFor()
  // The phone was asleep in a pocket, and its note about the table is out of date.
  await page.evaluate(() => localStorage.setItem('QZV-Shop-TableNo', '101,B7,2020/01/01 12:00:00'))
  // The dish must still join the running bill and make three, so the bill and not the stored note
  // decides about the table.
  await choose(page, '精酿小麦啤酒')
  await button(page, '结算').tap()
  await button(page, '提交订单').tap()
  await page.getByText('共3件商品').waitFor()

  await soon(friend.getByText('共3件商品'))
  await button(friend, '支付买单').tap()
  await friend.getByRole('radio', { name: '余额支付' }).tap()
  await friend.getByRole('button', { name: /^立即支付/ }).tap()
  await friend.waitForURL(/#\/pintuan\?pno=/)
  // The first phone hears of the payment in the same way and is taken on to the page that follows
  // it.
  await soon(page.getByText('订单已支付！'))
  await page.waitForURL(/#\/pintuan\?pno=/)
})

test('a guest at a table sees the shop first; once he has logged in he finds table and dishes where he was', async () => {
  const { page } = await openApp('/?mutag=16&id=101&scanCode=A3&pid=117')
  await keepPlace(page)
  const login = page.getByRole('dialog', { name: '登录禾木集' })
  await login.getByText('登录后点单到 A3桌').waitFor()
  await page.getByText('A3桌', { exact: true }).waitFor()
  await shot(page, 'storefront-login')
  await button(login, '暂不登录').tap()
  await expect.poll(() => current(page)).toBe('主食酒水')
  // The guest isn't asked to log in again after a look at a dish, or after a reload.
  await dish(page, '番茄肥牛饭').last().tap()
  await page.waitForURL(/#\/spxiangq/)
  await page.goBack()
  await page.reload()
  await page.getByText('A3桌', { exact: true }).waitFor()
  // isVisible doesn't wait. Asked before the requests have ended, it would say no even if the
  // dialog were still to come.
  await page.waitForLoadState('networkidle')
  expect(await login.isVisible()).toBe(false)

  await openRoute(page, '/?mutag=16&id=101&scanCode=A3&pid=117')
  // Scanning the code again is a new visit, and there the question comes back.
  await login.waitFor()
  // Logging in loads the page anew. The wait for that has to be set up first, or the event could
  // be over before anybody listens.
  await Promise.all([page.waitForEvent('load'), logIn(page, '13800136540')])
  await page.getByText('A3桌', { exact: true }).waitFor()
  await expect.poll(() => current(page)).toBe('主食酒水')
  await choose(page, '番茄肥牛饭')
})

test('take-away goes out from its minimum on, and has a cart of its own', async () => {
  const { page } = await openAsBuyer('/lifeList?id=101')
  await category(page, '主食酒水').tap()
  await choose(page, '精酿小麦啤酒')
  await page.evaluate(() => scrollTo(0, 0))
  await button(page, '外卖').tap()
  await choose(page, '肥牛饭外卖装')
  // The missing sum is the label of the button, and a tap explains it instead of ordering.
  await button(page, '差￥7.5起送').tap()
  await page.getByText('还差￥7.5，请继续添加哦！').waitFor()
  await shot(page, 'storefront-takeaway')
  await button(page, '打开购物车').tap()
  // A second portion takes the sum past the minimum, and the same cart can be ordered.
  await cart(page).getByRole('button', { name: '增加' }).tap()
  await shot(page, 'storefront-cart')
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await page.getByRole('heading', { name: '肥牛饭外卖装' }).first().waitFor()
  await page.goBack()
  await button(page, '到店').tap()
  await button(page, '打开购物车').tap()
  // The beer from the start is still in this cart: neither the take-away dish nor its order has
  // touched it.
  await cart(page).getByText('精酿小麦啤酒').waitFor()
  await cart(page).getByRole('button', { name: '减少' }).tap()
  // Taking away the last one removes the line, so it has to be confirmed.
  await button(page, '确定').tap()
  await page.getByText('购物车还是空的').waitFor()
})

test('a line of the cart takes another specification, and stays one line', async () => {
  const { page } = await openAsBuyer('/lifeList?id=102', { user: '13800136540' })
  await category(page, '招牌奶茶').tap()
  // One more than the first, so two; the new specification must keep that amount.
  await choose(page, '杨枝甘露', 1)
  await button(page, '打开购物车').tap()
  await shot(page, 'cart-before')
  await cart(page).getByRole('button', { name: '修改规格' }).tap()
  const sheet = page.getByRole('dialog', { name: '商品规格' })
  await sheet.waitFor()
  await shot(page, 'cart-line-specs')
  await sheet.getByRole('button', { name: '超大杯' }).tap()
  await sheet.getByRole('button', { name: '加入购物车' }).tap()
  await cart(page).getByText('超大杯').waitFor()
  // Still two: the line has changed its size, and no second line has come beside it.
  await cart(page).getByText('已选购商品(2)').waitFor()
  await shot(page, 'cart-after')
})

test('two phones of one user fill the same cart, and what one of them has ordered the other does not order again', async () => {
  const user = { user: '13800132017' }
  // The phones log in one after the other, since the second await starts when the first has ended.
  const [{ page }, { page: second }] = [await openAsBuyer('/lifeList?id=102', user), await openAsBuyer('/lifeList?id=102', user)]
  await choose(page, '杨枝甘露')
  await choose(second, '桂花乌龙奶茶')
  await button(page, '打开购物车').tap()
  // The second phone added this dish, so opening the cart has to fetch what the server holds.
  await cart(page).getByText('桂花乌龙奶茶').waitFor()
  await shot(page, 'cart-of-two-phones')
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await button(second, '结算').tap()
  // The second phone still shows the old cart. Its tap must not order those dishes again, but say
  // that something has changed and then empty the cart.
  await second.getByText('购物车有变动，请核对后再下单').waitFor()
  await second.getByText('购物车还是空的').waitFor()

  // Nor does the phone that has ordered it, once the other one has paid.
  await openRoute(second, page.url().split('#')[1])
  // The second phone has opened the first one's bill, by the part of its address behind the #, and
  // pays it.
  await pay(second)
  await page.goBack()
  await button(page, '打开购物车').tap()
  await cart(page).getByText('购物车还是空的').waitFor()
})

test('of a dish that was chosen in two ways the cart keeps as many as the other guests have left', async () => {
  const [{ page }, { page: other }] = [
    await openAsBuyer('/lifeList?id=104'),
    await openAsBuyer('/lifeList?id=104', { user: '13800136540' }),
  ]
  // There are eight of them.
  await choose(page, '黄油可颂', 3, '双份装')
  // The candle makes it a second line of the same dish: four and four, all eight that there are.
  await choose(page, '黄油可颂', 3, '双份装', '蜡烛')
  await choose(other, '黄油可颂', 2, '双份装')
  await button(other, '结算').tap()
  await other.waitForURL(/#\/toddxq/)

  await button(page, '结算').tap()
  await page.getByText('库存不足！').waitFor()
  // The other guest has taken three of the eight. The two lines, eight together, are cut to the
  // five that are left.
  await cart(page).getByText('已选购商品(5)').waitFor()
  // One line has room for more on its own, but the limit counts both lines of the dish together.
  await cart(page).getByRole('button', { name: '增加' }).last().tap()
  await page.getByText('仅剩5份').waitFor()
  await shot(page, 'cart-cut')
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq/)
})

test('a dish that only the user himself can not have stays in his cart, and the next tap orders the rest', async () => {
  const { page } = await openAsBuyer('/lifeList?id=104')
  // Four more than the first: five portions.
  await choose(page, '草莓奶油切件蛋糕2份', 4, '双份装')
  await button(page, '结算').tap()
  await page.waitForURL(/#\/toddxq/)
  // Five of the last eight are on that order.
  await page.goBack()
  await choose(page, '海盐法棍')
  await button(page, '结算').tap()
  await page.getByText('“草莓奶油切件蛋糕2份（动物奶油，当日现做）”剩下的在您未付款的订单里，已取消勾选').waitFor()
  await button(page, '知道了').tap()
  // Counts what is ticked: the bread alone, while the cake keeps its line.
  await cart(page).getByText('已选购商品(1)').waitFor()
  await shot(page, 'cart-unselected')
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq/)
  await page.getByRole('heading', { name: '海盐法棍' }).first().waitFor()
  // It doesn't get its tick back by itself.
  await page.goBack()
  await button(page, '打开购物车').tap()
  // One again: the cake is still without its tick after the page was left and opened anew.
  await cart(page).getByText('已选购商品(1)').waitFor()
})

test('in a browser a dish that is sold in the app alone loses its tick, and the rest is ordered', async () => {
  const { page } = await openAsBuyer('/lifeList?id=106')
  for (const name of ['蜜汁烤鸡腿2只', '烧鸟拼盘12串']) await choose(page, name)
  await button(page, '结算').tap()
  await page.getByText('“蜜汁烤鸡腿2只”要在APP里购买，已取消勾选').waitFor()
  await button(page, '知道了').tap()
  // The first tap took the tick away and ordered nothing; this one orders what is still ticked.
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq/)
  await page.getByText('共1件商品').waitFor()
})

test('where a dish is sold out for today the cart opens: without its tick the rest is ordered', async () => {
  const { page } = await openAsBuyer('/lifeList?id=109', { user: '13800131502' })
  for (const name of ['丹东草莓两斤', '四季鲜切果盒1kg']) await choose(page, name)
  const words = '“丹东草莓两斤”今天已售完，请明天再来'
  // Refuses an order as long as this product is in its data and lets others through to the server.
  // So the same tap succeeds once the tick is gone.
  await page.route(/SaveOrders/, (route, request) =>
    new URLSearchParams(request.postData()!).get('data')!.includes('"lblNa":"3031"')
      ? route.fulfill({ json: { rspCode: -1, rspMsg: words } })
      : route.fallback(),
  )
  await button(page, '结算').tap()
  await page.getByText(words).waitFor()
  await cart(page).getByRole('checkbox', { name: '丹东草莓两斤' }).tap()
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq/)
  await page.getByText('共1件商品').waitFor()
})

test('all that was on an order lies in the cart when it is bought again', async () => {
  const { page } = await openAsBuyer('/lifeList?id=102', { user: '13800131502' })
  await category(page, '鲜果茶').tap()
  await choose(page, '杨枝甘露')
  await choose(page, '满杯西瓜椰', 1)
  await button(page, '结算').tap()
  await page.waitForURL(/#\/toddxq/)
  await pay(page)
  await button(page, '再买一单').first().tap()
  await page.waitForURL(/#\/lifeList/)
  await button(page, '打开购物车').tap()
  // One of the first dish and two of the second: the amounts come back too, not just the dishes.
  await cart(page).getByText('已选购商品(3)').waitFor()
  await shot(page, 'cart-again')
})

test('a draw that fills up while its dish waits in a cart, or at a table, keeps nobody from ordering', async () => {
  const hotpot = '鲜切牛肉双人火锅套餐'
  const { page: table } = await openAsBuyer('/?mutag=16&id=101&scanCode=C5')
  await table.getByText('C5桌', { exact: true }).waitFor()
  await choose(table, hotpot)
  for (const key of ['结算', '2', '确定']) await button(table, key).tap()
  // Stops just before the order is sent, so the table holds a dish whose draw is about to fill up.
  await button(table, '提交订单').waitFor()
  const { page } = await openAsBuyer('/lifeList?id=101', { user: '13800131502' })
  await choose(page, hotpot)
  await choose(page, '番茄牛油鸳鸯锅')

  const { page: quick } = await openAsBuyer('/', { user: '13800136540' })
  // Takes the places that the draw still had, while the dish waits on both other phones.
  await order(quick, 3001, 2)
  // The two guests stand at different steps, in the cart and at the confirmation. The tuples
  // marked as const keep page and label apart for the type checker.
  for (const [guest, key] of [[page, '结算'] as const, [table, '提交订单'] as const]) {
    const refused = guest.waitForResponse(/SaveOrders/)
    await button(guest, key).tap()
    // The first try has to be refused because of the draw. The page must then order again by
    // itself: the order below comes without another tap.
    expect(await (await refused).text()).toContain('请参加下一期')
    await guest.waitForURL(/#\/toddxq\?payno=\w+/)
    await guest.getByRole('heading', { name: hotpot }).first().waitFor()
  }
})

test('a code that serves every shop asks in which of the nearest the user is', async () => {
  const { page } = await openAsUser()
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 22.5166, longitude: 113.9369 })
  // The file with the question is lost on the way, and has to be loaded again.
  await during(page, /NearestShop/, () => Promise.all([page.waitForEvent('requestfailed'), openRoute(page, '/lifeList?sptag=1&ino=A1B2')]))
  // The question about the position can come only after the lost file has been fetched a second
  // time.
  await button(page, '同意并继续').tap()
  const nearby = page.getByRole('dialog', { name: '原来离你那么近~' })
  await nearby.waitFor()
  await shot(page, 'nearest-shops')
  await button(nearby, '关闭').tap()
  // Closing the list without a choice must not be a dead end: this button brings it back.
  await button(page, '点击重试').tap()
  await nearby.getByRole('button', { name: /巷口老火锅/ }).tap()
  await page
    .getByRole('heading', { name: /巷口老火锅/ })
    .first()
    .waitFor()
  await page.reload()
  await page
    .getByRole('heading', { name: /巷口老火锅/ })
    .first()
    .waitFor()
  // The dialog might come late, so its absence counts only after a second. A shop once chosen is
  // not asked for again.
  await page.waitForTimeout(1000)
  expect(await nearby.count()).toBe(0)
})

test('back from a product the shop stands where it was, with the cart as it is now; nobody else finds it', async () => {
  const app = await openAsBuyer('/lifeList?id=102')
  const { page } = app
  await category(page, '招牌奶茶').tap()
  // The category has moved the page far down. Near the top, a lost place could not be told from a
  // kept one.
  await expect.poll(() => place(page)).toBeGreaterThan(300)
  await dish(page, '杨枝甘露').last().scrollIntoViewIfNeeded()
  // Measured after the dish is in view. Otherwise the tap inside choose would scroll the page
  // first, and the place left would be another.
  const left = await place(page)
  // The list of dishes comes late here, and the page must still find its place again.
  await during(app, 'slow=1000,QuerySpellfast', async () => {
    await choose(page, '杨枝甘露')
    await expect.poll(() => place(page)).toBe(left)
  })
  await button(page, '结算').tap()
  await page.waitForURL(/#\/toddxq/)
  await page.goBack()
  await expect.poll(() => place(page)).toBe(left)

  await openRoute(page, '/lifeList?id=109')
  await page.getByRole('heading', { name: '果然新鲜' }).first().waitFor()
  await button(page, '结算').tap()
  // The dish chosen in the first shop must not count in this one, whose own cart is empty.
  await page.getByText('请选择结算商品！').waitFor()
})

test('of a special price everybody gets so much a day', async () => {
  const { page } = await openAsBuyer('/lifeList?id=102', { user: '13800132017' })
  await choose(page, '满杯西瓜椰', 2)
  await button(page, '结算').tap()
  // Three were chosen and two are allowed. The cart isn't cut by itself: the user takes one out
  // below.
  await page.getByText('特价促销商品每人每天仅可购买2份').waitFor()
  await button(page, '知道了').tap()
  await button(page, '打开购物车').tap()
  await cart(page).getByRole('button', { name: '减少' }).tap()
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq/)
  await pay(page)
  await openRoute(page, '/lifeList?id=102')
  await button(page, '打开购物车').tap()
  await page.getByText('购物车还是空的').waitFor()
})

test('a package is bought alone; what was sold out meanwhile stays in the cart', async () => {
  const app = await openAsBuyer()
  const { page } = app
  await page.route(/QuerySpellfast/, async route => {
    const answer = await (await route.fetch()).json()
    // Keeps the server's rows and sets mark alone: 1 for the dish with 鸳鸯锅 in its name and 0 for
    // the others, so that a single known dish is the one sold alone.
    const data = answer.data.map((row: { productName: string }) => ({ ...row, mark: Number(row.productName.includes('鸳鸯锅')) }))
    await route.fulfill({ json: { ...answer, data } })
  })
  await openRoute(page, '/lifeList?id=101')
  await category(page, '锅底').tap()
  await choose(page, '番茄牛油鸳鸯锅')
  // The user is told when he adds something, not only when he pays.
  await dish(page, '时令蔬菜拼盘').last().getByRole('button', { name: '选规格' }).tap()
  await page.getByRole('dialog', { name: '商品规格' }).getByRole('button', { name: '加入购物车' }).tap()
  await page.getByText('(番茄牛油鸳鸯锅)只能单独购买！').waitFor()
  await button(page, '知道了').tap()
  await openRoute(page, '/lifeList?id=101')
  await button(page, '打开购物车').tap()
  await during(app, 'refuse=SaveOrders', async () => {
    await cart(page).getByRole('button', { name: '结算' }).tap()
    await page.getByText('暂时无法办理').waitFor()
  })
  // One line: the vegetables were turned away when they were added, and the refused order has
  // taken nothing out.
  await expect.poll(() => cart(page).getByRole('article').count()).toBe(1)
  await cart(page).getByRole('button', { name: '结算' }).tap()
  await page.waitForURL(/#\/toddxq/)
})

// Each row gives the words for the title, the fields to change in the shop's data and the message
// that must appear.
test.each([
  ['a shop that is not open yet', { business: 3 }, '店铺待开业，暂时不能下单，请稍后再试！'],
  ['one that has paused', { business: 1 }, '店铺暂停营业，暂时不能下单，请稍后再试！'],
])('%s can be looked at', async (_, change, message) => {
  const { page } = await openAsBuyer()
  await page.route(/action=QueryCompany&/, async route => {
    const answer = await (await route.fetch()).json()
    // The change is spread last, so it overrides the field from the server and leaves the rest of
    // the shop as it is.
    await route.fulfill({ json: { ...answer, data: answer.data.map((row: object) => ({ ...row, ...change })) } })
  })
  await openRoute(page, '/lifeList?id=101')
  // The menu itself is there; the message comes only when somebody wants to choose.
  await dish(page, '四人欢聚火锅套餐').first().getByRole('button', { name: '选规格' }).tap()
  await page.getByText(message).waitFor()
})

test('a menu of 500 dishes holds few of them at a time, and goes with its categories to the end', async () => {
  const { page } = await openAsBuyer()
  type Row = Record<string, unknown>
  // Passes the request on and replaces nothing but the rows of the answer. It has to be in place
  // before the shop is opened, or the real rows would be shown.
  const alter = (pattern: RegExp, change: (rows: Row[]) => Row[]) =>
    page.route(pattern, async route => {
      const answer = await (await route.fetch()).json()
      await route.fulfill({ json: { ...answer, data: change(answer.data) } })
    })
  // Makes 25 categories from the first one, with ids 900 to 924 and names 第1类 to 第25类.
  await alter(/QueryTypes/, ([type]) =>
    Array.from({ length: 25 }, (_, i) => ({ ...type, id: 900 + i, show: 0, productTypeName: `第${i + 1}类` })),
  )
  // Repeats the real dishes until there are 500, each with a gid of its own. Twenty go to a
  // category: 0 to 19 get 900, and number 499 gets 900 + 24 = 924, the last one.
  await alter(/QuerySpellfast/, rows =>
    Array.from({ length: 500 }, (_, i) => ({ ...rows[i % rows.length], gid: 9000 + i, productTypeId: 900 + Math.floor(i / 20) })),
  )
  await openRoute(page, '/lifeList?id=101')
  // A jump to the end, a long way back, and a short step on: rows not drawn before have to be
  // measured in both directions.
  for (const name of ['第25类', '第12类', '第13类']) {
    await category(page, name).tap()
    const head = page.getByRole('heading', { name })
    // While the heading isn't drawn or hasn't arrived, the check fails and is tried again; then it
    // stands within 80 pixels of the top.
    await expect.poll(async () => (await head.boundingBox())?.y).toBeLessThan(80)
    expect(await current(page)).toBe(name)
  }
  // After three jumps the rows passed on the way must have been taken out again.
  expect(await page.getByRole('link').count()).toBeLessThan(50)
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  // No category is tapped here: scrolling alone has to move the mark, to the last one and then
  // back to the first.
  await expect.poll(() => current(page)).toBe('第25类')
  await page.evaluate(() => scrollTo(0, 0))
  await expect.poll(() => current(page)).toBe('第1类')
})
