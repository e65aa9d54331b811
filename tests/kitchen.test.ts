/*
 * Follows a dish from the merchant's editor to the guest's order and back to the counter. The
 * counter page adds tastes and extras, typed by hand and imported from templates; the customer
 * page chooses among them and pays. The payment number that pay returns then finds the order at
 * the counter. Both pages work on the same shop, so every step builds on what the one before has
 * saved.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { pay } from './buyer'
import { openShop } from './merchant'
import { button, openRoute } from './user'

const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })
/**
 * The exact name keeps a field from being confused with others whose names contain it.
 */
const textbox = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })

/** One of the extras, on its form. */
async function fillIn(page: Page, name: string, price: string) {
  await page.getByLabel('加料名称').fill(name)
  await page.getByLabel('价格').fill(price)
  await button(page, '确定保存').tap()
  // The edit button carries the name of the extra, so its appearance shows that the extra has been
  // saved and listed.
  await button(page, `编辑${name}`).waitFor()
}

test('a dish gets tastes and extras, and the guest who chooses them pays what the merchant has said; the kitchen reads them', async () => {
  const { counter, customer } = await openShop('/productList')
  const dish = counter.locator('[data-row]', { hasText: '番茄肥牛饭' })
  await button(dish, '编辑').tap()

  await counter.getByRole('button', { name: '口味做法' }).tap()
  await button(counter, '添加口味').tap()
  await counter.getByLabel('口味名称').fill('饭量')
  await textbox(counter, '口味标签1').fill('少饭')
  await button(counter, '新增标签').tap()
  // The second label is still empty, so this attempt must be refused with a message.
  await button(counter, '保存').tap()
  await counter.getByText('“口味标签”不能为空！').first().waitFor()
  await shot(counter, 'taste-fault')
  await textbox(counter, '口味标签2').fill('多饭')
  // Nothing that is typed gets lost.
  await counter.reload()
  expect(await textbox(counter, '口味标签2').inputValue()).toBe('多饭')
  // The answer to this save is lost, and the merchant gets a notice to close. What he typed stays
  // in the form, so he can save again.
  await during(counter, 'drop=app/productDetail/saveBatch', async () => {
    await button(counter, '保存').tap()
    await button(counter, '知道了').tap()
  })
  await button(counter, '保存').tap()
  // Playwright fails if a text it waits for matches twice. So this also shows that the repeated
  // save has not left a second copy of the taste.
  await counter.getByText('少饭 / 多饭').waitFor()
  await button(counter, '导入模版').tap()
  await sheet(counter, '选择需导入的口味做法').getByRole('checkbox', { name: '忌口' }).tap()
  await shot(counter, 'tastes-import')
  await button(counter, '确定导入').tap()
  await button(counter, '编辑忌口').waitFor()
  await shot(counter, 'tastes')
  await button(counter, '保存').tap()
  // Three tastes in one line: 辣度, which this test has not added, then the typed 饭量 and the
  // imported 忌口.
  await counter.getByRole('button', { name: '口味做法' }).filter({ hasText: '辣度/饭量/忌口' }).waitFor()

  await counter.getByRole('button', { name: '加料配菜' }).tap()
  await button(counter, '添加').tap()
  await fillIn(counter, '煎蛋', '2.5')
  await shot(counter, 'extras')
  // The same button starts the sorting and, tapped again below, ends it. The arrows for moving
  // belong to that mode.
  await button(counter, '排序').tap()
  await button(counter, '上移煎蛋').tap()
  await shot(counter, 'extras-sorting')
  await button(counter, '排序').tap()
  await button(counter, '导入模板').tap()
  await sheet(counter, '选择需导入的口味做法').getByRole('checkbox', { name: '加菜' }).tap()
  await button(counter, '确定导入').tap()
  await button(counter, '编辑手工面').waitFor()
  await shot(counter, 'extras-full')
  await button(counter, '返回').tap()
  // The extras must show on the dish's own form too, where the merchant returns after leaving
  // their page.
  await counter.getByRole('button', { name: '加料配菜' }).filter({ hasText: '煎蛋' }).waitFor()
  await shot(counter, 'editor-with-extras')

  await openRoute(customer, '/lifeList?id=101')
  await customer.getByRole('navigation', { name: '商品分类' }).getByRole('button', { name: '主食酒水' }).tap()
  await customer.getByRole('link', { name: '番茄肥牛饭' }).last().getByRole('button', { name: '选规格' }).tap()
  const specs = sheet(customer, '商品规格')
  // One from the typed taste and one from the imported template, to see that guests get both
  // kinds.
  for (const name of ['多饭', '不要葱']) await button(specs, name).tap()
  await specs.getByRole('button', { name: /煎蛋/ }).tap()
  await shot(customer, 'guest-extras')
  // The egg costs 2.5 and the rest 28, which makes 30.5. The sum must be right before the dish
  // goes into the cart.
  await specs.getByText('30.5').first().waitFor()
  await button(specs, '加入购物车').tap()
  await button(customer, '结算').tap()
  await customer.waitForURL(/#\/toddxq/)
  // The number links the two sides: the counter's list is searched for it below.
  const payNo = await pay(customer)

  await openRoute(counter, '/orderManage')
  await counter.getByRole('link').filter({ hasText: payNo }).tap()
  // One pattern for all three choices, so they must stand together in one text, the tastes before
  // the extra.
  await counter
    .getByRole('dialog')
    .getByText(/多饭.*不要葱.*煎蛋/)
    .first()
    .waitFor()
  await shot(counter, 'kitchen-order')
})
