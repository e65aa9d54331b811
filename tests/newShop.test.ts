/*
 * Takes a new shop from its application for an account through its first dish to its first sale,
 * and compares what the shop and the platform's office then read about the money. Three sessions
 * take part, those of the shop, a guest and the office. The order of steps matters: the account
 * comes before the dish, and the dish before the guest's visit. The payment number ties the
 * guest's order to the shop's list, and the amount read in the shop is what the office page must
 * show.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { openAsBuyer, pay } from './buyer'
import { chooseSale, describeProduct, logInMerchant, openCounter } from './merchant'
import { button, openRoute, sheet } from './user'
import { addPhotos, awaitState, chooseBranch, choosePlace, fillBasics, fillPerson, save, section, sign } from './yinsheng'

/** A shop needs an account before it can take money. */
async function openAccount(shop: Page) {
  await section(shop, '商户基本信息').tap()
  await button(shop, '企业商户').tap()
  await fillBasics(shop)
  await save(shop)
  await fillPerson(shop)
  await section(shop, '营业执照信息').tap()
  await choosePlace(shop, '选择执照注册省市代码', '广东省', '深圳市', '南山区')
  await expect.poll(() => shop.getByLabel('营业执照名称').inputValue()).toBe('小鹿手作甜品')
  await save(shop)
  await section(shop, '结算账户信息').tap()
  await button(shop, '对公结算').tap()
  await addPhotos(shop, '开户许可证')
  // The field first fills with a name that is not the shop's. Waiting for it before typing
  // matters, as a value that came later could replace the right one.
  await expect.poll(() => shop.getByLabel('开户户名').inputValue()).toBe('深圳市南山区芳姐小吃店')
  await shop.getByLabel('开户户名').fill('小鹿手作甜品')
  await chooseBranch(shop)
  await save(shop)
  await button(shop, '提交进件申请').tap()
  await shop.getByText('禾木集正在进行初审').waitFor()
  await awaitState(shop, '资料提交成功，还差最后一步')
  await sign(shop)
  // Back from the contract the page looks again, and shows that it was signed.
  await shop.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await shop.getByRole('heading', { name: '审核中' }).waitFor()
  await awaitState(shop, '进件/分账已完成', 3)
}

/**
 * Creates the category first and then the product, waiting for each success message before going
 * on. The sale without a draw is chosen so that a guest's payment leads straight to a finished
 * order, with no period to fill.
 */
async function sellFirstDish(shop: Page) {
  await openRoute(shop, '/productManage')
  await button(shop, '分类管理').tap()
  await button(shop, '新增分类').tap()
  await shop.getByLabel('分类名称').fill('蛋糕')
  await shop.getByLabel('分类名称').press('Enter')
  await shop.getByText('新增分类成功！').waitFor()
  await button(shop, '关闭').tap()
  await button(shop, '添加商品').tap()
  await describeProduct(shop, '栗子蛋糕', { 规格名称: '一块', 零售价: '28', 团购价: '20', 供货价: '8' })
  await chooseSale(shop, '直购（无抽奖）')
  await button(shop, '确认保存').tap()
  await shop.getByText('新增商品成功！').waitFor()
}

test('a shop that has only just opened sells its first dish to a table, and everybody reads the same of it', async () => {
  const { page: shop } = await openCounter('/sepAplyYSIndex', 'xiaolu')
  await openAccount(shop)
  await sellFirstDish(shop)

  const { page: guest } = await openAsBuyer('/search')
  await guest.getByPlaceholder('请输入搜索关键词').fill('小鹿手作')
  await guest.keyboard.press('Enter')
  await guest.getByText('小鹿手作甜品').first().tap()
  await guest.waitForURL(/#\/lifeList\?id=\d+/)
  // The shop's id is not known beforehand, so it is read from the address its page has after the
  // search. The wait above guarantees that the pattern matches.
  const id = /id=(\d+)/.exec(guest.url())![1]
  await openRoute(guest, '/')
  // The same shop is opened again, now with a table in the link; the label A1桌 shows that the page
  // took it over.
  await openRoute(guest, `/lifeList?id=${id}&scn=1&scanCode=A1`)
  await guest.getByText('A1桌', { exact: true }).waitFor()
  await button(guest, '选规格').tap()
  await button(sheet(guest, '商品规格'), '加入购物车').tap()
  await button(guest, '结算').tap()
  await guest.waitForURL(/#\/toddxq/)
  const payNo = await pay(guest)
  await guest.getByText('坐等开吃').waitFor()
  await shot(guest, 'new-shop-guest')
  await openRoute(guest, '/myList?id=-1')
  await guest.getByRole('article').filter({ hasText: payNo }).getByText('已完成').waitFor()

  await openRoute(shop, '/orderManage')
  await shop.getByRole('link').filter({ hasText: payNo }).getByText('已结账').waitFor()
  await openRoute(shop, '/financeManageYSIndex')
  const card = shop.locator('.card', { has: shop.getByRole('heading', { name: '禾木集账户' }) })
  // Kept as the text on the page, not as a number, so the office must write the amount in the same
  // way.
  const earned = await card.locator('.money').innerText()
  await shot(shop, 'new-shop-funds')

  const { page: office } = await openApp('/managePlatIndex')
  await logInMerchant(office, 'platform', 'platform123')
  await button(office, '商户专属账本').tap()
  await office.locator('input[role=combobox]').fill('小鹿手作')
  await office.getByRole('option', { name: /小鹿手作甜品/ }).tap()
  await office
    .getByRole('button', { name: /^禾木集账户/ })
    .getByText(earned)
    .waitFor()
  await shot(office, 'new-shop-office')
})
