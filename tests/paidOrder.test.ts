/*
 * Follows the page of a paid order: the wheel and its result, slow or silent servers, refunds,
 * handing over, gifts, a rest to pay and prizes that are sent. Chance and time are controlled from
 * here, with `luck` fixing what Math.random gives and a fake browser clock letting the time of a
 * draw pass quickly. Steps inside `during` with `drawing` see a draw that is not over yet; after
 * the block its result can come. Where a state is hard to reach by buying, the test writes the
 * server's answers itself.
 */
import type { Page } from 'playwright-core'
import { afterEach, expect, test, vi } from 'vitest'
import { during, shot, soon } from './app'
import { buy, chooseSpecs, openAsBuyer, order, pay } from './buyer'
import { button, openRoute } from './user'

const [tea, custard, hotpot, noodles, rice, walnuts] = [3009, 3042, 3001, 3015, 3063, 3064]
const friend = '13800131502'
/** Draws run in this process, so the tests can decide who wins. */
const luck = vi.spyOn(Math, 'random')
// The mock is shared by the whole file, so a fixed number would otherwise decide the draws of the
// next test too.
afterEach(() => void luck.mockReset())

const show = (page: Page) => page.getByRole('dialog', { name: '开奖结果' })
/**
 * Cuts the wheel short by tapping it while it turns. It needs a payment that has just led to a
 * draw, since it waits for the turning wheel first.
 */
async function skip(page: Page) {
  const wheel = show(page).getByText('高速旋转中')
  await soon(wheel)
  await wheel.tap()
}

/** With the clock in the test's hands, which skips the time that draws take. */
async function openPhone() {
  const { page } = await openAsBuyer()
  // Installed before anything is bought, so the timers of the order page run on this clock and
  // `runFor` can set them off.
  await page.clock.install()
  return page
}

test('the result of an instant draw is shown once, and the prize is in the order and in the purse', async () => {
  const page = await openPhone()
  // Math.random stays below 1, so this is close to its upper end. It brings the extra portion
  // here; other tests use 0, the lowest value.
  luck.mockReturnValue(0.999)
  await buy(page, custard)
  await skip(page)
  await show(page).getByText('姜撞奶一碗x1').waitFor()
  await shot(page, 'win')
  await button(page, '开心收下').tap()
  await page.getByText('已开奖1期').first().waitFor()
  await page.getByText('待核销 x 2').waitFor()
  await shot(page, 'paid-order')

  await page.reload()
  await page.getByText('已开奖1期').first().waitFor()
  // Gives a late dialog the time to open. The count after it looks only once and would otherwise
  // prove little.
  await page.clock.runFor(3000)
  expect(await show(page).count()).toBe(0)
})

test('while a draw is going on the wheel turns, and stops at what it brings', async () => {
  const page = await openPhone()
  await order(page, tea)
  await during(page, 'drawing', async () => {
    await pay(page)
    await show(page).getByText('等待开奖结果').waitFor()
  })
  // Outside the block the draw can finish, and the wheel that was left turning must stop at the
  // win without a reload.
  await soon(show(page).getByText('恭喜您抽中'))
  await button(page, '关闭').tap()
  await page.getByText('已开奖1期').first().waitFor()
})

test('a draw that takes too long is given up, and shows once it is over', async () => {
  const page = await openPhone()
  await order(page, tea)
  await during(page, 'drawing', async () => {
    await pay(page)
    await soon(show(page).getByText('获取开奖结果超时'))
    await button(page, '确定').tap()
    await show(page).waitFor({ state: 'hidden' })
    await page.getByText('待开奖').first().waitFor()
  })
  // The dialog was closed after the timeout, so it has to open again by itself once the result is
  // there.
  await soon(show(page).getByText('恭喜您抽中'))
})

test('who does not want to watch the wheel sees his order meanwhile, and his win when it is there', async () => {
  const page = await openPhone()
  await order(page, tea)
  await during(page, 'drawing', async () => {
    await pay(page)
    await show(page).getByText('等待开奖结果').waitFor()
    // Going back closes the wheel but stays on the order, which already shows what can be
    // collected.
    await page.goBack()
    await show(page).waitFor({ state: 'hidden' })
    await page.getByText('待核销 x 1').waitFor()
  })
  await soon(show(page).getByText('恭喜您抽中'))
})

