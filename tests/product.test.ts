/*
 * Checks the product page: how fast it opens, what it says for the types of group buy, how one
 * product follows another in the history, and what remains when requests fail or a product is
 * gone. The tests go to a product by its route and recognize it by its heading of level 2. Where
 * the surroundings matter, they replace answers of the server or compare the computed styles of
 * the whole page.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { button, keepPlace, openAsUser, openRoute } from './user'

const title = (page: Page, name: string) => page.getByRole('heading', { level: 2, name })
const hotpot = '鲜切牛肉双人火锅套餐'

test('a tap on a card of the home page shows the product at once: its code is there already', async () => {
  const { page } = await openApp()
  await button(page, '热门商品').tap()
  const card = page.getByRole('link').filter({ hasText: '优惠价' }).first()
  // Read before the tap, because the card is gone once the product shows.
  const name = await card.getByRole('heading').innerText()
  const loaded = () => page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  // Waits until the product page's script has been loaded while the home page is still open.
  await expect.poll(async () => (await loaded()).some(name => /spxiangq.*js$/.test(name))).toBe(true)
  const scripts: string[] = []
  // Listening starts only after that early load, so a script of the product page in this list
  // could come only from the tap.
  page.on('request', request => request.resourceType() === 'script' && scripts.push(request.url()))
  await card.tap()
  await title(page, name).waitFor()
  expect(scripts.filter(url => /spxiangq/.test(url))).toEqual([])
})

/** What distinguishes each type: a sample product, its tag, the text of its draw and its button. */
const types: [type: number, gid: number, name: string, ...texts: string[]][] = [
  [0, 3067, '东北大板栗三斤', '满10人即自动开奖', '抽奖公示支付'],
  [1, 3068, '闽南花生酥一盒', '5人优惠价', '满5人即自动开奖', '抽奖公示支付'],
  [2, 3069, '手工米饼两包', '6人优惠价', '满6人即自动开奖', '抽奖公示支付'],
  [3, 3062, '芋泥波波鲜奶', '白拿', '满5人即自动开奖', '加入购物车立即购买'],
  [4, 3010, '手捣鸭屎香柠檬茶', '新人', '霸王餐', '加入购物车立即购买'],
  [5, 3072, '羊毛围巾', '邀好友购物', '抽得奖品', '客服支付'],
  [6, 3070, '竹柄牙刷四支', '全中', '满5人即自动开奖', '抽奖公示支付'],
  [7, 3071, '冷制手工皂礼盒', '10人优惠价', '大红包￥5', '抽奖公示支付'],
  [8, 3004, '手打牛肉丸', '特价引流团', '免费拿￥3', '抽奖公示支付'],
  [9, 3066, '云南鲜花饼10枚', '特价引流团', '大红包￥3', '抽奖公示支付'],
  [12, 3001, hotpot, '满团开奖', '大奖88元', '加入购物车立即购买'],
  [13, 3063, '五常稻花香大米5kg', '首付定金￥10尾款￥49.9', '付定金抽奖'],
  [14, 3009, '现煮桂花乌龙奶茶', '消费送抽奖，即时开奖', '大奖18元', '加入购物车立即购买'],
  [15, 3064, '临安山核桃仁两罐', '抽奖赠送秦岭土蜂蜜500g', '大奖30元', '抽奖公示支付'],
  [16, 3014, '韭菜鸡蛋虾仁水饺20只', '优惠套餐', '客服加入购物车立即购买'],
  [17, 3065, '秦岭土蜂蜜500g', '直购', '客服支付'],
  [18, 3031, '丹东草莓两斤', '每10人必有1人抽中一等奖红包50元', '二等奖购物币5元（2人）', '加入购物车立即购买'],
  [19, 3073, '一元换购物币', '购物需转发', '1元兑1枚购物币', '抽奖公示支付'],
]
test('every type of group buy says what it is', async () => {
  const { page } = await openApp()
  // Without white space, texts that stand in separate elements or lines can be compared as one:
  // two buttons side by side read "加入购物车立即购买".
  const seen = async () => (await page.locator('#app').innerText()).replace(/\s/g, '')
  for (const [type, gid, name, ...texts] of types) {
    await openRoute(page, `/spxiangq?gid=${gid}`)
    await title(page, name).waitFor()
    // Polls for each text, since the parts of the page may arrive at different times. The message
    // names the type, which the loop would otherwise hide in a failure.
    for (const text of texts) await expect.poll(seen, { message: `type ${type}` }).toContain(text)
    await shot(page, `product-${type}`)
  }
})

