/*
 * These tests move a shop's money out of and into its accounts: payouts by WeChat and Alipay,
 * withdrawals to the bank, and payments by the merchant. Each reads the balance first and later
 * checks it against the sum of what should have moved, so an amount taken twice or lost would
 * show. Answers are refused, delayed or dropped on the way, and the page must still report the
 * true outcome. The steps build on each other, so a withdrawal that is added or removed changes
 * the sums that follow it.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { askForCode, codeBox, openBackOffice, openCounter } from './merchant'
import { button, openRoute } from './user'
import { withWechat } from './wechat'

/** The amount that can be withdrawn from an account of the shop, as its card shows it. */
async function available(page: Page, account: string) {
  // The way leads over another page first, so the accounts are opened anew and show the current
  // balance even if they were already on screen.
  await openRoute(page, '/storeindex')
  await openRoute(page, '/financeManageYSIndex')
  const card = page.locator('.card', { has: page.getByRole('heading', { name: account }) })
  // All but digits and the point is dropped, so ￥1,234.50 becomes 1234.5.
  return Number((await card.locator('.money').textContent())!.replace(/[^\d.]/g, ''))
}
const amountField = (page: Page) => page.getByRole('textbox', { name: '提现金额' })
/**
 * This only submits the withdrawal. It doesn't wait for an outcome, so that the caller can expect
 * success, a fault or an interruption.
 */
async function take(page: Page, way: '微信' | '支付宝', amount: string) {
  await openRoute(page, '/qzWithdrawal')
  await page.getByRole('radio', { name: way }).tap()
  await amountField(page).fill(amount)
  await button(page, '提现').tap()
}
const ended = (page: Page, how: string) => page.getByRole('heading', { name: how, level: 2 }).waitFor()

async function bind(page: Page, way: '微信' | '支付宝') {
  await button(page, `添加提现${way}`).tap()
  await codeBox(page).fill(await askForCode(page))
  await button(page, '下一步').tap()
  // The button says 更改 instead of 添加 once the account is bound, which is the sign that the binding
  // is done.
  await button(page, `更改提现${way}`).waitFor()
}

