/*
 * Drives the wallet in a browser against the local server, from cash that is withdrawn to coins
 * that are bought at an outside provider. The withdrawal tests choose with `withWechat` how WeChat
 * behaves, and compare balances or counts of records with those read at the start. The coin tests
 * intercept the provider's address, take the order number from the posted form and report the
 * payment themselves, so they decide when the money arrives. Routes and clocks are set up before
 * the page that depends on them is loaded or opened.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot, soon } from './app'
import { openAsBuyer } from './buyer'
import { moveClock } from './clock'
import { button, openRoute } from './user'
import { withWechat } from './wechat'

/** The cash in the wallet. Motion is off, so the sum is shown at once. */
const cash = async (page: Page) => Number(/￥\s*([\d.]+)/.exec((await page.locator('.cash').textContent())!.replace(/\s/g, ''))![1])
/**
 * Reduced motion has to be set before the wallet opens, or `cash` could read a sum that is still
 * counting up. The poll waits until the balance has loaded, so the user must own more than zero.
 */
async function openWallet(page: Page) {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await openRoute(page, '/wallet-v2')
  await expect.poll(() => cash(page)).toBeGreaterThan(0)
}

test('cash is withdrawn once, after its seconds, and has its record', async () => {
  const { page } = await openAsBuyer()
  // The clock is installed before the wallet opens, so that the timers which the withdrawal starts
  // there run on it.
  await page.clock.install()
  await openWallet(page)
  const before = await cash(page)
  await button(page, '余额提现').tap()
  await page.getByText('请在禾木集APP中提现').waitFor()
  await shot(page, 'withdrawal-in-browser')

  await withWechat(page)
  await openRoute(page, '/wallet-v2')
  await button(page, '余额提现').tap()
  await page.getByLabel('提现金额').fill('999')
  await page.getByText('超额提示').waitFor()
  // The third decimal is cut off, not rounded up: 12.345 has to appear as 12.34 in the record and
  // in the balance.
  await page.getByLabel('提现金额').fill('12.345')
  // The double click stands for an impatient user. It must lead to a single withdrawal, which the
  // count of serial numbers below confirms.
  await button(page, '确认提现').dblclick()
  await page.getByRole('timer').waitFor()
  await soon(page.getByText('您已完成提现'))
  await shot(page, 'withdrawn')
  await button(page, '我知道了').tap()
  await page.getByText('提现明细').tap()
  await page.getByText('-¥12.34').waitFor()
  expect(await page.getByText('提现流水号').count()).toBe(1)
  await openWallet(page)
  // `toBeCloseTo` allows a difference below 0.005, which absorbs the rounding of floating point
  // numbers but would still notice a single cent.
  await expect.poll(() => cash(page)).toBeCloseTo(before - 12.34)
})

test('a way that the platform has switched off is not offered, and while it pays nothing out no money leaves', async () => {
  const { page } = await openAsBuyer()
  // The list of ways names only `zfb`, so WeChat must be missing from the choices. The pause is
  // one string of start, end and message, joined by "~", and its message is what the user gets to
  // read.
  const switchedOff = [
    { param: 'withdrawTypeList', remarks: JSON.stringify([{ way: 'zfb', name: '支付宝', enabled: 1 }]) },
    { param: 'dtLimitCashOut', remarks: '2026-01-01 00:00:00~2099-01-01 00:00:00~银行维护，明天恢复提现' },
  ]
  // The route is set before the reload, so the page that loads next gets these settings.
  await page.route(/QuerySysInfo/, route => route.fulfill({ json: { rspCode: 0, data: switchedOff } }))
  await page.reload()
  await withWechat(page)
  await openRoute(page, '/wallet-v2/withdraw')
  await page.getByRole('status').getByText('银行维护').waitFor()
  await page.getByLabel('提现金额').fill('5')
  expect(await page.getByRole('radio').allTextContents()).toEqual([expect.stringContaining('支付宝余额')])
  // The button can still be tapped during the pause, and answers with the reason in a dialog.
  await button(page, '确认提现').tap()
  await page.getByRole('dialog').getByText('银行维护').waitFor()
  await shot(page, 'withdrawal-paused')
})