test('whoever has paid hears soon that the server keeps silent, and need not wait for it', async () => {
  const page = await openPhone()
  const paid = { payNo: 'P1', orderId: 'D1', userId: 1028846, ostatus: 1, wxtype: 1, anum: 1 }
  let isSilent = true
  // A handler that neither answers nor aborts leaves the request open, which is how the server
  // keeps silent. The flag is read at each request, so the retry gets an answer as soon as it is
  // turned off.
  await page.route(/action=QueryOnlyOrder_new/, route => (isSilent ? undefined : route.fulfill({ json: { rspCode: 0, data: [paid] } })))
  // Set up before the page opens, because a request sent earlier than this would be missed. Time
  // runs on only after the request is out.
  const asked = page.waitForRequest(/action=QueryOnlyOrder_new/)
  await openRoute(page, '/pintuan?pno=P1')
  await asked
  await page.clock.runFor(8000)
  await page.getByText('服务器还没有答复').waitFor()
  isSilent = false
  await button(page, '点击重试').tap()
  await page.getByText('待核销 x 1').waitFor()
})

test('a period that fills while its buyer looks on is drawn before his eyes', async () => {
  const [page, { page: other }] = [await openPhone(), await openAsBuyer('/', { user: friend })]
  await buy(page, noodles)
  await page.getByText('待开奖').first().waitFor()
  await buy(other, noodles)
  // Nothing is tapped on the first phone after the friend has paid: the open order has to notice
  // the draw on its own.
  await soon(show(page))
})

test('who has not won the goods hears of no win, and reads first what he gets back', async () => {
  const page = await openPhone()
  // The two made-up answers belong together through the order id D1: this one tells the outcome of
  // the draw, the other the state of the order.
  const place = { orderId: 'D1', oid: 1, periodsid: 5, spellType: 8, pstatus: 2, isrdsm: 2, redmoneysm: 3, checked: 0 }
  const lost = {
    payNo: 'P1',
    orderId: 'D1',
    userId: 1028846,
    ostatus: 4,
    refundAmount: 36,
    linkNo: 11,
    spellType: 8,
    wxtype: 1,
    pstatus: 2,
  }
  await page.route(/action=QuerySpellOrder_new/, route => route.fulfill({ json: { rspCode: 0, data: { list: [place] } } }))
  await page.route(/action=QueryOnlyOrder_new/, route => route.fulfill({ json: { rspCode: 0, data: [lost] } }))
  await openRoute(page, '/pintuan?pno=P1')
  await page.getByText('全部退款').waitFor()
  // Compares the text of the whole page, since the order of the lines counts. The 36 comes from
  // `refundAmount` and the 3 from `redmoneysm`; either yen sign, or none, may stand before them.
  await expect
    .poll(() => page.locator('#app').innerText())
    .toMatch(/已开奖1期 未抽中商品\s+退购物费\s*￥?¥?\s*36\s+红包\s*￥?¥?\s*3\s+查看抽奖\s+已退款/)
  await page.clock.runFor(2500)
  expect(await show(page).count()).toBe(0)
})

test('what needs no code is handed over by the visit of its buyer, once its shop and its draw are known', async () => {
  const { page, errors } = await openAsBuyer()
  const paid = { payNo: 'P1', orderId: 'D1', userId: 1028846, companyId: 101, ostatus: 1, wxtype: 1, way: 71, anum: 1, wrQRCodeTag: 1 }
  const handed: unknown[] = []
  let draw = {}
  // Later spreads win. While nothing was handed over, the length 0 spreads to nothing and the
  // order stays at `ostatus` 1; after the first request it reads 2, with one piece collected.
  await page.route(/action=QueryOnlyOrder_new/, route =>
    route.fulfill({ json: { rspCode: 0, data: [{ ...paid, ...draw, ...(handed.length && { ostatus: 2, hxcnt: 1 }) }] } }),
  )
  await page.route(/action=QueryOrdersNew&/, route => route.fulfill({ json: { rspCode: 0, list: [paid] } }))
  await page.route(/app\/spell\/redeem/, route => {
    handed.push(route.request().postDataJSON())
    return route.fulfill({ json: { code: 0 } })
  })
  // With this request cut off the shop stays unknown, and the visit must not hand anything over,
  // though the order itself is paid.
  await page.route(/action=QueryCompany/, route => route.abort())
  await openRoute(page, '/pintuan?pno=P1')
  await page.getByText('下单成功，坐等开吃').waitFor()
  await page.clock.runFor(1500)
  expect(handed).toEqual([])

  await page.unroute(/action=QueryCompany/)
  // Now the shop can be asked, but the draw is still open, which must hold the order back as well.
  draw = { linkNo: 11, spellType: 14, pstatus: 0 }
  await page.reload()
  await show(page).getByText('等待开奖结果').waitFor()
  await page.clock.runFor(1500)
  expect(handed).toEqual([])
  // Only the answer changes, without a reload, so the page has to ask again by itself. The
  // expected array has one element, so two requests would not match.
  draw = { linkNo: 11, spellType: 14, pstatus: 2 }
  await expect.poll(() => handed).toMatchObject([{ payNo: 'P1', list: [{ orderId: 'D1', redeemQuantity: 1 }] }])
  // The aborted shop request was intended, so what has been collected is dropped. Emptying the
  // array in place also reaches others that hold it.
  errors.length = 0
})

