/*
 * Drives the shop list, the search page, a list of group buys, the favourites and the rankings in
 * a browser page, and checks what the user reads there. Each test opens its own page with openApp
 * or openAsBuyer and then walks through it tap by tap, so the steps can't be put in another order.
 * The small helpers look at the page anew on each call, which lets expect.poll repeat them until a
 * list has settled. Steps that need slow or refused answers stand inside the callback of during;
 * what follows it counts on normal answers again.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { button, keepPlace, leaveBy, openRoute } from './user'

const haianCheng = { latitude: 22.5186, longitude: 113.9355 }
/**
 * Doesn't wait: it gives the names that stand there at this moment, or an empty array. Poll it
 * wherever the list is still to change.
 */
const names = (page: Page) => page.getByRole('heading', { level: 3 }).allInnerTexts()
const place = (page: Page) => page.evaluate(() => scrollY)
/**
 * The label of this button is the order now in use, so the pattern has to fit them all. Without
 * first() playwright throws as soon as two buttons match.
 */
const sort = (page: Page) => page.getByRole('button', { name: /优先|排序|数量/ }).first()
const box = (page: Page) => page.getByPlaceholder('请输入搜索关键词')

test('shops of a type and a word: back from one of them, and after a reload, the user finds what he has looked for', async () => {
  const app = await openApp('/shoplist', { height: 568 })
  const { page } = app
  await button(page, '拒绝').tap()
  await button(page, '简餐快餐').tap()
  await expect.poll(() => names(page)).toHaveLength(3)
  await box(page).fill('十分钟')
  await expect.poll(() => names(page)).toEqual(['一勺盖饭'])
  // Emptying the word must leave the type in force: three shops again, not the whole list.
  await box(page).fill('')
  await expect.poll(() => names(page)).toHaveLength(3)
  const found = await names(page)
  const shop = page.getByRole('heading', { name: found[2] })
  await shop.scrollIntoViewIfNeeded()
  await shot(page, 'shoplist-type')

  const left = await leaveBy(shop)
  // At a place of 0 the check after going back would pass even if nothing had been restored.
  expect(left).toBeGreaterThan(0)
  await page.waitForURL('**/#/lifeList?id=*')
  await during(app, 'slow=3000', async () => {
    await page.goBack()
    await expect.poll(() => place(page)).toBe(left)
    // Read once, without polling: when the place is back, the same three shops must already stand
    // there, although answers are slow.
    expect(await names(page)).toEqual(found)
  })
  await page.reload()
  await button(page, '拒绝').tap()
  await expect.poll(() => names(page)).toEqual(found)
  await button(page, '全部分类').tap()
  // The type alone gave three shops, so more than three shows that it no longer filters.
  await expect.poll(async () => (await names(page)).length).toBeGreaterThan(3)
})

test('without a place all pages come by popularity; once the user may be located the nearest come first', async () => {
  const { page } = await openApp('/shoplist', { local: 'rows=50' })
  // Sets the position, but the permission to read it follows much later in the test. Until then
  // the page has to do without.
  await page.context().setGeolocation(haianCheng)
  const asked: string[] = []
  page.on('request', request => void (request.url().includes('queryCompany') && asked.push(request.url())))
  await button(page, '拒绝').tap()
  await page.getByRole('heading', { level: 3 }).first().waitFor()
  expect(await sort(page).innerText()).toBe('综合排序')
  await expect
    .poll(async () => {
      // Each round of the poll scrolls on, so that further pages load until the end of the list is
      // in sight.
      await page.mouse.wheel(0, 5000)
      return page.getByText('暂无更多店铺~').isVisible()
    })
    .toBe(true)
  expect(asked.filter(url => /pIndex=[23]/.test(url)).every(url => url.includes('sField=heatSort'))).toBe(true)

  await page.evaluate(() => scrollTo(0, 0))
  const sortByDistance = async (answer: string) => {
    await sort(page).tap()
    await page.getByRole('menuitem', { name: '距离优先' }).tap()
    await button(page, answer).tap()
  }
  // A refusal must leave the order as it was, and the label with it.
  await sortByDistance('拒绝')
  expect(await sort(page).innerText()).toBe('综合排序')
  await page.context().grantPermissions(['geolocation'])
  await sortByDistance('同意并继续')
  await page.getByRole('heading', { name: '巷口老火锅（海岸城店）' }).first().waitFor()
  // The shop may already stand further down in the old order, so waiting for its heading isn't
  // enough: it has to become the first.
  await expect.poll(async () => (await names(page))[0]).toBe('巷口老火锅（海岸城店）')
  expect(await sort(page).innerText()).toBe('距离优先')
  await shot(page, 'shoplist-near')
})

test('a word is searched with Enter, once, and stands in the history', async () => {
  const { page } = await openApp('/search')
  // Both % and & have a meaning in an address. The word comes back whole only if it is encoded on
  // the way and decoded once.
  await box(page).fill('50% & 茶')
  await page.keyboard.press('Enter')
  await page.getByText('暂未搜索到店铺~').waitFor()
  expect(await box(page).inputValue()).toBe('50% & 茶')
  await button(page, '拒绝').tap()
  // The pause after typing must not open the results a second time.
  await page.waitForTimeout(700)
  // One step back must reach the search page. Had the results been opened twice, this step would
  // still end on them.
  await page.goBack()
  await button(page, '50% & 茶').waitFor()
  await shot(page, 'search')
  await button(page, '清空搜索历史').tap()
  await button(page, '确定').tap()
  await button(page, '50% & 茶').waitFor({ state: 'hidden' })
})

