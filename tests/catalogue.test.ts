/*
 * Manages the products of a shop in a real browser: their order, their classes, their place on the
 * shelf, copies from another main type, and dishes as prizes. Rows are found by `data-row`, which
 * holds a place in the list and not a product, so after each move the same number may mean another
 * one. Reads such as `names` and `count` don't wait, which is why they stand in a poll or after
 * something visible. Some tests open a second page, a customer's or a colleague's, to see what a
 * change does elsewhere.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { openCounter, openShop } from './merchant'
import { button, openRoute } from './user'

const names = (page: Page) => page.locator('[data-row] b').allInnerTexts()
const handle = (page: Page, place: number) => page.locator(`[data-row="${place}"] button`)

/** Drags a row to the place of another one: the finger has to rest on it for a moment first. */
async function drag(page: Page, from: number, to: number, before?: () => Promise<unknown>) {
  // Playwright's own touchscreen can tap but not hold and move, so the touches are sent to
  // Chromium through its debugging protocol.
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  // Both heights are measured before the finger goes down, because rows shift during the drag. The
  // point lies 26 pixels below the top of the handle.
  const [start, end] = await Promise.all([from, to].map(async place => (await handle(page, place).boundingBox())!.y + 26))
  await touch('touchStart', { x: 200, y: start })
  await page.waitForTimeout(500)
  // Moves in eight equal steps: from 100 to 260 the finger passes 120, 140 and so on, and the last
  // step lands exactly on the end.
  for (let step = 1; step <= 8; step++) await touch('touchMove', { x: 200, y: start + ((end - start) * step) / 8 })
  // Runs while the finger is still down, for a picture of the held row or to wait until the page
  // has scrolled.
  await before?.()
  await touch('touchEnd')
}