test('cash goes to the account that was shown when it was confirmed, whatever the platform prefers a moment later', async () => {
  const { page } = await openAsBuyer()
  await page.clock.install()
  // WeChat comes first in the list, but `zfb` is marked as the default. Once this answer arrives,
  // the preferred way differs from the one that was confirmed.
  const methods = [
    { way: 'wx', enabled: 1 },
    { way: 'zfb', enabled: 1, default: 1 },
  ]
  const preferred = { rspCode: 0, data: [{ param: 'withdrawTypeList', remarks: JSON.stringify(methods) }] }
  // A promise runs its function at once, so `answer` is already the real resolver when the route
  // is set. Until it is called, each request for the settings stays open.
  let answer = () => {}
  const isLate = new Promise<void>(resolve => (answer = resolve))
  await page.route(/QuerySysInfo/, route => isLate.then(() => route.fulfill({ json: preferred })))
  await page.reload()
  await withWechat(page)
  await openRoute(page, '/wallet-v2/withdraw')
  await page.getByLabel('提现金额').fill('4')
  await button(page, '确认提现').tap()
  await page.getByRole('timer').waitFor()
  // The settings are released only when the countdown is visible, that is, after the user has
  // confirmed and before the withdrawal is done.
  answer()
  await soon(page.getByText('您已完成提现'))
  await openRoute(page, '/withdrawallist')
  await page.getByRole('article').filter({ hasText: '￥4.00' }).getByText('微信提现').waitFor()
})

/**
 * `count` doesn't wait, so the closing line of the list has to be there first. It has one wording
 * for a list that has ended and one for an empty list, where the result is 0.
 */
const withdrawals = async (page: Page) => {
  await openRoute(page, '/withdrawallist')
  await page.getByText(/暂无(更多|信息)~/).waitFor()
  return page.getByText('钱包余额提现').count()
}

test('the old wallet lets out money through its gate, and tells how it went', async () => {
  const app = await openAsBuyer()
  const { page } = app
  await page.clock.install()
  const before = await withdrawals(page)
  await openWallet(page)
  // The final check at the end of this test measures all withdrawals against this sum.
  const held = await cash(page)
  await openRoute(page, '/remaining')
  await button(page, '提现').tap()
  await page.getByText('请在禾木集APP中提现').waitFor()
  await button(page, '取消').tap()
  await withWechat(page)

  // A user who closes the advertisement has to watch it again.
  for (const isWatched of [false, true]) {
    await button(page, '提现').tap()
    await page.getByText('不,我太忙').tap()
    await page.getByText(/广告\|00:0\d秒后可继续提现/).waitFor()
    // The first round closes the advertisement after 1.5 seconds of the page's time and has to
    // start over. The second leaves it running, so that the form for the amount can follow.
    if (isWatched) break
    await page.clock.runFor(1500)
    await button(page, '关闭').last().tap()
  }
  const amount = page.getByLabel('提现金额')
  await soon(amount)
  await amount.fill('999')
  // This form corrects the amount in the field itself: 999 has to become 200 or less.
  expect(Number(await amount.inputValue())).toBeLessThanOrEqual(200)
  await amount.fill('5')

  /** Withdraws without an advertisement: the user has watched one, and may pass for some minutes. */
  async function withdrawFive() {
    // Opening the route first makes this work from whatever page the last attempt ended on.
    await openRoute(page, '/remaining')
    await button(page, '提现').tap()
    await amount.fill('5')
    await button(page, '立即提现').dblclick()
  }
  await during(app, 'refuse=appCashOut', async () => {
    await button(page, '立即提现').tap()
    await page.getByRole('heading', { name: '提现失败' }).last().waitFor()
  })
  // This behaviour of WeChat stays until `withWechat` is called again, so it is set back before
  // the next attempt.
  await withWechat(page, 'cancel')
  await withdrawFive()
  await page.getByText('提现取消').first().waitFor()
  await withWechat(page)
  await withdrawFive()
  await soon(page.getByText('您已完成提现'))
  // Three attempts lie behind: one refused, one cancelled and one completed. Only two of them may
  // have added a record.
  expect(await withdrawals(page)).toBe(before + 2)
  // The ledger hears that the money was taken.
  moveClock(60_000)

  // The answer is lost, but the ledger shows that the money is gone.
  await during(app, 'drop=WithdrawDeposit', async () => {
    await withdrawFive()
    await soon(page.getByText('请到提现明细查看是否到账'))
  })
  await button(page, '知道了').tap()
  /** Kills the app while WeChat waits for the user. */
  async function leaveInWechat() {
    await withWechat(page, 'wait')
    await withdrawFive()
    // The reload must not come before WeChat has been asked, or there would be no waiting money to
    // find afterwards.
    await page.waitForFunction(() => 'isWaiting' in window)
    await page.reload()
  }
  // A second withdrawal of the same amount offers the money that WeChat still keeps. The user can also take it later.
  await leaveInWechat()
  // Since the last count there were two attempts, the one with the lost answer and this one, but
  // the list may have grown by only one.
  expect(await withdrawals(page)).toBe(before + 3)
  await withWechat(page)
  await shot(page, 'withdrawal-waiting')
  await button(page, '去微信收款').tap()
  await button(page, '去微信收款').waitFor({ state: 'detached' })
  await page.getByRole('article').filter({ hasText: '提现成功' }).filter({ hasText: '微信提现' }).first().waitFor()

  // The user can finish the withdrawal in WeChat's own browser, but only once.
  await leaveInWechat()
  await openRoute(page, '/wallet-v2/withdrawals')
  // The serial number of the topmost record goes into the address below, which stands for the page
  // that WeChat's browser opens.
  const [number] = /TX\d+/.exec((await page.getByText('提现流水号').first().textContent())!)!
  await withWechat(page)
  await openRoute(page, `/tixianstate?sign=s&partner_trade_no=${number}`)
  await soon(page.getByText('您已完成提现'))
  // Loading the same address again must show the same result without paying a second time. The
  // balance below would reveal it.
  await page.reload()
  await soon(page.getByText('您已完成提现'))
  await openWallet(page)
  // Six attempts of 5 would make 30, but only 15 may be gone.
  await expect.poll(() => cash(page)).toBeCloseTo(held - 15)
})

