/*
 * Follows money through the bills, from a customer's purchase to the merchant's lists and the
 * operator's search. The pay number that `buy` answers ties the first test together: it finds the
 * bill, hands the purchase over, filters the older list and is typed in at the operator's. The
 * other two tests start from bills that are already there and check filters, scroll place and the
 * way back. Dialogs and pages are left by the browser's own back, so the order in which they were
 * opened matters.
 */
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { buy } from './buyer'
import { logInMerchant, openCounter, openShop } from './merchant'
import { button, leaveBy, openRoute } from './user'

test('a purchase is a bill: frozen until it is handed over, with what the platform keeps; the operator sees where the money went', async () => {
  const { counter, customer } = await openShop('/finYSAccountList?tag=2')
  await counter.getByText('暂无账单记录').waitFor()
  const payNo = await buy(customer, 3008)
  await button(counter, '日账单').tap()
  const bill = counter.getByRole('link')
  // The plus has to go because the text is used in two ways: as a number for the sum below, and
  // after a ￥ in the operator's trace.
  const share = (await bill.locator('.money').textContent())!.replace('+', '')
  await bill.tap()
  await counter.getByText('冻结中...').waitFor()
  await counter.getByText(payNo, { exact: true }).waitFor()
  const [paid, service] = [counter.locator('p.line .money'), counter.getByRole('button', { name: /^平台服务费/ })]
  // Counts in cents, since differences of decimal fractions are not exact: "￥12.30" becomes
  // "12.30" and then 1230. A minus sign is dropped as well, so a fee comes out as a positive
  // amount and can be subtracted.
  const amountOf = async (text: Promise<string | null>) => Math.round(Number((await text)!.replace(/[^\d.]/g, '')) * 100)
  expect((await amountOf(paid.first().textContent())) - (await amountOf(service.textContent()))).toBe(Math.round(Number(share) * 100))
  await shot(counter, 'bill')
  await service.tap()
  await counter.getByRole('dialog', { name: '平台服务费（扣点）' }).getByText('包含到店商品扣点(5%)').waitFor()
  await shot(counter, 'bill-service')
  await counter.goBack()
  // Back has closed the fee dialog and left the bill standing, otherwise this button would not be
  // there.
  await counter.getByRole('button', { name: '查看关联订单详情' }).tap()
  await counter.getByRole('dialog').getByText('林小鹿').first().waitFor()
  await counter.goBack()

  await openRoute(counter, `/writeoff?oid=${payNo}`)
  // Handing over is what ends the freeze: the same bill that said 冻结中... above has to begin with
  // 交易成功 when it is opened again.
  await counter.getByRole('button', { name: '确认核销' }).tap()
  await counter.getByText('核销成功！').waitFor()
  await openRoute(counter, `/finYSBillDetail?cid=101&pno=${payNo}`)
  await counter.getByText(/^交易成功/).waitFor()

  // The older list shows each part of the payment in a row of its own.
  await openRoute(counter, '/financeDetail')
  await button(counter, '全部').tap()
  await button(counter, '技术服务').tap()
  await expect.poll(() => counter.locator('.bill').filter({ hasText: payNo }).count()).toBe(2)
  await shot(counter, 'older-bills')

  const { page: office } = await openApp('/admindl?lt=1')
  await logInMerchant(office, 'platform', 'platform123')
  await office.waitForURL('**/#/pfinanceManage')
  await button(office, '禾木集账户').tap()
  await office.getByPlaceholder('输入关联单号/流水').fill(payNo)
  await button(office, '查询').tap()
  await office.getByRole('link').tap()
  const trace = office.getByRole('dialog', { name: '资金分账路由追踪（全息视图）' })
  // This is the amount the merchant read in his own list, so both sides are held against one
  // number.
  await trace.getByText(`￥${share}`).waitFor()
  await shot(office, 'operator-trace')
})

test('a month goes on over three pages; a bill is found by what it was, and the merchant comes back to where he was', async () => {
  const { page } = await openCounter()
  await openRoute(page, '/finYSAccountList?tag=1')
  await button(page, '月账单').tap()
  const month = page.getByRole('link').filter({ hasText: '2026-12' })
  const income = (await month.locator('.money').first().textContent())!
  await month.tap()
  await page.waitForURL(/finYSAccountMonthDetail/)
  // The first character of the income is its sign, which is cut off before the text is looked for
  // in the totals.
  await page
    .locator('.totals')
    .filter({ hasText: income.slice(1) })
    .waitFor()
  // Scrolls and then reads the place of the last row. Polling it therefore does the scrolling,
  // too: every try goes further down until enough rows were loaded.
  const lastRow = async () => {
    await page.mouse.wheel(0, 5000)
    return Number(await page.locator('[data-row]').last().getAttribute('data-row'))
  }
  await expect.poll(lastRow).toBeGreaterThan(45)

  await page.evaluate(() => scrollTo(0, 0))
  await button(page, '筛选').tap()
  const sheet = page.getByRole('dialog', { name: '全部筛选' })
  await button(sheet, '支出').tap()
  await button(sheet, '红包发放').tap()
  await sheet.getByPlaceholder('最低金额').fill('1')
  await button(sheet, '确认').tap()
  const found = page.getByRole('link').filter({ hasText: '红包发放' })
  await expect.poll(() => found.count()).toBeGreaterThan(15)
  // `count` does not wait, so a zero means something only after the poll above has seen the
  // filtered list.
  expect(await page.getByRole('link').filter({ hasNotText: '红包发放' }).count()).toBe(0)
  // The thirteenth row, which exists because more than 15 were found, and which lies low enough
  // that the page has to be scrolled. At a place of 0 the check after the return would prove
  // nothing.
  const opened = found.nth(12)
  const place = await leaveBy(opened)
  expect(place).toBeGreaterThan(0)
  await page.getByText('账单详情').waitFor()
  await shot(page, 'bill-prizes')
  await page.goBack()
  await opened.waitFor()
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(place)
  await shot(page, 'bills-found')

  // The list of days begins at today again.
  await page.evaluate(() => scrollTo(0, 0))
  await button(page, '日账单').tap()
  await page.getByText('2026-12-22', { exact: true }).waitFor()
  // One step back leads out of the bills, although a month was opened in between: the change to
  // the list of days must not leave the month behind it in the history.
  await page.goBack()
  await page.waitForURL(/storeindex/)
})

test('a big prize that the platform has taken back says why, and shows its order', async () => {
  const { page } = await openCounter('/finYSAccountMonthDetail?dm=2026-12&tag=1')
  await button(page, '筛选').tap()
  const sheet = page.getByRole('dialog', { name: '全部筛选' })
  // The lowest amount keeps small packets out, so that the first 红包补扣 in the list is one with a
  // big prize.
  await sheet.getByPlaceholder('最低金额').fill('80')
  await button(sheet, '支出').tap()
  await button(sheet, '确认').tap()
  await page.getByRole('link').filter({ hasText: '红包补扣' }).first().tap()
  const packets = page.getByRole('dialog', { name: '用户获得的红包补扣明细' })
  await packets.getByRole('button', { name: /^已补扣/ }).tap()
  const reason = page.getByRole('dialog', { name: '补扣红包说明' })
  await reason.getByText('大红包', { exact: true }).waitFor()
  await button(reason, '查看关联订单详情').tap()
  await page
    .getByRole('dialog')
    .getByText(/^实付金额/)
    .waitFor()
  // Back closes each pop onto the one from which it was opened.
  for (const below of [reason, packets]) {
    await page.goBack()
    await below.waitFor()
  }
})
