/*
 * Plays buyers who pay in a real browser, by balance, stored value, shopping coins, Alipay or
 * WeChat. Most tests place an order, let `openPayment` wait until the pay button is enabled, tap a
 * way and then the button, and take the address `#/pintuan?pno=` as the sign that the payment went
 * through. Amounts are read from the labels on the screen, so the tests check what the user sees.
 * The outside payment services are played by intercepted requests and by scripts that run before
 * the page's own code.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { chooseSpecs, openAsBuyer, order } from './buyer'
import { button } from './user'

const owner = '13800132017'
/**
 * The feast is ordered only in the test of the coins: it has to cost more coins than the buyer
 * holds, or the offer to top up would not appear.
 */
const [beer, feast] = [3008, 3002]
/**
 * The pattern is tied to the start only, because the label goes on with the amount that `price`
 * reads from it.
 */
const payButton = (page: Page) => page.getByRole('button', { name: /^立即支付/ })
const way = (page: Page, name: string) => page.getByRole('radio', { name })

/** The button can be pressed once the money is counted, and a way chosen. */
const isCounted = (page: Page) => page.getByRole('button', { name: /^立即支付/, disabled: false }).waitFor()
async function openPayment(page: Page) {
  await button(page, '提交订单').tap()
  await isCounted(page)
}
/**
 * Takes the number behind the first ￥ in the label, so "￥12.50" gives 12.5. A label without an
 * amount makes `exec` return null, and the test stops here instead of comparing NaN.
 */
const cash = async (page: Page) => Number(/￥([\d.]+)/.exec((await way(page, '余额支付').textContent())!)![1])
const price = async (page: Page) => Number(/￥([\d.]+)/.exec((await payButton(page).textContent())!)![1])