test('a win is passed on as a picture; gifts have a code of their own', async () => {
  const page = await openPhone()
  await buy(page, hotpot, 1, '会员储值')
  await button(page, '精酿小麦啤酒500ml').tap()
  await page.getByAltText('赠品核销二维码').waitFor()
  await shot(page, 'gift-code')
  await page.goBack()
  await page.getByAltText('赠品核销二维码').waitFor({ state: 'hidden' })

  await buy(page, tea)
  await skip(page)
  await button(page, '转发朋友圈').tap()
  await page.getByAltText('分享图片').waitFor()
  await openRoute(page, '/')
})

test('who wins what he has paid a deposit for has the rest to pay, and pays it', async () => {
  const page = await openPhone()
  luck.mockReturnValue(0)
  await openRoute(page, `/spxiangq?gid=${rice}`)
  // The user buys the last two places, so the draw takes place.
  await chooseSpecs(page, 2)
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await pay(page)
  await show(page).waitFor()
  // The win leaves a second payment among the unpaid orders, for the 49.9 that the deposit did not
  // cover. It is paid through the same checkout.
  await openRoute(page, '/myList?id=0')
  const rests = page.getByRole('article').filter({ hasText: '五常稻花香大米5kg' })
  await rests.first().getByText('49.9').waitFor()
  await rests.first().getByRole('button', { name: '去支付' }).tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await pay(page)
  await page
    .locator('section', { has: page.getByRole('heading', { name: '实付金额' }) })
    .getByText('49.9')
    .first()
    .waitFor()
})

test('a prize that is sent goes where its winner says', async () => {
  const page = await openPhone()
  luck.mockReturnValue(0)
  await openRoute(page, `/spxiangq?gid=${walnuts}`)
  await chooseSpecs(page, 2)
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await pay(page)
  await skip(page)
  await show(page).getByRole('button', { name: '转发朋友圈' }).waitFor()
  await shot(page, 'sent-prize-won')
  // Closes the dialog, so that the address on the order beneath it can be changed.
  await page.goBack()
  await page.getByText('清华信息港').waitFor()
  await button(page, '修改地址').tap()
  await shot(page, 'sent-prize-address')
  await page
    .getByRole('button', { name: /西海明珠/ })
    .first()
    .tap()
  await page.waitForURL(/#\/pintuan/)
  await page.getByText('西海明珠').waitFor()
  await shot(page, 'sent-prize-changed')
  // The picked address must leave the link: a reload would save it again, whatever the user has chosen since.
  await expect.poll(() => page.url()).not.toContain('addrid')

  // Both of his places are in the period, though they share a number.
  await button(page, '查看抽奖').tap()
  await expect.poll(() => page.getByText('本单').count()).toBe(2)
})

test('shopping coins need no address and bring no parcel: they are there', async () => {
  const { page } = await openAsBuyer('/')
  // This test keeps the real clock, so it asks the page for less motion instead of skipping time.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await order(page, 3073)
  await page.getByText('商品总价').waitFor()
  // The total is awaited first, since the count does not wait and would be 0 on an empty page too.
  expect(await page.getByText('收货地址').count()).toBe(0)
  await pay(page)
  await button(page, '开心收下').tap()
  await page.waitForURL(/wallet/)
  await page.goBack()
  await page.getByRole('button', { name: '购物币已到账' }).tap()
  await page.waitForURL(/exchangeRecord/)
  await page.getByText('+1.00').first().waitFor()
})
