/*
 * Follows a buyer's draws in a browser: the notice of a result he has not seen, the results of a
 * whole period, and a list that is long enough for paging. The first test places its own orders
 * and the second reads draws that are already there, both from the running server, while the last
 * puts made-up rows in place of the list's answers. Cards are articles found by their text, so a
 * test narrows them down before it taps.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { shot } from './app'
import { buy, openAsBuyer } from './buyer'
import { button, leaveBy, openRoute } from './user'

const noodles = 3015
const friend = '13800131502'
const cards = (page: Page) => page.getByRole('article')
const cardOf = (page: Page, text: string | RegExp) => cards(page).filter({ hasText: text })

test('who has won while he was away is told so once, and finds it among his draws', async () => {
  const [{ page }, { page: other }] = [await openAsBuyer(), await openAsBuyer('/', { user: friend })]
  const marks: string[] = []
  // Listens from before the purchase, so no mark is missed. `void` keeps the result of `push` from
  // becoming the listener's return value.
  page.on('request', request => void (request.url().includes('UpdateSpellOrder') && marks.push(request.url())))
  await buy(page, noodles)
  await page.getByText('待开奖').first().waitFor()
  await openRoute(page, '/myspelling')
  await button(page, '待开奖').tap()
  await cardOf(page, '老汤牛肉面').getByText('还差1人').waitFor()
  // The friend takes the last place while the first buyer looks at his list and not at the order,
  // so the result comes about unseen.
  await buy(other, noodles)
  // Else his phone goes on celebrating what he has won, at the cost of the one that is looked at.
  await other.close()

  await openRoute(page, '/mymine')
  await button(page, '去看看').tap()
  const news = cardOf(page, '老汤牛肉面')
  await news.getByText('待查看').waitFor()
  await shot(page, 'draws-unseen')
  await news.getByRole('link').tap()
  await page.getByText('已开奖1期').first().waitFor()
  await page.goBack()
  await news.getByText(/抽中(大奖|红包)/).waitFor()
  // One pattern in the array means exactly one request: a result never marked as seen fails here,
  // and so does one marked twice.
  expect(marks).toEqual([expect.stringMatching(/&id=\d+/)])

  await openRoute(page, '/')
  await openRoute(page, '/myspelling?lgt=1')
  await page.getByText('暂无记录~').waitFor()
  expect(marks).toHaveLength(1)
})

test('all draws of a period are open to who was in it, from his order and from the product', async () => {
  const { page } = await openAsBuyer('/myspelling')
  await shot(page, 'draws')
  await cardOf(page, '抽中红包').first().getByRole('link').tap()
  await button(page, '查看抽奖').tap()
  const results = page.getByRole('dialog', { name: '本商品抽奖结果已揭晓' })
  await results.getByText('本单').waitFor()
  await results.getByText(/^当前\d份已抽奖$/).waitFor()
  await shot(page, 'draws-period')
  await page.goBack()
  await results.waitFor({ state: 'hidden' })

  await openRoute(page, `/productGWList?gid=${noodles}`)
  await page
    .getByRole('button', { name: /^第\d+期抽奖/ })
    .last()
    .tap()
  await page.getByText(/^当前5份已抽奖$/).waitFor()
  await page.goBack()
  await page.getByText(/^已开奖\d+期$/).waitFor()
})

/** Answers 25 orders, ten to a page. The 20th was drawn at once, for each of its three pieces. */
async function manyDraws(route: Route) {
  const { searchParams } = new URL(route.request().url())
  const numbers = Array.from({ length: 25 }, (_, at) => at + 1)
  // Order 20 becomes the rows 201, 202 and 203, order 19 only 191, so ids stay distinct. That
  // makes 27 rows for 25 orders. The dot ends the number in the text: a search for "N2." does not
  // hit "N20.".
  const rows = numbers.flatMap(id =>
    (id === 20 ? [1, 2, 3] : [1]).map(piece => ({ id: id * 10 + piece, orderId: `N${id}.`, payNo: `P${id}` })),
  )
  // Page 3 starts at (3 - 1) * 10 = 20 and gets the last 7 rows. The pieces of order 20 stand at
  // 19, 20 and 21, so page 2 ends with one of them and page 3 begins with the other two. The list
  // has to join them across the border.
  const from = (Number(searchParams.get('pIndex')) - 1) * 10
  const data = rows.map(row => ({
    ...row,
    type: row.orderId === 'N20.' ? 14 : 12,
    pstatus: 2,
    ostatus: 1,
    productName: '商品',
    cnt: 5,
    totalNum: 5,
  }))
  await route.fulfill({ json: { rspCode: 0, data: data.slice(from, from + 10) } })
}

test('a list of three pages shows each draw once, and keeps its place', async () => {
  const { page } = await openAsBuyer()
  await page.route(/action=QueryOnlyOrder&/, manyDraws)
  await openRoute(page, '/myspelling?lgt=2')
  await cards(page).first().waitFor()
  const seen = new Map<string, number>()
  const isEnd = () =>
    page.evaluate(() => document.body.innerText.includes('已全部加载完成') && scrollY + innerHeight >= document.body.scrollHeight - 1)
  do {
    const numbers = (await cards(page).allInnerTexts()).flatMap(text => /N\d+/.exec(text)?.[0] ?? [])
    // Counts how often a number is on the page at this look. Setting a key again changes its count
    // but not its position in the Map, so the final comparison also checks the order.
    for (const number of numbers) seen.set(number, numbers.filter(other => other === number).length)
    await page.evaluate(() => scrollBy(0, 500))
    await page.waitForTimeout(100)
  } while (!(await isEnd()))
  expect([...seen]).toEqual(Array.from({ length: 25 }, (_, at) => [`N${at + 1}`, 1]))

  const draw = cardOf(page, 'N18.')
  const place = await leaveBy(draw.getByRole('link'))
  await page.getByRole('heading', { name: '订单详情' }).waitFor()
  await page.goBack()
  // A precision of -1 allows a difference of less than 5 pixels.
  await expect.poll(() => page.evaluate(() => scrollY)).toBeCloseTo(place, -1)
})