test('products are put in order by finger and by keys; a refused order slides back', async () => {
  const { page } = await openCounter('/productSort?id=0')
  // Once the fourth row is there, the four names below can be read without a gap.
  await handle(page, 3).waitFor()
  const [first, second, third, fourth] = await names(page)
  await drag(page, 0, 2, () => shot(page, 'sort-held'))
  // The row is inserted and not swapped: A, B, C becomes B, C, A.
  await expect.poll(async () => (await names(page)).slice(0, 3)).toEqual([second, third, first])
  await shot(page, 'sort-done')

  await during(page, 'refuse=app/product/updateSort', async () => {
    await drag(page, 0, 1)
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  // The message has come first, so this sees the state after the refusal: the row that was dragged
  // to the second place is first again.
  await expect.poll(async () => (await names(page)).slice(0, 4)).toEqual([second, third, first, fourth])

  // Enter picks the row up, the arrow moves it by one place, and Enter puts it down. The second
  // row is `third` by now, so it goes to the top.
  await handle(page, 1).focus()
  await page.keyboard.press('Enter')
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Enter')
  await expect.poll(async () => (await names(page)).slice(0, 3)).toEqual([third, second, first])
  // After a reload the order comes from the server, which must have kept both accepted moves and
  // not the refused one.
  await page.reload()
  await expect.poll(async () => (await names(page)).slice(0, 4)).toEqual([third, second, first, fourth])
})

test('the page scrolls along with a row that is held at its edge, and stays there once the row has its place', async () => {
  const { page } = await openCounter('/productSort?id=0')
  // A low window makes the list longer than the screen, without which there would be nothing to
  // scroll.
  await page.setViewportSize({ width: 390, height: 440 })
  await handle(page, 3).waitFor()
  const [first] = await names(page)
  // Runs inside the browser, so it may not use anything from this file. The first condition rules
  // out a page that fits the window, and one pixel is allowed for fractions in the scroll
  // position.
  const atEnd = () => scrollY > 0 && scrollY + innerHeight >= document.documentElement.scrollHeight - 1
  // The finger aims at the fifth row but is held until the page has reached its end. The row under
  // it then belongs in the last place.
  await drag(page, 0, 4, () => page.waitForFunction(atEnd))
  await expect.poll(async () => (await names(page)).at(-1)).toBe(first)
  expect(await page.evaluate(atEnd)).toBe(true)
})

test('what is put in order is the class and the main type that the list shows, each time anew', async () => {
  const { page } = await openCounter('/productList')
  // Goes to the sorting page and back, and answers the heading seen there. Coming back to the list
  // each time shows whether its choice is handed over anew.
  const sorted = async () => {
    await button(page, '排序').tap()
    await page.waitForURL(/productSort/)
    const title = await page.getByRole('heading', { name: /\(\d+个\)$/ }).innerText()
    await button(page, '返回').tap()
    await page.waitForURL(/productList/)
    return title
  }
  expect(await sorted()).toBe('全部(8个)')
  await button(page, '锅底').tap()
  expect(await sorted()).toMatch(/^锅底/)
  await button(page, '到店').tap()
  await button(page, '外卖').tap()
  await page.getByText('全部商品(3个)').waitFor()
  // The class 锅底 was still chosen when the main type changed. The heading says 全部, so that choice
  // must not outlast the change.
  expect(await sorted()).toBe('全部(3个)')
})

const product = (page: Page, name: string) => page.locator('[data-row]', { hasText: name })

test('a product that is taken off the shelf is gone for customers until it is back there', async () => {
  const { counter: page, customer } = await openShop('/productManage')
  await button(page, '我的商品').tap()
  const balls = product(page, '手打牛肉丸')
  await button(balls, '下架').tap()
  await button(page, '继续提交').tap()
  await balls.waitFor({ state: 'hidden' })
  await page.getByText('全部商品(7个)').waitFor()
  await shot(page, 'products')
  await openRoute(customer, '/lifeList?id=101')
  // Waits for another product of the shop first: on a page that is still empty, a count of 0 would
  // prove nothing.
  await customer.getByRole('link', { name: '现切吊龙牛肉' }).first().waitFor()
  expect(await customer.getByRole('link', { name: '手打牛肉丸' }).count()).toBe(0)

  await button(page, '下架的商品').tap()
  await shot(page, 'products-off')
  await button(balls, '上架').tap()
  await page.getByText('没有商品').waitFor()
  await button(page, '上架的商品').tap()
  await balls.waitFor()
  await customer.reload()
  await customer.getByRole('link', { name: '手打牛肉丸' }).first().waitFor()
})

test('who tries again after a failure finds the classes and counts, too', async () => {
  const app = await openCounter()
  await during(app, 'fail', async () => {
    await openRoute(app.page, '/productList')
    await button(app.page, '点击重试').waitFor()
    // Lets the remaining requests fail, too, before the trouble ends. One that got through late
    // would bring the classes or counts without the retry.
    await app.page.waitForLoadState('networkidle')
  })
  await button(app.page, '点击重试').tap()
  await app.page.getByRole('navigation', { name: '商品分类' }).getByText('锅底').waitFor()
  await app.page.getByText(/^全部商品\(\d+个\)$/).waitFor()
})

test('classes are added, named and put in order; one whose answer is lost stands there once', async () => {
  const { page } = await openCounter('/productList')
  await button(page, '添加分类').tap()
  const name = page.getByLabel('分类名称')
  await name.fill('夜宵,小吃')
  await name.press('Enter')
  await page.getByText('“分类名称”包含非法字符！').waitFor()
  await name.fill('夜宵')
  await during(page, 'drop=app/productType/save', async () => {
    await name.press('Enter')
    await page.getByText('新增分类成功！').waitFor()
  })
  // The field is emptied after the success. Filling in the next name before that could lose it
  // again.
  await expect.poll(() => name.inputValue()).toBe('')
  await button(page, '编辑夜宵').tap()
  await name.fill('深夜食堂')
  await button(page, '确定').tap()
  await page.getByText('修改分类成功！').waitFor()
  // A colleague who has opened the classes before they are put in order gives one another name.
  const { page: other } = await openCounter('/productList')
  await button(other, '分类管理').tap()
  // The colleague's page has to hold the old order of the classes before the other page changes
  // it.
  await button(other, '编辑深夜食堂').waitFor()
  await button(page, '排序').last().tap()
  await button(page, '上移深夜食堂').tap()
  await shot(page, 'classes')
  await button(page, '关闭').tap()
  // The last button is 添加分类, so three buttons cover the last two classes.
  const lastClasses = async (counter: Page) =>
    (await counter.getByRole('navigation', { name: '商品分类' }).getByRole('button').allInnerTexts()).slice(-3)
  await expect.poll(() => lastClasses(page)).toEqual(['深夜食堂', '主食酒水', '添加分类'])
  await button(other, '编辑深夜食堂').tap()
  await other.getByLabel('分类名称').fill('宵夜')
  await button(other, '确定').tap()
  await other.getByText('修改分类成功！').waitFor()
  await button(other, '关闭').tap()
  // The new name was sent from a page that still had the old order, and must not bring that order
  // back.
  await expect.poll(() => lastClasses(other)).toEqual(['宵夜', '主食酒水', '添加分类'])

  await button(page, '分类管理').tap()
  await button(page, '删除主食酒水').tap()
  // A class with products on sale warns of them, while the empty one below gets the plain
  // question. That question already uses the colleague's name 宵夜.
  await page.getByText('该分类下有2个在售商品').waitFor()
  await shot(page, 'class-loss')
  await button(page, '取消').tap()
  await button(page, '删除宵夜').tap()
  await page.getByText('您确定删除【宵夜】项吗？', { exact: true }).waitFor()
})

test('products of another main type are copied, each once, and taken away again', async () => {
  const { page } = await openCounter('/productList')
  await button(page, '到店').tap()
  await button(page, '外卖').tap()
  await page.getByText('全部商品(3个)').waitFor()
  await button(page, '添加商品').tap()
  await button(page, '导入商品').tap()
  await button(page, '下一步').tap()
  await page.getByRole('checkbox', { name: /鲜切牛肉双人火锅套餐/ }).tap()
  await button(page, '鲜切牛肉').tap()
  // Chosen from another class than the first one. The question below counts 2, so changing the
  // class must keep what was ticked before.
  await page.getByRole('checkbox', { name: /手打牛肉丸/ }).tap()
  await shot(page, 'products-import')
  await button(page, '确定').tap()
  await page.getByText('您确定导入所选的2个商品吗？').waitFor()
  // The answer is lost although the products were copied, and they must not be copied twice.
  await during(page, 'drop=app/product/importProductBatch', async () => {
    await button(page, '确定').last().tap()
    // Three products and two copies make five; copied twice they would be seven. The list has to
    // show this while the answer is still being lost.
    await page.getByText('全部商品(5个)').waitFor()
  })
  await button(product(page, '手打牛肉丸'), '删除').tap()
  await button(page, '确定').tap()
  await page.getByText('全部商品(4个)').waitFor()
})

test('a dish of the shop is the prize of a draw', async () => {
  const { page } = await openCounter('/productEdit')
  await button(page, '以虚拟商品购买').tap()
  await page.getByRole('button', { name: '抽奖设置' }).tap()
  await button(page, '下一步').tap()
  const draw = page.getByRole('dialog', { name: '现金红包抽奖设置' })
  await draw.getByLabel('大奖人数').fill('1')
  await draw.getByLabel('小奖人数').fill('1')
  await draw.getByLabel('小奖红包').fill('0.5')
  await draw.getByRole('combobox').filter({ hasText: '发红包' }).first().tap()
  await draw.getByRole('option', { name: '抽中的菜品' }).tap()
  await button(draw, '确定').tap()
  // A prize that is a dish can't be confirmed without one. The dialog stays open, and the dish is
  // chosen from there.
  await page.getByText('请选择大奖菜品！').first().waitFor()
  await button(draw, '暂未选择菜品，点击选择大奖菜品').tap()
  const dishes = page.getByRole('dialog', { name: '选择菜品' })
  await dishes.getByRole('searchbox').fill('肥牛')
  // Once this dish is gone the search has taken effect, and the choice falls on what was searched
  // for.
  await product(page, '手打牛肉丸').waitFor({ state: 'hidden' })
  await shot(page, 'dish-choice')
  await button(dishes, '选择').tap()
  await button(draw, '变更菜品：番茄肥牛饭').waitFor()
  await shot(page, 'dish-prize')
  await button(draw, '确定').tap()
  await draw.waitFor({ state: 'hidden' })
})
