import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { shot } from './app'
import { openAsBuyer } from './buyer'
import { button, openRoute } from './user'

const cashOf = async (page: Page) => {
  await openRoute(page, '/wallet-v2')
  const card = page.locator('.cash')
  // It counts up.
  await page.waitForTimeout(1500)
  return Number(/￥\s*([\d.]+)/.exec((await card.textContent())!.replace(/\s/g, ''))![1])
}

/** A phone with WeChat, whose user agrees to everything. */
const withWechat = (page: Page) =>
  page.evaluate(() => {
    const auth = (_scope: string, _state: string, done: (answer: { code: string }) => void) => done({ code: 'xiaolu.1' })
    const requestMerchantTransfer = (_: object, done: (answer: object) => void) => done({ err_msg: 'requestMerchantTransfer:ok' })
    Object.assign(window, { Wechat: { auth }, WechatTransfer: { requestMerchantTransfer } })
  })

test('cash is withdrawn once, after its seconds, and has its record', async () => {
  const { page } = await openAsBuyer()
  const before = await cashOf(page)
  await button(page, '余额提现').tap()
  await page.getByLabel('提现金额').fill('999')
  await page.getByText('超额提示').waitFor()
  await page.getByLabel('提现金额').fill('12.345')
  await button(page, '确认提现').tap()
  await page.getByRole('timer').waitFor()
  await page.getByText('请在禾木集APP中提现').waitFor()

  await withWechat(page)
  await button(page, '确认提现').dblclick()
  await page.getByText('您已完成提现').waitFor()
  await shot(page, 'withdrawn')
  await button(page, '我知道了').tap()
  await page.getByText('提现明细').tap()
  await page.getByText('-¥12.34').waitFor()
  expect(await page.getByText('提现流水号').count()).toBe(1)
  expect(await cashOf(page)).toBeCloseTo(before - 12.34)
})

async function payOutside(page: Page, payButton: RegExp) {
  const base = page.url().split('#')[0]
  // The provider takes the money, the server hears of it, and the user comes back.
  let prepayid = ''
  await page.route(/alipay\.example/, route => {
    prepayid = new URLSearchParams(route.request().postData() ?? '').get('out_trade_no') ?? ''
    return route.fulfill({ contentType: 'text/html', body: 'paid' })
  })
  await page.getByRole('button', { name: payButton }).tap()
  await page.waitForURL(/alipay\.example/)
  await page.goto(base)
  await page.evaluate(
    body => fetch('/spell/app/pay/notify', { method: 'POST', headers: { 'content-type': 'application/json' }, body }),
    JSON.stringify({ prepayid }),
  )
  await openRoute(page, '/payResult')
}

test('coins for a friend arrive when they are paid, and are said to be there when the ledger says so', async () => {
  const { page } = await openAsBuyer({ 'x-local': 'providers' })
  await openRoute(page, '/wallet-v2/recharge')
  await button(page, '给他人充值').tap()
  await page.getByPlaceholder('请输入用户ID或手机号').fill('13800131502')
  await button(page, '查询').tap()
  await page.getByText('陈阿杰').waitFor()
  await page.getByRole('button', { name: '100购物币' }).tap()
  await shot(page, 'recharge')
  await button(page, '立即充值').tap()
  await payOutside(page, /^立即充值 ￥98/)
  await page.getByText('充值到账成功').waitFor()
  await page.getByText('陈阿杰（ID：1031502）').waitFor()
  await shot(page, 'recharged')
})

test('who has bought coins for himself is led from the payment to the result and its receipt', async () => {
  const { page } = await openAsBuyer({ 'x-local': 'providers' })
  await openRoute(page, '/exchangeRecord')
  await button(page, '充值').tap()
  await page.getByRole('button', { name: '100购物币' }).tap()
  await button(page, '立即充值').tap()
  await payOutside(page, /^立即充值 ￥98/)
  await button(page, '生成回执').tap()
  await page.getByText('¥98.00', { exact: true }).waitFor()
  await page.getByText('100 枚').waitFor()
  await shot(page, 'receipt')
  await openRoute(page, '/exchangeRecord')
  await page.getByText('自己充').waitFor()
  await page.getByText('+100', { exact: true }).first().waitFor()
})