test('another product takes the place of the first, and the way back leads over it', async () => {
  const { page } = await openApp()
  await openRoute(page, '/spxiangq?gid=3001')
  await keepPlace(page)
  await page.getByRole('button', { name: '抽奖赠送' }).tap()
  await title(page, '精酿小麦啤酒').waitFor()
  // The reload proves that the address names the second product too, not only the screen.
  await page.reload()
  await title(page, '精酿小麦啤酒').waitFor()

  await openRoute(page, '/spxiangq?gid=3001')
  await page.getByRole('button', { name: '抽奖赠送' }).tap()
  await title(page, '精酿小麦啤酒').waitFor()
  // Unlike the first round there is no reload here, so this follows the history inside the running
  // app.
  await button(page, '返回').tap()
  await title(page, hotpot).waitFor()
})

test('what surrounds a product can fail without it', async () => {
  const { page } = await openApp()
  const refused = { rspCode: -1, rspMsg: '稍后再来' }
  // Refuses only the shop and the comments; the product's own request goes through.
  await page.route(/QueryCompany&|productCommentList/, route => route.fulfill({ json: refused }))
  await openRoute(page, '/spxiangq?gid=3001')
  await title(page, hotpot).waitFor()
  await page.getByText('店铺信息没有加载出来').waitFor()
  await shot(page, 'product-without-shop')
  // The server answers again from here on, so the retry button has to bring the shop back without
  // a reload.
  await page.unroute(/QueryCompany&|productCommentList/)
  await button(page, '点击重试').tap()
  await page.getByRole('heading', { name: '巷口老火锅' }).waitFor()
})

test('who comes after the end of a period sees the next one, and what is gone leads back there', async () => {
  const { page } = await openAsUser()
  await openRoute(page, '/spxiangq?gid=3022')
  await page.getByRole('heading', { level: 2 }).first().waitFor()
  await openRoute(page, '/spxiangq?gid=3025')
  await page.getByText('获取信息为空！').waitFor()
  await button(page, '知道了').tap()
  await title(page, '').first().waitFor()
})

test('a link that names no product says so, and the back key leads back', async () => {
  const { page } = await openApp()
  await openRoute(page, '/spxiangq?gid=')
  await page.getByText('对不起，没有找到该商品！').waitFor()
  // The message must not trap the user: one step back has to reach the home page.
  await page.goBack()
  await page.waitForURL(/#\/$/)
})

test('a product looks the same by its link and from the home page', async () => {
  // Opens the product from the given start and returns the look of the page once it has settled.
  // Started at the home page, the app has already loaded that page's styles, and these must not
  // change the product.
  const looksFrom = async (start: string) => {
    const { page } = await openApp(start)
    await openRoute(page, '/spxiangq?gid=3065')
    await title(page, '秦岭土蜂蜜500g').waitFor()
    await page.locator('.introduction').first().waitFor()
    await page.waitForLoadState('networkidle')
    const look = () =>
      page.locator('#app *').evaluateAll(elements =>
        elements.map(element => {
          const style = getComputedStyle(element)
          // Custom properties are left out, so only what they lead to in the real properties is
          // compared.
          const names = Array.from(style).filter(name => !name.startsWith('--'))
          return [element.className, ...names.map(name => `${name}: ${style.getPropertyValue(name)}`)].join('; ')
        }),
      )
    // The parts around the product load one after the other. All are there once nothing changes any more.
    for (let last = await look(); ;) {
      await page.waitForTimeout(1500)
      const now = await look()
      // Two equal looks, 1500 ms apart, count as settled. A part that arrives in between changes
      // the text and starts another round.
      if (now.join() === last.join()) return now
      last = now
    }
  }
  expect(await looksFrom('/spxiangq?gid=3065')).toEqual(await looksFrom('/'))
})