test('who types on while the results come loses no letter, and finds his word again behind a shop', async () => {
  const app = await openApp('/search')
  const { page } = app
  await page.getByRole('heading', { name: '全部分类' }).waitFor()
  await shot(page, 'search-empty')
  await during(app, 'slow=400', async () => {
    // Typing takes at least 6 × 220 ms for the Latin letters and 6 × 330 ms for the Chinese
    // characters, about 3.3 seconds, so results open and answers come in between the letters.
    await box(page).pressSequentially('hotpot', { delay: 220 })
    for (const letter of '火锅（海岸城') {
      // Puts the character in without key events, much as an input method does, so the page can't
      // rely on keydown to notice it.
      await page.keyboard.insertText(letter)
      await page.waitForTimeout(330)
    }
    await page.waitForURL('**/#/shoplist?**')
    expect(await box(page).inputValue()).toBe('hotpot火锅（海岸城')
    await page.getByText('暂未搜索到店铺~').waitFor()
    // The question where the user is must wait: it would take the focus while he types.
    await page.waitForTimeout(500)
    expect(await box(page).evaluate(input => input === document.activeElement)).toBe(true)
  })
  await keepPlace(page)
  await shot(page, 'search-nothing')
  await box(page).fill('火锅')
  await page.getByRole('heading', { name: '巷口老火锅（海岸城店）' }).waitFor()
  await shot(page, 'search-found')
  await page.getByRole('heading', { name: '巷口老火锅（海岸城店）' }).tap()
  await page.waitForURL('**/#/lifeList?id=*')
  await page.goBack()
  await page.getByRole('heading', { name: '巷口老火锅（海岸城店）' }).waitFor()
  expect(await box(page).inputValue()).toBe('火锅')
  // Coming back is not typing: focus in the field would raise the keyboard of a phone over the
  // results.
  expect(await box(page).evaluate(input => input === document.activeElement)).toBe(false)
  await button(page, '返回').first().tap()
  // Only whole words are remembered, not their beginnings.
  await button(page, '火锅').first().waitFor()
  expect(await button(page, 'h').count()).toBe(0)
})

test('a link leads to the shops with group buys for new users, which come two at a time', async () => {
  const { page } = await openApp(`/newPeopleSmackerGroup?mark=1&name=${encodeURIComponent('新人专享')}`)
  await button(page, '拒绝').tap()
  await page.getByRole('heading', { level: 1, name: '新人专享' }).waitFor()
  const end = page.getByText('已全部加载完成')
  // The comma expression scrolls first and then gives the visibility, so each round of the poll
  // moves the list on.
  await expect.poll(async () => (await page.mouse.wheel(0, 3000), end.isVisible())).toBe(true)
  await shot(page, 'group-shops')
  await page.getByRole('heading', { name: '手捣鸭屎香柠檬茶' }).tap()
  await page.waitForURL('**/#/spxiangq?gid=3010**')
})

test('a favourite is taken out where the server agrees', async () => {
  const app = await openAsBuyer()
  const { page } = app
  for (const gid of [3001, 3009]) {
    await openRoute(page, `/spxiangq?gid=${gid}`)
    await button(page, '收藏').tap()
    // Waits for the pressed state before the next route is opened; leaving earlier could cut off
    // the saving.
    await page.getByRole('button', { name: '收藏', pressed: true }).waitFor()
  }
  await openRoute(page, '/collecTion')
  await page.getByRole('heading', { name: '阿婆手工水饺馆' }).waitFor()
  await shot(page, 'favourite-shops')
  await button(page, '商品').tap()
  await expect.poll(() => names(page)).toHaveLength(2)
  // The first name is kept because the second checkbox is the one ticked below.
  const [kept] = await names(page)

  await button(page, '编辑').tap()
  await button(page, '取消收藏').tap()
  await page.getByText('未选择商品').waitFor()
  await page.getByRole('checkbox').nth(1).tap()
  await shot(page, 'favourites')
  await during(app, 'refuse=SaveFav', async () => {
    await button(page, '取消收藏').tap()
    await page.getByText('暂时无法办理').waitFor()
  })
  // After the refusal both products are still listed. The next tap removes the second without
  // choosing it again, so its tick has to survive the refusal.
  expect(await names(page)).toHaveLength(2)
  await button(page, '取消收藏').tap()
  await expect.poll(() => names(page)).toEqual([kept])
  // Only a list loaded afresh shows that the product is gone from the server too, and not just
  // from the screen.
  await page.reload()
  await button(page, '商品').tap()
  await expect.poll(() => names(page)).toEqual([kept])
})

test('a ranking shows the user his own place, and past periods lie above the current ones', async () => {
  const { page } = await openAsBuyer('/pinkewang')
  await page.getByText('排名：').first().waitFor()
  await button(page, '拼次数').tap()
  await page.getByText('抽奖(次)').waitFor()
  await button(page, '排名，顺序').tap()
  // The name of the button tells the direction now in use, so it changes with the tap.
  await button(page, '排名，倒序').waitFor()
  await shot(page, 'ranking')

  // What the server doesn't say is no rank.
  await during(page, 'refuse=ranking/userRanking', async () => {
    await openRoute(page, '/shopSortList?id=101')
    await button(page, '没有获取到您的排名，点击重试').waitFor()
  })
  // Outside during the request is answered again, and the same button now brings the user's own
  // row.
  await button(page, '没有获取到您的排名，点击重试').tap()
  const own = page.getByRole('button', { name: /林小鹿/ }).first()
  await own.waitFor()
  await button(page, '往期回顾').tap()
  await page.getByText('月度排行榜').waitFor()
  await own.tap()
  await page.getByText('月度排行榜-冠军上榜次数').waitFor()
  await shot(page, 'ranking-honours')
  await page.goBack()
  // The past periods lie on top of the current ranking, so leaving them must uncover it rather
  // than leave the rankings.
  await button(page, '返回').tap()
  await button(page, '本月排行榜').waitFor()
})
