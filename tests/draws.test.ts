/*
 * Checks draws from the buyer's side and from that of a guest: the show after a payment, the
 * results of a period, and the refund for pieces that did not win. Tests of the show install
 * Playwright's clock in the page first, so that they can run its timers ahead and see whether a
 * show that was left comes back. The local buy stops right at the payment, to catch the show;
 * buyNow is the helper for tests that need no show.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot, soon } from './app'
import { buy as buyNow, openAsBuyer, order } from './buyer'
import { button, openRoute } from './user'

const tea = 3009
const drawnPeriod = 50009

const show = (page: Page) => page.getByRole('dialog', { name: '开奖结果' })
/**
 * The clock must be installed before the show starts its timers, or runFor could not move them. It
 * returns right after the tap on the payment and leaves the waiting to the caller.
 */
async function buy(page: Page) {
  await page.clock.install()
  await order(page, tea)
  await button(page, '提交订单').tap()
  await page.getByRole('radio', { name: '余额支付' }).tap()
  await page.getByRole('button', { name: /^立即支付/ }).tap()
}

test('a show that its user leaves is over, and the order tells what he has won', async () => {
  const { page } = await openAsBuyer()
  await buy(page)
  await soon(show(page).getByText('高速旋转中'))
  await page.goBack()
  await show(page).waitFor({ state: 'hidden' })
  await page.getByText('已开奖1期').first().waitFor()
  // Runs every timer that falls due in the next seven seconds. A show that was merely hidden would
  // go on and appear again.
  await page.clock.runFor(7000)
  expect(await show(page).count()).toBe(0)
})

test('who wants no motion sees the prize at once, and then who else was in the draw', async () => {
  const { page } = await openAsBuyer()
  // Set before the purchase, so that the show finds the preference when it begins.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await buy(page)
  await show(page).getByText('恭喜您抽中').waitFor()
  expect(await show(page).getByText('尊享幸运开奖').isVisible()).toBe(false)
  await button(show(page), '关闭').tap()

  await button(page, '查看抽奖').tap()
  const periods = page.getByRole('dialog', { name: '本商品抽奖结果已揭晓' })
  // 本单 marks the buyer's own order among the others in the period.
  await periods.getByText('本单').waitFor()
  await shot(page, 'period-result')
  await page.goBack()
  await periods.waitFor({ state: 'hidden' })
  await page.getByText('已开奖1期').first().waitFor()
})

test('everybody can see how a period went; the list of its members names nobody', async () => {
  const { page } = await openApp(`/productGWDetail?gid=${tea}&sid=${drawnPeriod}&type=14`)
  await page.getByText('当前5份已抽奖').waitFor()
  await page.getByText('手机尾号').first().waitFor()
  // A guest has no part in this draw, so nothing may congratulate him.
  expect(await page.getByText('恭喜您抽中').count()).toBe(0)

  await openRoute(page, `/groupMembers?gid=${tea}&tag=1`)
  // One character followed by a star, such as "王*": the rest of each name is masked.
  await page.getByText(/^.\*/).first().waitFor()
  await openRoute(page, `/groupMembers?gid=${tea}&sid=${drawnPeriod}&tag=1`)
  await page.getByText('该抽奖上一期信息为空').waitFor()
  await button(page, '知道了').tap()
  await page.getByText(/^.\*/).first().waitFor()
})

test('the sample show is left in the middle and leaves nothing behind', async () => {
  const { page } = await openApp()
  await page.clock.install()
  await openRoute(page, '/mtsfx')
  await soon(page.getByText('实物奖'))
  await openRoute(page, '/')
  // The show was left in the middle. If its timers had survived the change of page, its end would
  // turn up within these five seconds.
  await page.clock.runFor(5000)
  expect(await page.getByText('马上提现').count()).toBe(0)
})

test('of four that were bought in a draw for goods two are won and fetched, and the other two paid back', async () => {
  const rolls = 3084
  const { page: friend } = await openAsBuyer('/', { user: '13800132017' })
  // The last place of the period before.
  await buyNow(friend, rolls)
  const { page } = await openAsBuyer()
  // The friend has filled the period before, so these four pieces begin a new one.
  await buyNow(page, rolls, 4)
  // 72 yuan for four pieces is 18 each. Two did not win, so 36 come back, and the two that won
  // wait to be fetched.
  await page.getByText('部分退款(实付72元，已退款36元)').waitFor()
  await page.getByText('待核销 x 2').waitFor()
  await shot(page, 'draw-lost-in-part')
  await openRoute(page, '/myList?id=-1')
  expect(await page.getByText('已退款').first().innerText()).toContain('36')
})
