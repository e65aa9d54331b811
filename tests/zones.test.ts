/*
 * Drives the running app through a browser page to check its zones: their titles and products,
 * search, entry by lottery code, and a commander's own cases. Each test opens its own page, then
 * moves on by routes or taps. The small helpers below return Playwright locators, which look the
 * element up anew at each use, so one locator stays usable after the page has changed.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, leaveBy, openRoute } from './user'

const commander = '13800132017'
const cards = (page: Page) => page.getByRole('article')
const searchField = (page: Page) => page.getByRole('searchbox', { name: '搜索' })
/**
 * Without `exact`, a longer heading that merely contains the name would match too.
 */
const title = (page: Page, name: string) => page.getByRole('heading', { level: 1, name, exact: true })

test('every zone opens with products of its own', async () => {
  const { page } = await openApp('/kuaipinqu?lp=6')
  await title(page, '快乐商城').waitFor()
  // This zone is a main page with a tab bar, wherever the user comes from.
  await openRoute(page, '/kuaipinqu?lp=13')
  await page.getByRole('navigation').getByText('附近门店').waitFor()
  const zones = {
    '/kuaipinqu?lp=1': ['新人区', '新人尝鲜土鸡蛋20枚'],
    '/kuaipinqu?lp=2': ['两人团', '高山苹果五斤'],
    '/kuaipinqu?lp=3': ['热门抽奖', '手打牛肉丸'],
    '/remenpt': ['热门抽奖', '手打牛肉丸'],
    '/kuaipinqu?lp=4': ['抽红包', '东北大板栗三斤'],
    '/kuaipinqu?lp=6': ['快乐商城', '竹柄牙刷四支'],
    '/shoppinggive': ['买就送', '羊毛围巾'],
    '/bendishuo': ['拼商品', '手捣鸭屎香柠檬茶'],
    '/bendishuo?lp=1': ['拼商品', '巷口老火锅（海岸城店）'],
  }
  for (const [route, [name, product]] of Object.entries(zones)) {
    await openRoute(page, route)
    await title(page, name).waitFor()
    // `waitFor` throws when a locator matches several elements, hence `first()` for a product
    // shown on more than one card.
    await cards(page).filter({ hasText: product }).first().waitFor()
  }
})

test('a search is still there, at the same spot, after a look at a product', async () => {
  const { page } = await openApp('/kuaipinqu')
  await searchField(page).fill('牛')
  await searchField(page).press('Enter')
  await title(page, '抽奖搜索').waitFor()
  await page.getByText('综合排序').tap()
  const sort = page.getByRole('menuitem', { name: '开奖数量' })
  // The wait for the response has to start before the tap, or a quick answer could be missed.
  await Promise.all([page.waitForResponse(/sField=periods/), sort.tap()])
  // While the menu is closing it still takes the taps.
  await sort.waitFor({ state: 'hidden' })
  const found = cards(page).filter({ hasText: '手打牛肉丸' })
  await found.waitFor()
  expect(await searchField(page).inputValue()).toBe('牛')
  // `count()` does not wait. Only because the beef balls have already appeared does a 0 here mean
  // filtered out and not still loading.
  expect(await cards(page).filter({ hasText: '羊毛围巾' }).count()).toBe(0)

  await found.evaluate(card => card.scrollIntoView({ block: 'center' }))
  const place = await leaveBy(found.getByRole('link'))
  // At 0 the later comparison would prove nothing, since a page that lost its place also starts at
  // the top.
  expect(place).toBeGreaterThan(0)
  await page.waitForURL(/spxiangq/)
  await page.goBack()
  await found.waitFor()
  expect(await page.evaluate(() => scrollY)).toBe(place)
  expect(await searchField(page).inputValue()).toBe('牛')

  // Unlike the browser's way back above, this button leaves the search: the list title returns and
  // the field is empty.
  await button(page, '返回').tap()
  await title(page, '抽奖列表').waitFor()
  expect(await searchField(page).inputValue()).toBe('')
})

test('a code opens the products of its lottery and no others', async () => {
  const { page } = await openApp('/kuaipinqu')
  await button(page, '火锅').tap()
  const code = page.getByPlaceholder('请输入抽奖码')
  await code.fill('HUOGUO')
  await button(page, '提交').tap()
  await page.getByText('对不起，抽奖码不正确！').waitFor()
  await code.fill('HUOGUO88')
  await button(page, '提交').tap()
  await title(page, '火锅').waitFor()
  await cards(page).filter({ hasText: '四人欢聚火锅套餐' }).waitFor()
  await shot(page, 'zone-lottery-code')
  // Polled because the count is read at once, while cards may still be arriving.
  await expect.poll(() => cards(page).count()).toBe(2)
})

test('a commander opens a case once, however often he taps, and deletes it', async () => {
  const { page } = await openAsBuyer('/', { user: commander })
  let opened = 0
  // Counts requests as they are sent, so it must listen before the first click.
  page.on('request', request => void (request.url().includes('spellPeriodsAdd') && opened++))
  await openRoute(page, '/kuaipinqu?lp=10&gwhcnt=20')
  const chestnuts = cards(page).filter({ hasText: '东北大板栗三斤' })
  const add = chestnuts.getByRole('button', { name: '添加此团' })
  await add.waitFor()
  // All three clicks run in one go inside the page, before any answer can arrive. Separate taps
  // would leave it time to react in between.
  await add.evaluate((element: HTMLElement) => [1, 2, 3].forEach(() => element.click()))
  await page.getByText('添加成功！').waitFor()
  expect(opened).toBe(1)
  await add.tap()
  await page.getByText('对不起，您当前团拼完后才能创建新团！').waitFor()
  await button(page, '知道了').tap()

  await openRoute(page, '/kuaipinqu?lp=11')
  await page.getByText('最多可建20个团，当前已建2个团').waitFor()
  await shot(page, 'zone-cases')
  await chestnuts.getByRole('button', { name: '删除本团' }).tap()
  await button(page, '确定').tap()
  // Two cases before, one after: the new count shows that the deletion took effect.
  await page.getByText('当前已建1个团').waitFor()
})