/** Pays at a provider and brings the user back. The server is told of the money when the returned function is called. */
async function payOutside(page: Page, payButton: RegExp) {
  // The address is kept before the payment, because `page.url()` belongs to the provider
  // afterwards.
  const base = page.url().split('#')[0]
  let prepayid = ''
  // The provider is never reached: the route reads the order number from the form and answers with
  // a plain page.
  await page.route(/alipay\.example/, route => {
    prepayid = new URLSearchParams(route.request().postData() ?? '').get('out_trade_no') ?? ''
    return route.fulfill({ contentType: 'text/html', body: 'paid' })
  })
  await page.getByRole('button', { name: payButton }).tap()
  await page.waitForURL(/alipay\.example/)
  await page.goto(base)
  // The notice is sent from within the page, so the app must be open when the caller runs this.
  // Calling it late plays a payment that is still being processed.
  const arrive = () =>
    page.evaluate(
      body => fetch('/spell/app/pay/notify', { method: 'POST', headers: { 'content-type': 'application/json' }, body }),
      JSON.stringify({ prepayid }),
    )
  await openRoute(page, '/payResult')
  return arrive
}

test('coins for a friend arrive when they are paid, and are said to be there when the ledger says so', async () => {
  const { page } = await openAsBuyer('/wallet-v2/recharge', { local: 'providers' })
  await button(page, '给他人充值').tap()
  await page.getByPlaceholder('请输入用户ID或手机号').fill('13800131502')
  await button(page, '查询').tap()
  await page.getByText('陈阿杰').waitFor()
  await page.getByRole('button', { name: '100购物币' }).tap()
  await shot(page, 'recharge')
  await button(page, '立即充值').tap()
  // 100 coins cost ￥98. The price in the name tells this button from the one before, which
  // `button` matches by its exact name.
  const arrive = await payOutside(page, /^立即充值 ￥98/)

  // A user who doesn't wait for the coins is told of them on his next visit, once.
  await page.getByText('充值处理中...').waitFor()
  await button(page, '返回').tap()
  await button(page, '充值购物币').waitFor()
  await arrive()
  // The page that he has left would ask once more by now, and hear of them in his place.
  await page.clock.runFor(3000)
  await button(page, '充值购物币').tap()
  await soon(page.getByText('充值到账成功'))
  await button(page, '生成回执').tap()
  await page.getByRole('img', { name: /电子回执专用章/ }).waitFor()
  // Whoever gets the link sees the receipt without a login.
  const { page: guest } = await openApp(new URL(page.url()).hash.slice(1))
  // The guest reads 13800131502 with its middle four digits hidden, while the buyer sees the
  // friend's name and ID below.
  await guest.getByText('138****1502').waitFor()
  await page.goBack()
  await page.getByText('陈阿杰（ID：1031502）').waitFor()
  await shot(page, 'recharged')
  await button(page, '返回钱包').tap()
  await button(page, '充值购物币').tap()
  // The page must have loaded before the count, which doesn't wait and would find nothing on an
  // empty page.
  await page.getByRole('button', { name: '100购物币' }).waitFor()
  expect(await page.getByText('充值到账成功').count()).toBe(0)

  // The page for buying coins is kept, but still opens for the friend who was tapped.
  await openRoute(page, '/exchangeRecharge')
  await page.getByText('累计收入购物币').waitFor()
  await openRoute(page, '/exchangeRecord')
  await page.getByText('充他人（陈阿杰|1031502）').tap()
  await page.getByText(/ID: 1031502/).waitFor()

  // The friend logs in with the number that received the coins, and looks at the gift from the
  // other side.
  const { page: friend } = await openAsBuyer('/', { user: '13800131502' })
  await openRoute(friend, '/remaining')
  await friend.getByText(/你的好友“林小鹿”于.+已为你成功充值了100枚购物币！/).waitFor()
  await shot(friend, 'rechargedByFriend')
  await button(friend, '查看').last().tap()
  await friend.getByText('林小鹿').first().waitFor()
})

