/*
 * Lets merchants make and change products at the counter, and customers buy them, with several
 * pages on the same shop. The tests fill in the editor and its sheets, save, and then reload or
 * open the product again, so that they judge what the server has stored. Many of them lose an
 * answer on purpose or let two pages edit the same product: what was saved must be neither made
 * twice nor overwritten by an older state. The number of winners on a draw's tile tells which
 * version of the draw is shown.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { chooseSpecs, pay } from './buyer'
import { describeProduct, openCounter, openShop } from './merchant'
import { button, openRoute, sheet } from './user'

/** Fills in all that a new product needs, except a draw. */
async function fillIn(page: Page, name: string) {
  await describeProduct(page, name, { 规格名称: '大份', 零售价: '38', 团购价: '28.5', 供货价: '12' })
  // The price in the table shows that the specification has been taken over; only then may the
  // caller go on.
  await page.getByRole('cell', { name: '28.5' }).waitFor()
}

test('a merchant makes a product with a draw, and a customer finds it, buys it and wins', async () => {
  // Both pages belong to the same shop, so what the counter saves can be found by the customer.
  const { counter, customer } = await openShop('/productEdit')
  await customer.emulateMedia({ reducedMotion: 'reduce' })
  // Saves the empty form first: it must be refused, with the name of a field that has to be
  // filled.
  await button(counter, '确认保存').tap()
  await counter.getByRole('alert').filter({ hasText: '“商品名称”不能为空！' }).waitFor()
  await shot(counter, 'editor-fault')
  await fillIn(counter, '手切羊上脑')
  await counter.getByRole('button', { name: '抽奖设置' }).tap()
  await sheet(counter, '选择抽奖类型').getByRole('radio', { name: '即时开奖' }).tap()
  await shot(counter, 'editor-types')
  await button(counter, '下一步').tap()
  const draw = sheet(counter, '现金红包抽奖设置')
  await draw.getByLabel('大奖人数').fill('1')
  await draw.getByLabel('大奖红包').fill('5')
  await draw.getByLabel('小奖人数').fill('1')
  await draw.getByLabel('小奖红包').fill('2')
  await button(draw, '更多设置...').tap()
  await shot(counter, 'editor-draw')
  await button(draw, '确定').tap()
  // The tile adds up the winners of both prizes, 1 + 1.
  await counter.getByText('2人').waitFor()
  await draw.waitFor({ state: 'hidden' })
  await shot(counter, 'editor-full')
  await button(counter, '确认保存').tap()
  await counter.getByText('新增商品成功！').waitFor()

  await openRoute(customer, '/lifeList?id=101')
  await customer.getByText('手切羊上脑').first().tap()
  await customer.waitForURL(/spxiangq/)
  await chooseSpecs(customer)
  await customer.waitForURL(/#\/toddxq\?payno=\w+/)
  await pay(customer)
  await customer.getByText('恭喜您抽中').waitFor()
  await shot(customer, 'editor-won')
})

test('nobody leaves half-way unasked, and what is lost on the way is not made twice', async () => {
  const { page } = await openCounter('/productManage')
  await button(page, '添加商品').tap()
  await fillIn(page, '手打虾滑')
  const backKey = () => page.goBack()
  // Tries the back key, both buttons and the back key again. The last round shows that the guard
  // still holds after the user has stayed several times.
  for (const leave of [backKey, () => button(page, '返回').tap(), () => button(page, '首页').tap(), backKey]) {
    await leave()
    await page.getByText('填写的内容还没有保存，确定离开吗？').waitFor()
    await button(page, '取消').tap()
    // The address bar returns to the page on which the user has stayed.
    await page.waitForURL(/productEdit/)
  }
  // Only the draw is set after the reload, yet saving succeeds below, so the fields filled in
  // before must have survived it.
  await page.reload()
  await page.getByRole('button', { name: '抽奖/直购标识设置' }).tap()
  await page.getByRole('radio', { name: '直购（无抽奖）' }).tap()
  await button(page, '确定').tap()

  // The product is stored, but the client does not hear of it. It must still report success, and
  // the list further down must hold the name once.
  await during(page, 'drop=app/product/save', async () => {
    await button(page, '确认并继续添加').tap()
    await page.getByText('新增商品成功！').waitFor()
  })
  // The form is emptied for the next product, and the page is back at its top.
  await expect.poll(() => page.getByLabel('商品名称').inputValue()).toBe('')
  expect(await page.evaluate(() => scrollY)).toBe(0)
  // An empty form has nothing to lose, so this time leaving works without a question.
  await button(page, '返回').tap()
  await page.waitForURL(/productManage/)
  await openRoute(page, '/productSort?id=0')
  await expect.poll(() => page.getByText('手打虾滑').count()).toBe(1)

  // The new product has no place in the order yet, and can be moved all the same.
  const place = async () => (await page.locator('[data-row] b').allInnerTexts()).indexOf('手打虾滑')
  const before = await place()
  await button(page, '移动手打虾滑').focus()
  // Sorts by keyboard: Enter picks the row up, the arrow moves it down by one, and Enter puts it
  // down. From index 4 it must come to 5.
  for (const key of ['Enter', 'ArrowDown', 'Enter']) await page.keyboard.press(key)
  await expect.poll(place).toBe(before + 1)
})

test('the first class of a shop is made on the way to its first product, which is sold without end until it is counted', async () => {
  const { page } = await openCounter('/productEdit', 'xiaolu')
  await page.getByLabel('商品名称').fill('芒果班戟')
  await page.getByRole('button', { name: '商品分类' }).tap()
  const choice = sheet(page, '选择所属分类')
  await button(choice, '新增分类').tap()
  const classes = sheet(page, '商品分类')
  for (const name of ['甜品', '饮品']) {
    await classes.getByLabel('分类名称').fill(name)
    await button(classes, '新增分类').tap()
    await button(classes, `编辑${name}`).waitFor()
  }
  await button(classes, '关闭').tap()
  // The new classes are already ticked. This tap takes the second one out again, so that only the
  // first is left for the button's text below.
  await choice.getByRole('checkbox', { name: '饮品', checked: true }).tap()
  await shot(page, 'editor-classes')
  await button(choice, '确定').tap()
  await page.getByRole('button', { name: /^商品分类.*甜品$/ }).waitFor()
  // Making classes in the sheets must not cost the user what he had typed before.
  expect(await page.getByLabel('商品名称').inputValue()).toBe('芒果班戟')

  const specs = sheet(page, '规格设置')
  // Saves the same specification with another stock and returns the last cell of its row, which
  // shows that stock.
  const count = async (stock: string) => {
    await page.getByRole('button', { name: '规格设置' }).tap()
    await specs.getByLabel('库存').fill(stock)
    for (const [field, text] of Object.entries({ 规格名称: '一盒', 零售价: '38', 团购价: '28' })) await specs.getByLabel(field).fill(text)
    await button(specs, '保存').tap()
    await specs.waitFor({ state: 'hidden' })
    return page.getByRole('row', { name: '一盒' }).first().getByRole('cell').last().innerText()
  }
  // The calls run one after the other on the same specification. An empty field means no limit,
  // while 0 is a real count and must not be taken for empty; the last call shows that a count can
  // be removed again.
  expect([await count(''), await count('0'), await count('12'), await count('')]).toEqual(['不限', '0', '12', '不限'])
})

test('of a product on sale each part is saved at once, and stands there once', async () => {
  const { page } = await openCounter()
  await openRoute(page, '/productEdit?id=20001')
  await page.getByRole('button', { name: '规格设置' }).tap()
  await shot(page, 'editor-stored-specs')
  const specs = sheet(page, '规格设置')
  await button(specs, '增加一条').tap()
  await specs.getByLabel('规格名称').first().fill('四人餐')
  await specs.getByLabel('零售价').first().fill('398')
  await specs.getByLabel('团购价').first().fill('268')
  // The new row is stored, but its answer is lost, so the user sees an error and saves again.
  // After the reload the row must be there once.
  await during(page, 'drop=app/productDetail/saveBatch', async () => {
    await button(specs, '保存').tap()
    await button(page, '知道了').tap()
  })
  await button(specs, '保存').tap()
  await specs.waitFor({ state: 'hidden' })
  await page.reload()
  await page.getByRole('cell', { name: '四人餐' }).waitFor()
  expect(await page.getByRole('cell', { name: '四人餐' }).count()).toBe(1)
  // The button turns into its opposite when the change has been made.
  await button(page, '下架四人餐').tap()
  await button(page, '上架四人餐').waitFor()
  await shot(page, 'editor-stored')

  // Meanwhile a colleague gives it another price and a second class, and takes it off the shelf.
  const { page: other } = await openCounter('/productEdit?id=20001')
  // Both open the sheet before either saves, so both start from the same old values.
  for (const counter of [page, other]) await counter.getByRole('button', { name: '规格设置' }).tap()
  await sheet(other, '规格设置').getByLabel('团购价').first().fill('99.5')
  await specs.getByLabel('库存').first().fill('7')
  // The colleague saves the price first, then this page saves its stock, still showing the old
  // price. The row must end with both, 99.5 and 7, so the second save may not write back what its
  // user has not touched.
  for (const counter of [other, page]) {
    await button(sheet(counter, '规格设置'), '保存').tap()
    await sheet(counter, '规格设置').waitFor({ state: 'hidden' })
  }
  await page.getByRole('row', { name: /99\.5.* 7$/ }).waitFor()
  await other.getByRole('button', { name: '商品分类' }).tap()
  await sheet(other, '选择所属分类').getByRole('checkbox', { name: '锅底' }).tap()
  await button(sheet(other, '选择所属分类'), '确定').tap()
  await other.getByRole('checkbox', { name: '是否下架' }).tap()
  await button(other, '确认保存').tap()
  await other.getByText('修改商品成功！').waitFor()
  // The typed name has to outlive the reload and then be saved alone, without undoing the
  // colleague's class and shelf setting.
  await page.getByLabel('商品名称').fill('双人火锅套餐')
  await page.reload()
  await button(page, '确认保存').tap()
  await page.getByText('修改商品成功！').waitFor()
  // Saving leaves the editor. Waiting for that makes the next line open it afresh, with the stored
  // values.
  await page.getByRole('heading', { name: '编辑商品' }).waitFor({ state: 'hidden' })
  await openRoute(page, '/productEdit?id=20001')
  await page.getByRole('checkbox', { name: '是否下架', checked: true }).waitFor()
  await page.getByRole('button', { name: /^商品分类.*锅底/ }).waitFor()
  expect(await page.getByLabel('商品名称').inputValue()).toBe('双人火锅套餐')
})

test('grades are added and taken out while customers play for them, and two stay', async () => {
  const { page } = await openCounter()
  await openRoute(page, '/productEdit?id=20001')
  await page.getByRole('button', { name: '抽奖设置' }).tap()
  await page.getByRole('radio', { name: '多等级抽奖' }).tap()
  await button(page, '下一步').tap()
  const draw = sheet(page, '现金红包抽奖设置')
  const grade = async (name: string, count: string, amount: string) => {
    await draw.getByLabel(`${name}人数`).fill(count)
    await draw.getByLabel(`${name}金额`).fill(amount)
  }
  await grade('一等奖', '1', '88')
  await button(draw, '继续添加下一等级抽奖').tap()
  await grade('二等奖', '6', '10')
  // The draw is saved, but the answer is lost.
  await during(page, 'drop=app/spell/insert', async () => {
    await button(draw, '确定').tap()
    await draw.waitFor({ state: 'hidden' })
  })
  const tile = page.getByRole('button', { name: '多等级抽奖' }).first()
  // Although the answer was lost, the tile must open the stored draw. If the next save made a new
  // one instead, the count of tiles at the end would be 2.
  await tile.tap()
  await button(draw, '继续添加下一等级抽奖').tap()
  await grade('三等奖', '20', '0.29')
  await button(draw, '确定').tap()
  await draw.waitFor({ state: 'hidden' })
  // The winners of the three grades: 1 + 6 + 20.
  await page.getByRole('button', { name: '27人' }).tap()

  await button(draw, '删除二等奖').tap()
  await button(page.locator('.van-dialog'), '确定').tap()
  await page.getByText('删除成功！').waitFor()
  // The third grade has moved up into the second place, which its amount of 0.29 proves.
  expect(await draw.getByLabel('二等奖金额').inputValue()).toBe('0.29')
  // Two grades are left now, the fewest allowed, so this one has to stay.
  await button(draw, '删除一等奖').tap()
  await page.getByText('至少设置两个抽奖等级！').waitFor()
  await shot(page, 'editor-grades')
  await page.reload()
  // After the deletion 1 + 20 winners remain, read from the server again.
  await page.getByRole('button', { name: '21人' }).waitFor()
  expect(await tile.count()).toBe(1)
})

test('who buys shopping coins can win a dish of the shop', async () => {
  const { counter, customer } = await openShop('/productEdit')
  await customer.emulateMedia({ reducedMotion: 'reduce' })
  await fillIn(counter, '一元购币')
  await button(counter, '以虚拟商品购买').tap()
  await counter.getByLabel('购物币数额').fill('1')
  await counter.getByRole('button', { name: '抽奖设置' }).tap()
  await button(counter, '下一步').tap()
  const draw = sheet(counter, '现金红包抽奖设置')
  // Both prizes are set to the same dish, so the customer's win shows that dish whichever of the
  // two he draws.
  for (const prize of ['大奖', '小奖']) {
    const fields = draw.getByRole('region', { name: prize })
    await fields.getByLabel(`${prize}人数`).fill('1')
    await fields.getByRole('combobox').tap()
    await fields.getByRole('option', { name: '抽中的菜品' }).tap()
    await button(fields, `暂未选择菜品，点击选择${prize}菜品`).tap()
    // Climbs from the dish's name to the nearest element that contains a button. The ancestor axis
    // counts from the inside out, so [1] is the closest one, the dish's own row.
    const dish = sheet(counter, '选择菜品').getByText('手打牛肉丸').locator('xpath=ancestor::*[.//button][1]')
    await button(dish, '选择').tap()
    await button(fields, '变更菜品：手打牛肉丸').waitFor()
  }
  await shot(counter, 'editor-dish')
  await button(draw, '确定').tap()
  await button(counter, '确认保存').tap()
  await counter.getByText('新增商品成功！').waitFor()

  await openRoute(customer, '/lifeList?id=101')
  await customer.getByText('一元购币').first().tap()
  await customer.waitForURL(/spxiangq/)
  await chooseSpecs(customer)
  await customer.waitForURL(/#\/toddxq\?payno=\w+/)
  await pay(customer)
  await customer.getByText('手打牛肉丸').first().waitFor()
  await shot(customer, 'editor-dish-won')
})

test('a draw that was accepted stands in the editor with its id, although it can not be read again', async () => {
  const { page } = await openCounter('/productEdit?id=20001')
  await page.getByRole('button', { name: '抽奖设置' }).tap()
  await page.getByRole('radio', { name: '即时开奖' }).tap()
  await button(page, '下一步').tap()
  const draw = sheet(page, '现金红包抽奖设置')
  for (const prize of ['大奖', '小奖']) {
    await draw.getByLabel(`${prize}人数`).fill('7')
    await draw.getByLabel(`${prize}红包`).fill('1')
  }
  await during(page, /no such address/, async () => {
    // Reading the product fails only once the draw is being saved, not before.
    await page.route(/spell\/insert/, async route => {
      await page.route(/product\/selectInfo/, read => read.abort())
      await route.continue()
    })
    await button(draw, '确定').tap()
    await draw.waitFor({ state: 'hidden' })
  })
  // 7 + 7 winners, shown from what was sent, since the product can't be read at this point.
  await page.getByRole('button', { name: '14人' }).tap()
  // Changing one count makes 8 + 7 = 15. That this replaces the tile with 14, instead of adding
  // another, shows that the editor knew the id of the accepted draw.
  await draw.getByLabel('大奖人数').fill('8')
  await button(draw, '确定').tap()
  await draw.waitFor({ state: 'hidden' })
  await page.reload()
  await page.getByRole('button', { name: '15人' }).waitFor()
  expect(await page.getByRole('button', { name: '14人' }).count()).toBe(0)
})

test('a draw that another phone has changed meanwhile is shown, not overwritten', async () => {
  const [page, other] = [await openCounter('/productEdit?id=20003'), await openCounter('/productEdit?id=20003')].map(({ page }) => page)
  const draw = sheet(page, '现金红包抽奖设置')
  const prize = draw.getByLabel('大奖红包')
  // Both phones have the old draw open before one of them saves.
  for (const phone of [page, other]) await phone.getByRole('button', { name: /^\d+人/ }).tap()
  await other.getByLabel('大奖红包').fill('77')
  await button(other, '确定').tap()
  await other.getByText('抽奖设置提交成功！').waitFor()

  // This save starts from a state that is no longer current, so it is refused, and the field then
  // shows the 77 of the other phone in place of 99.
  await prize.fill('99')
  await button(draw, '确定').tap()
  await page.getByText('该抽奖设置已在其他设备上修改').waitFor()
  await shot(page, 'editor-draw-changed')
  await button(page, '知道了').tap()
  await expect.poll(() => prize.inputValue()).toBe('77')

  // What he has saved himself is nobody else's change, although he never heard of it.
  await prize.fill('88')
  await during(page, /no such address/, async () => {
    await page.route(/spell\/update/, async route => {
      await page.route(/product\/selectInfo/, read => read.abort())
      // `fetch` lets the server store the change, and `abort` then hides the answer, so to the
      // page the save looks failed.
      await route.fetch()
      await route.abort()
    })
    await button(draw, '确定').tap()
    await button(page, '知道了').tap()
  })
  // The server holds 88 now, while the page last read 77. It must recognize 88 as its own earlier
  // attempt and let 89 through without the warning about another device.
  await prize.fill('89')
  await button(draw, '确定').tap()
  await draw.waitFor({ state: 'hidden' })
  await page.reload()
  await page.getByRole('button', { name: /^\d+人/ }).tap()
  expect(await prize.inputValue()).toBe('89')
})