test('what a shop has with the platform goes to its merchant, to nobody else, and once', async () => {
  const page = await openBackOffice()
  const before = await available(page, '禾木集账户')
  // The WeChat user has to be set before the binding, since the account is bound to him and later
  // payouts are measured against him.
  await withWechat(page, 'ok', 'boss')
  await openRoute(page, '/qzWithdrawal')
  await page.getByText('请在“商家设置”里面绑定商家的提现微信或支付宝后，再提现！').waitFor()
  await shot(page, 'payout-unbound')
  await button(page, '去绑定').tap()
  await bind(page, '微信')
  await shot(page, 'funds-binding')
  await page.getByRole('dialog', { name: '商户提现设置' }).getByLabel('关闭').tap()
  await page.getByRole('radio', { name: '微信' }).waitFor()
  await openRoute(page, '/financeManageYSIndex')
  await page.getByText('已绑定微信提现').waitFor()
  await shot(page, 'funds')

  await take(page, '微信', '12.5')
  await ended(page, '提现成功')
  await shot(page, 'payout-done')
  // Another user now sits in front of the same shop, so the payout must fail although WeChat
  // itself would agree.
  await withWechat(page, 'ok', 'somebody')
  await take(page, '微信', '12.5')
  await page.getByText('当前登录微信openId跟商户绑定微信不一致').waitFor()
  await shot(page, 'payout-failed')
  await withWechat(page, 'cancel', 'boss')
  await take(page, '微信', '20')
  await page.getByText('用户取消收款').waitFor()
  // Neither the payout to the wrong user nor the cancelled one may cost anything, so only the
  // first 12.5 are gone.
  expect(await available(page, '禾木集账户')).toBe(before - 12.5)

  // The answer is lost while WeChat still keeps the money: a second withdrawal of the same amount takes that money.
  await during(page, 'drop=withdrawDeposit', async () => {
    await take(page, '微信', '30')
    await ended(page, '提现待确认')
  })
  await shot(page, 'payout-unclear')
  await button(page, '查看提现记录').tap()
  await button(page, '去微信收款').first().waitFor()
  await shot(page, 'payouts')
  await withWechat(page, 'ok', 'boss')
  await take(page, '微信', '30')
  await ended(page, '提现成功')
  // The amount of 30 was asked for twice but left the account once: 12.5 + 30 = 42.5.
  expect(await available(page, '禾木集账户')).toBe(before - 42.5)

  // A merchant who has left the page sees the outcome when he is back, so he doesn't withdraw again.
  await during(page, 'slow=2000,withdrawDeposit', async () => {
    await take(page, '微信', '2')
    await button(page, '提现操作中......').waitFor()
    // The page is left while the answer is held back for 2 seconds, so the outcome arrives when
    // nobody is there to see it.
    await openRoute(page, '/financeManageYSIndex')
    await button(page, '提现').last().tap()
    await ended(page, '提现成功')
  })

  // A link also leads to an open withdrawal, but no money moves until the merchant confirms.
  await withWechat(page, 'wait', 'boss')
  // The request is caught as it leaves, because the number of the withdrawal is needed for the
  // link below.
  const [sent] = await Promise.all([page.waitForRequest(/withdrawDeposit/), take(page, '微信', '5')])
  // The reload must come only after WeChat has been called, so that it interrupts a payout that is
  // already open.
  await page.waitForFunction(() => 'isWaiting' in window)
  await page.reload()
  await withWechat(page, 'ok', 'boss')
  // The number is searched in the address and the body together, so it is found whichever of them
  // carries it.
  await openRoute(page, `/storeWithDrawStat?sign=s&partner_trade_no=${/SX\d+/.exec(sent.url() + sent.postData())![0]}`)
  await button(page, '确认提现').tap()
  await ended(page, '提现成功')

  await button(page, '我知道了').tap()
  await button(page, '绑定提现支付宝').tap()
  await bind(page, '支付宝')
  await openRoute(page, '/qzWithdrawal')
  await amountField(page).fill('500')
  expect(await button(page, '提现').isDisabled()).toBe(true)
  await shot(page, 'payout')
  await during(page, 'refuse=alipayshopwithdraw', async () => {
    await take(page, '支付宝', '10')
    await ended(page, '提现失败')
  })
  // The answer is lost, but the movements of the account show that the money has left.
  await during(page, 'drop=alipayshopwithdraw', async () => {
    await take(page, '支付宝', '10')
    await ended(page, '提现成功')
  })
  // 12.5, 30, 2, 5 and one time 10 make 59.5. The refused withdrawal to Alipay has cost nothing,
  // and the one with the lost answer counts once.
  expect(await available(page, '禾木集账户')).toBe(before - 59.5)

  // The older fund centre withdraws from the same account.
  await openRoute(page, '/storeWithdraw')
  await page.getByText(`可提现余额：￥${(before - 59.5).toFixed(2)}`).waitFor()
  // This is one cent below the least amount of 0.3, which tests the limit at its edge.
  await amountField(page).fill('0.29')
  await button(page, '提现').tap()
  await page.getByText('提现金额需满0.3元').waitFor()
  await button(page, '全部提现').tap()
  await button(page, '提现').tap()
  await ended(page, '提现成功')
  expect(await available(page, '禾木集账户')).toBe(0)
})