test('the balance pays an order once: with a lost answer, with impatient taps, and in two tabs', async () => {
  const app = await openAsBuyer()
  const { page } = app
  // What the balance should be at the next order. It is undefined in the first round, when there
  // is nothing to compare yet.
  let left: number | undefined

  // Each call also checks the payment before it. With 100 held and a price of 8, `left` becomes
  // 92, and the next call must find 92 on the page; a second charge would show 84. `toBeCloseTo`
  // allows for the rounding of decimal fractions.
  async function choose() {
    await order(page, beer)
    await openPayment(page)
    const held = await cash(page)
    if (left !== undefined) expect(held).toBeCloseTo(left)
    left = held - (await price(page))
    await way(page, '余额支付').tap()
  }

  await choose()
  await shot(page, 'payment')
  await during(app, 'drop=app/pay/getPayPreInfo', async () => {
    // The second click comes while the first payment is under way. That it costs nothing shows
    // only in the balance that the next `choose` reads.
    await payButton(page).dblclick()
    await page.waitForURL(/#\/pintuan\?pno=/)
  })

  await choose()
  // The new tab belongs to the same context, so it shares the storage and the login of the first,
  // and it opens the same order.
  const other = await page.context().newPage()
  await other.goto(page.url())
  await openPayment(other)
  await way(other, '余额支付').tap()
  await payButton(other).tap()
  await other.waitForURL(/#\/pintuan\?pno=/)
  await other.close()
  // This tab still offers the order as unpaid. Its button must lead to the paid order without
  // taking the money again.
  await payButton(page).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)

  // Nothing is paid in this round. It is here for its check of the balance after the payment in
  // two tabs.
  await choose()
})

test('while the money is on its way, back leaves neither the payment nor the page', async () => {
  const app = await openAsBuyer()
  const { page } = app
  await order(page, beer)
  await openPayment(page)
  await way(page, '余额支付').tap()
  await during(app, 'slow=2000,app/pay/getPayPreInfo', async () => {
    // The wait starts before the tap, so that the request can't slip by. Awaiting it before going
    // back makes sure that the payment is on its way, while its answer is held up for 2000 ms.
    const asked = page.waitForRequest(/getPayPreInfo/)
    await payButton(page).tap()
    await asked
    await page.evaluate('history.back()')
    await page.getByText('支付进行中......').waitFor()
    await page.waitForURL(/#\/pintuan\?pno=/)
  })
})

test('without WeChat or Alipay the user is told so, and can pay another way', async () => {
  const { page } = await openAsBuyer()
  await order(page, beer)
  await openPayment(page)
  await expect.poll(() => page.getByRole('radio').count()).toBe(4)
  // No way has been tapped yet, so this tries the one that is chosen beforehand; the message below
  // shows that it is Alipay.
  await payButton(page).tap()
  await page.getByText('支付宝支付暂时无法使用，请选择其他支付方式').waitFor()
  await button(page, '知道了').tap()
  await way(page, '会员储值').tap()
  await payButton(page).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
})

test('who comes back from Alipay’s site stands before his paid order', async () => {
  const { page } = await openAsBuyer('/', { local: 'providers' })
  await order(page, beer)
  const site = page.url().split('#')[0]
  // Plays the payment site. It reads the order's number from the posted form and reports the
  // payment to the server before it sends the browser back, so the order is already paid when
  // `#/payResult` opens.
  await page.route('https://alipay.example/pay', async route => {
    const prepayid = new URLSearchParams(route.request().postData()!).get('out_trade_no')
    await page.context().request.post(`${site}spell/app/pay/notify`, { data: { prepayid } })
    await route.fulfill({ contentType: 'text/html', body: `<script>location.replace('${site}#/payResult')</script>` })
  })
  await openPayment(page)
  await way(page, '支付宝支付').tap()
  await payButton(page).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
})

/** WeChat's own browser: it takes the money, and tells the server. */
const wechat = `
  Object.defineProperty(navigator, 'userAgent', { value: navigator.userAgent + ' MicroMessenger/8.0' })
  window.WeixinJSBridge = {
    async invoke(call, { paySign: prepayid }, answer) {
      if (call !== 'getBrandWCPayRequest') return
      const body = JSON.stringify({ prepayid })
      await fetch('/spell/app/pay/notify', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
      answer({ err_msg: 'get_brand_wcpay_request:ok' })
    },
  }`

test('missing coins are bought on the way, and pay the order by themselves', async () => {
  const { page } = await openAsBuyer('/', { local: 'providers' })
  await page.route(/jweixin/, route => route.abort())
  await page.route(/QuerySysInfo/, async route => {
    // The real settings pass through with one entry taken out, so the rest of the page works as
    // usual.
    const answer = await (await route.fetch()).json()
    const data = answer.data.filter(({ param }: { param: string }) => param !== 'wxPayMode')
    await route.fulfill({ json: { ...answer, data } })
  })
  // An init script takes effect only when a document loads, hence the reload before the order.
  await page.addInitScript(wechat)
  await page.reload()
  await order(page, feast)
  await openPayment(page)
  await way(page, '购物币支付').tap()
  const [, missing] = /充值 ([\d.]+) 枚/.exec((await page.getByText(/^充值 [\d.]+ 枚/).textContent())!)!
  await shot(page, 'coins-missing')
  // The label has two decimals: 12.5 coins are offered as "￥12.50", one yuan for a coin.
  const buyCoins = button(page, `立即充值 ￥${Number(missing).toFixed(2)} 并完成支付`)
  await page.getByRole('radio', { name: '支付宝', exact: true }).tap()
  await buyCoins.tap()
  await page.getByText('由于微信生态限制').waitFor()
  await shot(page, 'no-alipay')
  await page.keyboard.press('Escape')
  await page.getByRole('radio', { name: '微信支付', exact: true }).tap()
  // A single tap has to do both, buy the coins and pay the order, for nothing else is pressed
  // before the order page appears.
  await buyCoins.tap()
  await page.waitForURL(/#\/pintuan\?pno=/)

  await order(page, beer)
  await openPayment(page)
  // Zero coins are left: just the number that was short has been bought, and the order has used
  // them up.
  expect(await way(page, '购物币支付').textContent()).toContain('可用购物币: 0.00 枚')
})

const jsSdk = `window.wx = { config() {}, ready: done => done(), error() {}, chooseWXPay: ({ success }) => success() }`
const paid = { appId: 'wx1', timeStamp: '1', nonceStr: 'a', package: 'prepay_id=1', paySign: 'b' }

test('after a payment for another page the user returns there, and never to a stranger’s site', async () => {
  const { page } = await openApp()
  const site = page.url().split('#')[0]
  await page.route(/jweixin/, route => route.fulfill({ contentType: 'text/javascript', body: jsSdk }))
  await page.addInitScript(wechat)
  // The end of the key, P1, is the `oid` in the addresses below.
  await page.evaluate(order => localStorage.setItem('QZV_WXP_P1', order), JSON.stringify(paid))
  for (const [address, landing] of [
    [`${site}#/shoplist`, `${site}#/shoplist`],
    ['https://evil.example/', `${site}#/`],
    ['javascript:alert(1)', `${site}#/`],
  ]) {
    // The random query makes the address differ in more than its hash. Otherwise the browser would
    // only change the route, without loading the document and running the init script again.
    await page.goto(`${site}?${Math.random()}#/wxpay?oid=P1&rect=${encodeURIComponent(address)}`)
    await page.getByText('支付成功！').waitFor()
    await page.waitForURL(landing)
  }
  await page.goto(`${site}?1#/payResult`)
  await page.getByText('无效订单号！').waitFor()
  await page.waitForURL(`${site}?1#/`)
})

test('a table orders first and pays its bill at the end, a member at his price', async () => {
  const { page } = await openAsBuyer('/spxiangq?gid=3001&tbn=8&ts=1')
  await chooseSpecs(page)
  await button(page, '3').tap()
  await button(page, '确定').tap()
  await page.waitForURL(/#\/extPayOrder/)
  await shot(page, 'table-order')
  await button(page, '提交订单').tap()
  await page.waitForURL(/#\/toddxq\?payno=\w+/)
  await page.getByText('8桌（3人）').waitFor()
  await button(page, '支付买单').tap()
  await isCounted(page)
  const total = await price(page)
  await way(page, '会员储值').tap()
  // The member's price applies once the stored value is chosen: a bill of 100 drops to 90.
  expect(await price(page)).toBeCloseTo(total * 0.9)
  await payButton(page).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)
})

test('an order that a member has free takes its limit off, once', async () => {
  const { page } = await openAsBuyer('/', { user: owner })
  await order(page, 3001)
  await button(page, '使用免单').tap()
  await page.getByText('免单', { exact: true }).waitFor()
  await openPayment(page)
  await way(page, '会员储值').tap()
  // The free order lifts the limit but not the whole price: 28 remain to be paid.
  expect(await price(page)).toBe(28)
  await payButton(page).tap()
  await page.waitForURL(/#\/pintuan\?pno=/)

  await order(page, 3001)
  // Waiting for this text first makes sure that the order is on the screen. Otherwise the count of
  // 0 below could be taken from an empty page.
  await page.getByText('已优惠').waitFor()
  expect(await page.getByText('免单', { exact: true }).count()).toBe(0)
})
