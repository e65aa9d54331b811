/*
 * Plays guests on phones from choosing goods to paying, against the running app. The helpers go in
 * order: chooseAtTable leaves a page on the extPayOrder route, orderAtTable goes on from there to
 * a toddxq route with a payno, and payNoOf reads that number. The tests cover a bill shared by two
 * guests, a first parcel that needs an address, and the ten minutes after which an unpaid order
 * lapses. The last one replaces WeChat's bridge with a stub and moves the clocks of server and
 * page together.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { shot } from './app'
import { chooseSpecs, openAsBuyer, order } from './buyer'
import { moveClock } from './clock'
import { button, openRoute } from './user'

const [hotpot, beer, rice] = [3001, 3008, 3063]
const payButton = (page: Page) => page.getByRole('button', { name: /^立即支付/ })
/**
 * Call it only once the address holds a payno: without one, exec gives null and the lookup throws.
 * \w+ ends at the next "&", so "payno=12ab&isws=1" gives "12ab".
 */
const payNoOf = (page: Page) => /payno=(\w+)/.exec(page.url())![1]

/**
 * Both guests come with the same tbn, and that puts their orders on one bill. It ends on the
 * extPayOrder page, where orderAtTable has to begin.
 */
async function chooseAtTable(page: Page, gid: number) {
  await openRoute(page, `/spxiangq?gid=${gid}&tbn=6&ts=1`)
  await chooseSpecs(page)
  await button(page, '3').tap()
  await button(page, '确定').tap()
  await page.waitForURL(/#\/extPayOrder/)
}
async function orderAtTable(page: Page) {
  await button(page, '提交订单').tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await button(page, '支付买单').waitFor()
}

test('two phones at a table: who pays pays for what the other has ordered, and the other hears of it', async () => {
  const [{ page }, { page: friend }] = [await openAsBuyer(), await openAsBuyer('/', { user: '13800131502' })]
  // Both guests begin before there is a bill, so neither sees one.
  await chooseAtTable(page, hotpot)
  await chooseAtTable(friend, beer)
  await orderAtTable(page)
  await page.getByText('下单成功，待付120元(已优惠8元)').waitFor()
  await orderAtTable(friend)
  // Equal numbers prove that the second order joined the first bill instead of opening another.
  expect(payNoOf(friend)).toBe(payNoOf(page))

  await button(page, '支付买单').tap()
  // After the first order 120 yuan were due. 138 shows that the friend's order, 18 more, has
  // reached this phone too.
  await payButton(page).getByText('138').waitFor()
  // The first guest already has the payment open, so the friend is told that one is in progress
  // instead of getting a second one.
  await button(friend, '支付买单').tap()
  await friend.getByText('支付进行中......').waitFor()
  await page.getByRole('radio', { name: '余额支付' }).tap()
  await payButton(page).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
  // On a slow machine the friend's phone has heard of it by itself, before he can go on ordering.
  void button(friend, '继续点单')
    .tap()
    .catch(() => undefined)
  // The friend has not paid, yet he must land on the same kind of page as the payer. This wait
  // decides; the tap before it may fail without harm.
  await friend.waitForURL(/#\/pintuan\?pno=/)
})

test('who buys his first parcel is led to his address book, and back to the payment', async () => {
  const { page } = await openAsBuyer(`/spxiangq?gid=${rice}`, { user: '13800136721' })
  await chooseSpecs(page)
  // Without a table in the link, the chosen specs lead straight to the order, not by way of
  // extPayOrder.
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  // This first attempt has no address to send to, so it ends in a question whose answer opens the
  // address book.
  await button(page, '提交订单').tap()
  await button(page, '确定').tap()
  await button(page, '添加收货地址').tap()
  await page.getByLabel('姓名').fill('王芳')
  await page.getByLabel('电话').fill('13912345678')
  // The button shows either a region that is already filled in or the request to choose one, so
  // the pattern takes both.
  await page.getByRole('button', { name: /广东省|请选择/ }).tap()
  await button(page, '福田区').tap()
  await page.getByLabel('详细地址').fill('深南大道1号')
  await button(page, '保存').tap()
  await page.getByRole('button', { name: /深南大道1号/ }).tap()
  await page.waitForURL(/#\/toddxq/)
  // The same button again: now that an address is chosen, the order goes through to the payment.
  await button(page, '提交订单').tap()
  await payButton(page).waitFor()
})

/** WeChat's own browser. It waits with the payment until the test says that the money is there. */
const wechat = `
  Object.defineProperty(navigator, 'userAgent', { value: navigator.userAgent + ' MicroMessenger/8.0' })
  window.WeixinJSBridge = {
    async invoke(call, { paySign: prepayid }, answer) {
      if (call !== 'getBrandWCPayRequest') return
      await new Promise(paid => (window.payInWechat = paid))
      const body = JSON.stringify({ prepayid })
      await fetch('/spell/app/pay/notify', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
      answer({ err_msg: 'get_brand_wcpay_request:ok' })
    },
  }`

test('after ten minutes an order is given up, but neither a table’s bill nor one whose money is on its way', async () => {
  const { page } = await openAsBuyer('/', { local: 'providers' })
  await page.route(/jweixin/, route => route.abort())
  // The real answer is fetched and passed on with one entry, wxPayMode, taken out. The other
  // settings stay as the server sent them.
  await page.route(/QuerySysInfo/, async route => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, data: answer.data.filter(({ param }: { param: string }) => param !== 'wxPayMode') } })
  })
  await page.addInitScript(wechat)
  // The routes and the init script work from the next load on, so without this reload the page
  // would go on with its own user agent and no bridge.
  await page.reload()
  /** Moves the clock of the server, which runs in this process, and that of the phone. */
  const pass = (minutes: number) => {
    moveClock(minutes * 60_000)
    // Playwright sends the function to the page as source text, which is why moveClock may not
    // refer to anything around it. Moving one clock alone would make server and phone disagree
    // about the time left.
    return page.evaluate(moveClock, minutes * 60_000)
  }
  const openFromList = async () => {
    await openRoute(page, '/myList?id=0')
    await page.getByRole('article').first().getByRole('button', { name: '去支付' }).tap()
    await page.waitForURL(/#\/toddxq\?payno=\w+&isws=1/)
  }

  await order(page, beer)
  await openFromList()
  // "09:5" stands for 09:50 to 09:59, so the countdown must have begun at ten minutes and only
  // seconds ago.
  await page.getByText(/^剩余支付时间：09:5/).waitFor()
  await shot(page, 'checkout')
  await pass(6)
  await button(page, '去支付').tap()
  await page.getByRole('radio', { name: '微信支付' }).tap()
  await payButton(page).tap()
  // The function exists once the bridge has been called, so from here on the payment is under way
  // and hangs until the test lets it go.
  await page.waitForFunction('window.payInWechat')
  // Six and six make twelve minutes, past the limit of ten, but the payment began after the first
  // six.
  await pass(6)
  await page.getByText('剩余支付时间：0:00').waitFor()
  // count() does not wait. Without this pause the check would pass before the page had a chance to
  // show the message.
  await page.waitForTimeout(1500)
  expect(await page.getByText('超过支付时限').count()).toBe(0)
  // Fulfils the promise in the stub, which then notifies the server and reports success to the
  // page.
  await page.evaluate('payInWechat()')
  await page.waitForURL(/#\/pintuan\?pno=/)

  await order(page, beer)
  await openFromList()
  await page.getByText(/^剩余支付时间：09:5/).waitFor()
  // The same order as before, but nobody has begun to pay, so eleven minutes end it and it leaves
  // the list.
  await pass(11)
  await page.getByText('对不起，该订单已经超过支付时限！').waitFor()
  await button(page, '知道了').tap()
  await page.getByText('暂无订单~').waitFor()

  await chooseAtTable(page, hotpot)
  await orderAtTable(page)
  // Eleven minutes again, this time for a bill at a table: it must still be in the list and
  // payable.
  await pass(11)
  await openFromList()
  await button(page, '支付买单').tap()
  await payButton(page).waitFor()
})