test('what lies with a provider goes to the bank, for a charge that is told before', async () => {
  const { page } = await openCounter('/financeManageYSIndex')
  const before = await available(page, '综合账户')
  // The form is opened afresh for each amount, and the tap only leads to the next step; the money
  // moves when the caller confirms there.
  const send = async (amount: string) => {
    await openRoute(page, '/WithdrawalComponent?acType=YS')
    await amountField(page).fill(amount)
    await button(page, '提现').tap()
  }
  // One cent more than the account holds is the smallest amount that has to be turned down.
  await send(String(before + 0.01))
  await page.getByText(`提现金额不能超过可提现金额(¥${before.toFixed(2)})！`).waitFor()
  await send('1')
  await page.getByText('提现金额不能小于手续费 ¥1.00').waitFor()
  await button(page, '确认').tap()
  // An amount equal to the charge would leave nothing to send, so 1 is turned down even after the
  // confirmation.
  await page.getByText('提现金额必须大于手续费').waitFor()
  await shot(page, 'bank-charge')
  await page.goBack()

  await send('10.01')
  // The charge is taken out of the amount and not added to it: 10.01 - 1.00 = 9.01 reach the bank.
  await page.getByText('￥9.01').waitFor()
  await shot(page, 'bank-confirm')
  await during(page, 'refuse=fund/withdraw', async () => {
    await button(page, '确认').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  await send('10.01')
  await during(page, 'drop=fund/withdraw', async () => {
    // Two quick taps on a request whose answer is lost must still make one withdrawal, which the
    // balance below confirms.
    await button(page, '确认').dblclick()
    await ended(page, '提现成功')
    await page.getByText('提现一般为T+1到账').waitFor()
  })
  // Some servers refuse to list withdrawals before there are any.
  await send('2')
  await during(page, 'refuse=fund/withdraw/list', async () => {
    await button(page, '确认').tap()
    await ended(page, '提现成功')
  })
  // 10.01 + 2 = 12.01, without the refused attempt and without a second one from the double tap.
  // The comparison allows for rounding, as such decimals are not exact in binary.
  expect(await available(page, '综合账户')).toBeCloseTo(before - 12.01)
  await button(page, '提现记录').first().tap()
  await button(page, '到账说明').tap()
  await shot(page, 'bank-arrival')
  await button(page, '知道了').tap()
  await page.getByText('￥10.01').tap()
  await page.getByText('提现手续费: ￥1.00').waitFor()
  await shot(page, 'bank-withdrawal')
  await page.goBack()
  await page.getByText('原因：收款银行处理失败').waitFor()
  await shot(page, 'bank-withdrawals')
})

test('what a merchant pays in is there once he is back, and he does not pay it twice', async () => {
  const { page } = await openCounter('/financeManageYSIndex')
  const before = await available(page, '禾木集账户')
  await button(page, '充值').tap()
  await page.getByLabel('充值金额').fill('0')
  await button(page, '确认充值').tap()
  await page.getByText('请输入正确充值金额').waitFor()
  // The amount is kept when the target changes, so 19.99 isn't entered again for the account
  // below.
  await page.getByRole('radio', { name: '充值至店铺保证金' }).tap()
  await page.getByLabel('充值金额').fill('19.99')
  await button(page, '确认充值').tap()
  await page.getByText('店铺保证金暂未开放充值！').waitFor()
  await page.getByRole('radio', { name: '充值至禾木集账户' }).tap()
  await button(page, '确认充值').tap()
  await shot(page, 'shop-recharge')
  const payButton = page.getByRole('button', { name: /^立即充值/ })
  const base = page.url().split('#')[0]
  let prepayid: string | null = null
  await page.route(/wechat\.example/, route => {
    // The payment page of WeChat is replaced by a plain one, and the id in its address is kept to
    // report the payment later.
    prepayid = new URL(route.request().url()).searchParams.get('prepay_id')
    return route.fulfill({ contentType: 'text/html', body: 'paid' })
  })
  // The id is read when this is called and not when it is defined, so it must not run before the
  // payment page was reached.
  const arrive = () => page.context().request.post(`${base}spell/app/pay/notify`, { data: { prepayid } })
  await page.setExtraHTTPHeaders({ 'x-local': 'providers' })
  await payButton.tap()
  await page.getByText('支付完成后请刷新界面查看订单状态。').waitFor()
  await button(page, '知道了').tap()
  await page.waitForURL(/wechat\.example/)

  // The merchant comes back from the payment, and reads that the money has arrived.
  await arrive()
  await page.goBack()
  await page.getByText('支付成功！').waitFor()
  await page.getByText('+19.99').waitFor()
  await shot(page, 'shop-recharged')
  expect(await available(page, '禾木集账户')).toBeCloseTo(before + 19.99)

  // The answer is lost, and nothing was paid: the merchant can try again.
  await button(page, '充值').tap()
  await page.getByLabel('充值金额').fill('5')
  await button(page, '确认充值').tap()
  await during(page, 'providers; drop=app/pay/getPayPreInfo', async () => {
    await payButton.tap()
    await page.getByText('获取预支付信息失败！').waitFor()
    await button(page, '知道了').tap()
  })
  // A button that stayed locked after the failure would leave the merchant unable to try again.
  expect(await payButton.isEnabled()).toBe(true)
})