test('who has paid outside and turns back there hears on the page of the coins that they have come', async () => {
  const { page } = await openAsBuyer('/exchangeRecharge', { local: 'providers' })
  await page.getByRole('button', { name: '100购物币' }).tap()
  await button(page, '立即充值').tap()
  const base = page.url().split('#')[0]
  let prepayid: string | null = null
  await page.route(/alipay\.example/, route => {
    prepayid = new URLSearchParams(route.request().postData() ?? '').get('out_trade_no')
    return route.fulfill({ contentType: 'text/html', body: 'paid' })
  })
  await page.getByRole('button', { name: /^立即充值 ￥98/ }).tap()
  await page.waitForURL(/alipay\.example/)
  // The page still shows the provider, so the notice goes through the browser context. `base` ends
  // with a slash, hence none follows it.
  await page.context().request.post(`${base}spell/app/pay/notify`, { data: { prepayid } })
  await page.goBack()
  await page.getByRole('heading', { name: '充值成功' }).last().waitFor()
  await button(page, '生成回执').tap()
  await page.getByText('100 枚').waitFor()
  await page.goBack()
  await page.getByRole('heading', { name: '充值成功' }).last().waitFor()
  await shot(page, 'recharge-after-receipt')
  // Once the user has been told of the coins, he can buy more.
  await openRoute(page, '/exchangeRecharge')
  await page.getByRole('button', { name: '100购物币' }).tap()
  await button(page, '立即充值').tap()
  await page.getByRole('button', { name: /^立即充值 ￥98/ }).waitFor()
})

test('who has paid in another app and goes back to his coins hears there that more have come', async () => {
  const { page } = await openAsBuyer('/exchangeRecord', { local: 'providers' })
  await button(page, '充值').tap()
  await page.getByRole('button', { name: '100购物币' }).tap()
  await button(page, '立即充值').tap()
  let prepayid: string | null = null
  // The payment opens in another app, and this page stays.
  await page.route(/alipay\.example/, route => {
    prepayid = new URLSearchParams(route.request().postData() ?? '').get('out_trade_no')
    // Status 204 has no content, so the browser stays on the app's page although the form was
    // sent.
    return route.fulfill({ status: 204 })
  })
  // The wait starts together with the tap, so that a quick request isn't missed.
  await Promise.all([page.waitForRequest(/alipay\.example/), page.getByRole('button', { name: /^立即充值 ￥98/ }).tap()])
  await button(page, '返回').tap()
  await page.getByText('正在确认充值是否到账...').waitFor()
  // The payment is reported only after the page has begun to ask for it, so the success must come
  // from that waiting page.
  await page.context().request.post(`${page.url().split('#')[0]}spell/app/pay/notify`, { data: { prepayid } })
  await page.getByRole('heading', { name: '充值成功' }).last().waitFor()
})

test('who has bought coins for himself is led from the payment to the result and its receipt', async () => {
  const { page } = await openAsBuyer('/exchangeRecord', { local: 'providers' })
  await button(page, '充值').tap()
  await page.getByRole('button', { name: '100购物币' }).tap()
  await button(page, '立即充值').tap()
  const arrive = await payOutside(page, /^立即充值 ￥98/)
  await arrive()
  await button(page, '生成回执').tap()
  await page.getByText('￥98.00', { exact: true }).waitFor()
  await page.getByText('100 枚').waitFor()
  await shot(page, 'receipt')
  await openRoute(page, '/exchangeRecord')
  await page.getByText('自己充').first().waitFor()
  await page.getByText('+100.00', { exact: true }).first().waitFor()

  await openRoute(page, '/wallet-v2/bills')
  // The tabs are tapped in the order written here. The last one shows all bills, and the purchase
  // opened below is taken from it.
  for (const [tab, bill] of Object.entries({
    红包明细: '抽奖获得的红包',
    购物币明细: '自己充值购物币',
    其他明细: '商品购买-消费支出',
    全部: '自己充值购物币',
  })) {
    await page.getByText(tab, { exact: true }).tap()
    await page.getByText(bill).first().waitFor()
  }
  await page.getByText('自己充值购物币').first().tap()
  await page.getByText('+100.00枚').last().waitFor()
})
