/*
 * Takes a buyer's orders through payment, collection, review and cancellation, and checks that a
 * long list stays complete and keeps its place. A card is recognised by its payment number, which
 * is read before a step moves the card to another tab and then serves to find it there. Two tests
 * run steps under `refuse` and `drop`, to see what the pages do when the server declines or its
 * answer gets lost. Two others work on the answers themselves, one inventing 120 payments and one
 * adding a second order to each real row.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { openAsBuyer, order } from './buyer'
import { openCounter } from './merchant'
import { button, leaveBy, openRoute, upload } from './user'

const [beer, milkTea] = [3008, 3009]
const cards = (page: Page) => page.locator('article')
const cardOf = (page: Page, text: string | RegExp) => cards(page).filter({ hasText: text })
/**
 * Reads the first card only, so the wanted order must be on top when this is called. The number
 * ends at the first character that is not a letter, digit or underscore; a card without one makes
 * the test fail here.
 */
const payNoOf = async (page: Page) => /支付号：(\w+)/.exec(await cards(page).first().innerText())![1]

test('an order leads from the list to its payment, over the counter, and to its review', async () => {
  const { page } = await openAsBuyer()
  await order(page, beer)
  await openRoute(page, '/myList?id=0&title=待支付')
  const unpaid = cardOf(page, '精酿小麦啤酒')
  await shot(page, 'orders-unpaid')
  await unpaid.getByRole('button', { name: '去支付' }).tap()
  await page.waitForURL(/#\/toddxq/)
  await button(page, '去支付').tap()
  await page.getByRole('radio', { name: '余额支付' }).tap()
  await page.getByRole('button', { name: /^立即支付/ }).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
  await page.goBack()
  // The list being gone back to is the one of unpaid orders, and the order just paid was its only
  // entry.
  await page.getByText('暂无订单~').waitFor()
  await button(page, '待收货/待使用').tap()
  const paid = cardOf(page, '精酿小麦啤酒').first()
  await paid.getByText('待核销').waitFor()

  await paid.getByRole('link').tap()
  await button(page, '再买一单').tap()
  await page.waitForURL(/#\/spxiangq/)
  await page.getByText('精酿小麦啤酒500ml').first().waitFor()
  // Two steps back, from the product to the order and from there to the list. Waiting for the
  // address in between keeps the second step from starting before the first is done.
  await page.goBack()
  await page.waitForURL(/#\/pintuan/)
  await page.goBack()
  await paid.waitFor()

  // The shop hands the order over, and its buyer writes a review.
  const payNo = await payNoOf(page)
  const { page: counter } = await openCounter()
  await openRoute(counter, `/writeoff?oid=${payNo}`)
  await button(counter, '确认核销').tap()
  await counter.getByText('核销成功！').waitFor()
  await button(page, '已完成').tap()
  await cardOf(page, payNo).getByRole('button', { name: '评价晒单' }).tap()
  await page.getByRole('radiogroup', { name: '商品评价' }).getByRole('radio', { name: '5星' }).check()
  await button(page, '提交').tap()
  await page.getByText(/评价红包0\.\d+元已放进钱包/).waitFor()
  await shot(page, 'review-packet')
  await button(page, '查看评论').tap()
  await page.goBack()
  // The same card now offers to show the review in place of writing one, and a single step back
  // from the review was enough to reach it.
  await cardOf(page, payNo).getByRole('button', { name: '查看评价' }).waitFor()
  await shot(page, 'orders-done')

  await openRoute(page, '/payforlist')
  await cards(page).first().getByText('直购余额支付').waitFor()
  await shot(page, 'payments')
})

test('an order is cancelled, unless the server keeps it', async () => {
  const app = await openAsBuyer()
  const { page } = app
  await order(page, milkTea)
  await openRoute(page, '/myList?id=0')
  const unpaid = cardOf(page, '桂花乌龙奶茶')
  // The card's button and the one that confirms have the same label, so the second is looked for
  // inside the dialog.
  const cancel = async () => {
    await unpaid.getByRole('button', { name: '取消订单' }).tap()
    await button(page.getByRole('dialog'), '取消订单').tap()
  }
  await unpaid.getByRole('button', { name: '取消订单' }).tap()
  await page.getByText('您确定取消订单吗？').waitFor()
  // Going back only closes the question. The order must survive this and the refusal that follows,
  // because each later attempt needs its card again.
  await page.goBack()
  await during(app, 'refuse=RemoveOrders', async () => {
    await cancel()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  // The answer is lost, so the list looks for itself whether the order is cancelled.
  await during(app, 'drop=RemoveOrders', async () => {
    await cancel()
    await page.getByText('暂无订单~').waitFor()
  })

  // The server keeps it. Neither its page nor its checkout takes it for paid.
  await button(page, '全部').first().tap()
  const cancelled = cardOf(page, '桂花乌龙奶茶').first()
  await cancelled.getByText('已取消').waitFor()
  await shot(page, 'orders-cancelled')
  const payNo = await payNoOf(page)
  await cancelled.getByRole('link').tap()
  await page.getByRole('heading', { name: '已取消' }).waitFor()
  await page.getByText('联系商家').waitFor()
  // `count` does not wait, so it would also be 0 on a page still loading. The heading and the
  // contact button are awaited first for that reason.
  expect(await page.getByAltText('核销二维码').or(page.getByText('等待开奖结果')).count()).toBe(0)
  await shot(page, 'order-cancelled')
  await openRoute(page, `/toddxq?payno=${payNo}`)
  await page.getByText('该订单已取消，或已超过支付时限！').waitFor()
})

test('a parcel that has come is reviewed with three pictures, and the shop’s guests answer', async () => {
  const app = await openAsBuyer('/myList?id=6')
  const { page } = app
  await button(page, '线上订单').tap()
  const parcel = cards(page).first()
  await parcel.getByText('待收货').waitFor()
  const payNo = await payNoOf(page)
  await parcel.getByRole('button', { name: '确认收货' }).tap()
  await page.getByText('确认收货操作成功！').waitFor()
  // Once received, the parcel no longer belongs in this tab. Its number was read beforehand, since
  // the first card may be another one by now.
  await expect.poll(() => cardOf(page, payNo).count()).toBe(0)

  await button(page, '已完成').tap()
  await button(page, '线上订单').tap()
  const done = cardOf(page, payNo)
  await done.getByRole('button', { name: '评价晒单' }).tap()
  await page.waitForURL(/#\/commentadd/)
  await button(page, '提交').tap()
  // Neither stars nor words have been given yet, so the form has to refuse.
  await page.getByRole('alert').getByText('评论内容为空！').waitFor()
  await page.getByRole('radiogroup', { name: '商品评价' }).getByRole('radio', { name: '4星' }).check()
  // Waiting for each picture before the next upload makes sure that all three are in, under the
  // numbers 1 to 3.
  for (const number of [1, 2, 3]) {
    await upload(button(page, '上传图片'))
    await button(page, `查看图片${number}`).waitFor()
  }
  await shot(page, 'review-form')
  // Stars and pictures outlive a reload, and so does a login in between.
  await page.reload()
  await button(page, '查看图片3').waitFor()

  // Leaving would lose the pictures, so the page asks. The focus stays inside the question, and Escape answers no, also from its buttons.
  await button(page, '返回').tap()
  const question = page.getByRole('dialog').filter({ hasText: '确定离开吗？' })
  await question.waitFor()
  // The third Tab comes round to the first button again, which shows that the focus goes in a
  // circle.
  for (const name of ['取消', '确定', '取消']) {
    await page.keyboard.press('Tab')
    expect(await button(question, name).evaluate(stop => stop === document.activeElement)).toBe(true)
  }
  await page.keyboard.press('Escape')
  await question.waitFor({ state: 'hidden' })

  await during(app, 'refuse=saveProductComment', async () => {
    await button(page, '提交').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  await during(app, 'drop=saveProductComment', async () => {
    // A double tap and a lost answer could each make the form save the review twice. It still has
    // to arrive at the one review.
    await button(page, '提交').dblclick()
    await button(page, '查看评论').tap()
  })

  // Stars without words get a text that says what they mean.
  await page.getByRole('paragraph').getByText('好', { exact: true }).waitFor()
  await expect.poll(() => page.getByRole('button', { name: /^评论图片/ }).count()).toBe(3)
  await page.getByLabel('回复').fill('包装很仔细')
  await button(page, '提交').tap()
  await page.getByRole('heading', { name: '1条回复' }).waitFor()
  expect(await page.getByLabel('回复').inputValue()).toBe('')
  await shot(page, 'review')

  // The whole text must be 13 digits. This number finds the review in the list of all reviews,
  // where other buyers' reviews stand too.
  const orderId = await page.getByText(/^\d{13}$/).innerText()
  await page.goBack()
  // The reload has made the list forget what it was narrowed down to.
  await button(page, '线上订单').tap()
  await done.getByRole('button', { name: '查看评价' }).waitFor()

  await openRoute(page, '/commentlist?lp=1')
  await button(page, '最新').tap()
  const own = cardOf(page, orderId)
  await own.getByRole('button', { name: '回复1' }).waitFor()
  await shot(page, 'reviews')
  // Were there two reviews of this order in the list, the locator would match two buttons, and
  // Playwright refuses to tap when it is not clear which one is meant.
  await own.getByRole('button', { name: '删除' }).tap()
  await button(page, '确定').tap()
  await own.waitFor({ state: 'hidden' })
})

/** A server with 120 unpaid payments. The 50th consists of two orders, the second of which is on the next page. */
function manyOrders() {
  // The numbers live as long as the returned handler, so a cancelled payment stays away from all
  // later answers. Each call of `manyOrders` starts again with the full 120.
  const userId = 1028846
  const numbers = Array.from({ length: 120 }, (_, at) => String(at + 1))
  const rowsOf = (payNo: string) =>
    (payNo === '50' ? ['50a', '50b'] : [payNo]).map(orderId => ({ payNo, orderId, userId, anum: 1, ostatus: 0 }))
  return async (route: Route) => {
    const { searchParams } = new URL(route.request().url())
    // Without `payNo` this is undefined and the filter below lets every payment through; otherwise
    // only the listed ones pass.
    const asked = searchParams.get('payNo')?.split(',')
    const size = Number(searchParams.get('pSize'))
    // The number must still be in the list: for one that is gone `indexOf` gives -1, and `splice`
    // would take out the last payment.
    if (searchParams.get('action') === 'RemoveOrders') numbers.splice(numbers.indexOf(asked![0]), 1)
    // Pages are cut from what is left, so a cancellation moves the later rows up. With a size of
    // 50, page 2 first begins with 50b, at index 50. Without payment 5 that index holds 51, and a
    // list that simply went on from its old first page would lack 50b.
    const from = (Number(searchParams.get('pIndex')) - 1) * size
    const rows = numbers.filter(payNo => !asked || asked.includes(payNo)).flatMap(rowsOf)
    // A request without `pSize` gives a size of 0 and gets details, with a product name and a
    // quantity for each order. One with a size gets a page of bare rows.
    const data = size ? rows.slice(from, from + size) : rows.map(row => ({ ...row, number: 1, productName: `商品${row.orderId}` }))
    // The same rows go out as `data` and as `list`, so one handler can serve requests that look
    // for them under either name.
    await route.fulfill({ json: { rspCode: 0, rspMsg: '', data, list: data } })
  }
}

test('a list of three pages keeps its place, and no order is missing or there twice after one was cancelled', async () => {
  const { page } = await openAsBuyer()
  await page.route(/QueryOnlyOrder_new|QueryOrders(Detail)?New|RemoveOrders/, manyOrders())
  await openRoute(page, '/myList?id=0&title=待支付')
  // The white space after the number matters: without it the pattern would also match 50 to 59.
  const fifth = cardOf(page, /支付号：5\s/)
  await fifth.getByRole('button', { name: '取消订单' }).tap()
  await button(page.getByRole('dialog'), '取消订单').tap()
  await fifth.waitFor({ state: 'hidden' })

  const seen: string[] = []
  const isEnd = () =>
    page.evaluate(() => document.body.innerText.includes('暂无更多订单') && scrollY + innerHeight >= document.body.scrollHeight - 1)
  // Looks before it scrolls, so the cards at the top count too. Numbers are noted in the order
  // they first appear, and payment 50 must show both its orders whenever it is in view.
  do {
    for (const text of await cards(page).allInnerTexts()) {
      const payNo = /支付号：(\w+)/.exec(text)![1]
      if (!seen.includes(payNo)) seen.push(payNo)
      if (payNo === '50') expect(text).toContain('共2件')
    }
    await page.evaluate(() => scrollBy(0, 500))
    await page.waitForTimeout(100)
  } while (!(await isEnd()))
  // That leaves 119 numbers, in their old order and with only the 5 missing.
  expect(seen).toEqual(Array.from({ length: 120 }, (_, at) => String(at + 1)).filter(payNo => payNo !== '5'))

  // The loop ended at the bottom, below the hundredth payment, so the page goes up again to bring
  // its card within reach.
  await page.evaluate(() => scrollBy(0, -3000))
  const hundredth = cardOf(page, /支付号：100\s/)
  const place = await leaveBy(hundredth.getByRole('link'))
  await page.getByRole('heading', { name: '订单详情' }).waitFor()
  await page.goBack()
  await expect.poll(() => page.evaluate(() => scrollY)).toBeCloseTo(place, -1)
})

test('what is left of a payment can be received after another part of it was paid back', async () => {
  const { page } = await openAsBuyer()
  // Lets the real server answer and then gives each row a twin with the same payment number, the
  // order id `<payNo>-2` and `ostatus` 4, which is the part paid back. The rows return under the
  // name they came with, `data` or `list`, as the page would not find them under the other.
  await page.route(/action=Query(OnlyOrder_new|OrdersNew)&/, async route => {
    const body = await (await route.fetch()).json()
    const rows: { payNo: string }[] = body.data ?? body.list
    const parts = rows.flatMap(row => [row, { ...row, orderId: `${row.payNo}-2`, ostatus: 4 }])
    return route.fulfill({ json: { ...body, [body.data ? 'data' : 'list']: parts } })
  })
  await openRoute(page, '/myList?id=6')
  await button(page, '线上订单').tap()
  // The payment now holds two orders in different states, and the button must still be offered for
  // the one that is left.
  await cards(page).first().getByRole('button', { name: '确认收货' }).tap()
  await page.getByText('确认收货操作成功！').waitFor()
})
