/*
 * Each test sends an action to a server that has been slowed down and leaves the page before the
 * answer comes. Going back must neither undo the action nor leave an outdated list behind, so the
 * checks look at the page the user lands on or opens next. The last test stays in the slowed
 * section, because there the app itself must carry on to the paid order.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during } from './app'
import { openAsBuyer, order } from './buyer'
import { askForCode, codeBox, openBackOffice } from './merchant'
import { button, openRoute } from './user'

const cardOf = (page: Page, text: string | RegExp) => page.locator('article').filter({ hasText: text })

/** Sends something, and goes back before the server has answered. */
const sendAndLeave = (page: Page, action: string, send: () => Promise<unknown>) =>
  during(page, `slow=2000,${action}`, async () => {
    // The wait for the request starts before the tap; a request sent before anyone listened would
    // be missed, and the test would hang. Going back also waits for `send` to finish, so a longer
    // `send` can still use the page.
    const [sent] = await Promise.all([page.waitForRequest(request => request.url().includes(action)), send()])
    await page.goBack()
    // Holds the slowed section open until the answer to this request is in.
    await sent.response()
  })

test('a parcel that was confirmed, and its review, stand in the list for a buyer who did not wait for the answer', async () => {
  const { page } = await openAsBuyer('/myList?id=6')
  await button(page, '线上订单').tap()
  const parcel = cardOf(page, '待收货').first()
  // Read before the parcel is opened: a locator is evaluated anew at each use, so `first()` would
  // mean another parcel once this one has left the tab.
  const payNo = /支付号：(\w+)/.exec(await parcel.innerText())![1]
  await parcel.getByRole('link').tap()
  await page.waitForURL('**/#/pintuan?**')
  await sendAndLeave(page, 'UpdateOrdersNew', () => button(page, '确认收货').tap())
  await expect.poll(() => cardOf(page, payNo).count()).toBe(0)

  await button(page, '已完成').tap()
  await button(page, '线上订单').tap()
  await cardOf(page, payNo).getByRole('button', { name: '评价晒单' }).tap()
  await page.getByRole('radiogroup', { name: '商品评价' }).getByRole('radio', { name: '5星' }).check()
  await sendAndLeave(page, 'saveProductComment', () => button(page, '提交').tap())
  await cardOf(page, payNo).getByRole('button', { name: '查看评价' }).waitFor()
})

test('so do a parcel for points and a favourite shop in theirs; a complaint that was sent is not there to be sent again', async () => {
  const { page } = await openAsBuyer('/mbrDetail?id=101')
  await button(page, '积分兑换').tap()
  await button(page, '我的订单').tap()
  const parcel = cardOf(page, '鸡翅木筷子十双')
  await parcel.tap()
  await button(page, '确认收货').tap()
  await sendAndLeave(page, 'viporder/edit', () => button(page, '确定').tap())
  // The same locator finds the card again in the list after going back, now with its new state.
  await parcel.getByText('已完成').waitFor()

  await openRoute(page, '/collecTion')
  const shop = page.getByRole('heading', { level: 3 }).first()
  // The name is kept as text, because `shop` means whichever heading is first at that moment.
  const name = await shop.innerText()
  await shop.tap()
  await page.waitForURL('**/#/lifeList?**')
  await sendAndLeave(page, 'action=attention', () => button(page, '收藏').tap())
  await expect.poll(() => page.getByRole('heading', { level: 3, name }).count()).toBe(0)

  await openRoute(page, '/myService')
  await openRoute(page, '/tousujianyi')
  await button(page, '请选择类型').tap()
  await button(page, '其他（请注明）').tap()
  const words = page.getByRole('textbox', { name: '问题描述' })
  await words.fill('少送一份')
  await sendAndLeave(page, 'saveMallCustService', () => button(page, '提交').tap())
  await openRoute(page, '/tousujianyi')
  await words.waitFor()
  expect(await words.inputValue()).toBe('')
})

test('a merchant who leaves before his new password is confirmed saves his shop by it', async () => {
  const page = await openBackOffice()
  await openRoute(page, '/storeSetup')
  await button(page, '修改密码').tap()
  await codeBox(page).fill(await askForCode(page))
  await button(page, '下一步').tap()
  await page.getByLabel('您的新密码').fill('hotpot88')
  await page.getByLabel('确认新密码').fill('hotpot88')
  await sendAndLeave(page, 'saveGuser', async () => {
    await button(page, '修改').tap()
    // Closes the form while the answer is still due. The step back follows only when the field is
    // hidden and the request has been seen.
    await page.keyboard.press('Escape')
    await page.getByLabel('您的新密码').waitFor({ state: 'hidden' })
  })
  await openRoute(page, '/storeSetup')
  await page.getByLabel('标签三').fill('毛肚现切')
  await button(page, '确定').tap()
  await page.getByText('保存成功！').waitFor()
})

test('an order that costs nothing keeps its buyer, too, until it is paid', async () => {
  const { page } = await openAsBuyer('/', { user: '13800132017' })
  await order(page, 3008)
  await button(page, '使用免单').tap()
  await page.getByText('免单', { exact: true }).waitFor()
  await during(page, 'slow=2000,app/pay/getPayPreInfo', async () => {
    await Promise.all([page.waitForRequest(/getPayPreInfo/), button(page, '提交订单').tap()])
    await page.goBack()
    // Going back must not lead away from the running payment: its notice still shows, and the
    // order's page follows by itself.
    await page.getByText('支付进行中......').waitFor()
    await page.waitForURL(/#\/pintuan\?pno=/)
  })
})
