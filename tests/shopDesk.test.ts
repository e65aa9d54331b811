/*
 * These tests run the merchant's counter: the console and its figures, the order list, refunds,
 * delivery, printing and gifts. Many of them need two sides, so a customer page buys something and
 * the counter page has to show it; the order number that the purchase returns then picks the row
 * by its text. Steps wrapped in during run while certain requests fail, are refused or lose their
 * answer, and the screen must still end up telling the truth. Figures are compared with values
 * read beforehand, not with fixed numbers.
 */
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { buy } from './buyer'
import { openCounter, openShop } from './merchant'
import { button, nextCode, openRoute } from './user'

test('an order that comes in counts at once: in the badge of the console, and in the figures of the day', async () => {
  const { counter, customer } = await openShop()
  const badge = counter.getByRole('button', { name: /^订单管理/ }).locator('b')
  // The figure is found through its caption: the group in the list that contains the name, then
  // the value in that group.
  const figure = (name: string) => counter.locator('dl > *').filter({ hasText: name }).locator('dd')
  // The values below are the base for the comparison, so they may be read only once the figures
  // have loaded.
  await counter.locator('[aria-busy=false]').first().waitFor()
  const before = Number(await badge.textContent())
  const orders = Number(await figure('总订单数').textContent())
  await shot(counter, 'console')

  await buy(customer, 3008)
  // Nothing reloads the console here; it has to learn of the order by itself, within 8 seconds. A
  // badge of 4 must become the text 5.
  await expect.poll(() => badge.textContent(), { timeout: 8000 }).toBe(String(before + 1))
  await expect.poll(() => figure('总订单数').textContent()).toBe(String(orders + 1))

  await counter.getByRole('button', { name: '到店', exact: true }).tap()
  await counter.getByRole('button', { name: /份数\(出杯数\)/ }).tap()
  const sheet = counter.getByRole('dialog', { name: '到店-份数（出杯数）统计' })
  await sheet.getByText('待核销订单份数').tap()
  await shot(counter, 'console-sheet')
  // The sheet can be closed and opened by the keyboard, again and again.
  for (let times = 2; times > 0; times--) {
    await counter.keyboard.press('Escape')
    await sheet.waitFor({ state: 'hidden' })
    // Enter acts on whatever has the focus, so the sheet returns only if closing it gave the focus
    // back to the button that opened it. The second round shows that this also holds after an
    // opening by key.
    await counter.keyboard.press('Enter')
    await sheet.waitFor()
  }
})

test('figures of the shop that did not load are asked for again, for the day that was chosen', async () => {
  const { page } = await openCounter()
  const day = page.locator('.period')
  const today = await day.textContent()
  const again = button(page, '点击重试')
  await during(page, 'fail', async () => {
    await button(page, '昨日').tap()
    await again.waitFor()
  })
  // The chosen day must not be named while its figures are missing, or the old figures would
  // appear under the wrong day.
  expect(await day.textContent()).toBe(today)
  await again.tap()
  await again.waitFor({ state: 'hidden' })
  // A retry that had forgotten the choice would load today again and leave this text as it was.
  await expect.poll(() => day.textContent()).not.toBe(today)
})

test('an order is found by its number, its buyer, its state and its day, and read whole', async () => {
  const { counter, customer } = await openShop('/orderManage')
  const payNo = await buy(customer, 3008, 2)
  // The row is looked up afresh at each use, so it can serve below to show that a filter hides the
  // order and another brings it back.
  const row = counter.getByRole('link').filter({ hasText: payNo })
  const search = async (keyword: string) => {
    await counter.locator('.search').tap()
    await counter.getByPlaceholder('搜索近三个月订单').fill(keyword)
    await counter.keyboard.press('Enter')
  }
  await search(payNo)
  await expect.poll(() => counter.getByRole('link').count()).toBe(1)
  await row.getByLabel('未读').waitFor()
  await row.tap()
  const sheet = counter.getByRole('dialog')
  await button(sheet, '订单详情').tap()
  // The sheet masks the middle four digits of the buyer's number, while the search further down
  // finds the order by the whole number 13800132046.
  await sheet.getByText('138****2046').waitFor()
  await shot(counter, 'order')
  await counter.goBack()
  await expect.poll(() => row.getByLabel('未读').count()).toBe(0)

  await search('13800132046')
  await counter.getByText('火锅').first().waitFor()
  await button(counter, '到店订单').tap()
  await button(counter, '订单状态').tap()
  // A state can't be chosen before a type, so the tap above brings only this hint, and the same
  // button is tapped again once the type is set.
  await counter.getByText('请选择订单类型！').waitFor()
  await button(counter, '订单类型').tap()
  await button(counter, '核销订单').tap()
  await button(counter, '订单状态').tap()
  await button(counter, '已核销').tap()
  // The new order has not been handed over yet, so the state 已核销 must hide it, and the change to
  // 待核销 must bring it back.
  await expect.poll(() => row.count()).toBe(0)
  await counter.locator('.pill').filter({ hasText: '已核销' }).tap()
  await counter.getByRole('dialog').getByRole('button', { name: '待核销' }).tap()
  await row.waitFor()

  await button(counter, '时间筛选').tap()
  const yesterday = counter.getByRole('dialog').getByRole('button', { name: '21', exact: true })
  // The first tap sets the start of the range and the second its end, so the range is that one
  // day. The order was bought today and has to drop out.
  await yesterday.tap()
  await yesterday.tap()
  await button(counter, '确认').tap()
  await expect.poll(() => row.count()).toBe(0)
  await shot(counter, 'orders-of-a-day')
})

test('the list goes on over three pages, and marks all as read', async () => {
  const { page } = await openCounter('/orderManage')
  await page.getByLabel('未读').first().waitFor()
  await button(page, '全部标记已读').tap()
  await expect.poll(() => page.getByLabel('未读').count()).toBe(0)
  const lastRow = async () => {
    // Each poll scrolls on, so the polling itself makes the list load further. The row number is
    // read from an attribute and not counted, which also works if the list keeps only some of its
    // rows in the page.
    await page.mouse.wheel(0, 5000)
    return Number(await page.locator('[data-row]').last().getAttribute('data-row'))
  }
  await expect.poll(lastRow, { timeout: 10_000 }).toBeGreaterThan(45)
  // The rows that were loaded after the marking must be read as well, not only those that stood
  // there at the time.
  expect(await page.getByLabel('未读').count()).toBe(0)
})

test('a part of an order is paid back once, whatever becomes of the answer', async () => {
  const { counter, customer } = await openShop('/orderManage')
  const payNo = await buy(customer, 3008, 3)
  await button(counter, '全部').tap()
  const row = counter.getByRole('link').filter({ hasText: payNo })
  await row.tap()
  await button(counter, '订单详情').tap()
  await button(counter, '退款售后').tap()
  await shot(counter, 'refund-notice')
  await button(counter, '下一步').tap()
  // One piece less than the three that were bought makes this a partial refund.
  await button(counter, '减少').tap()
  // The pattern keeps the bare amount, so 预计退款 ￥35.8 would give 35.8, to be held against what was
  // really paid back.
  const [, told] = /预计退款\s*￥([\d.]+)/.exec(await counter.getByText(/^预计退款/).innerText())!
  await shot(counter, 'refund-choice')
  // The wait for the code starts together with the tap, because a code sent before anybody listens
  // would be missed.
  const [code] = await Promise.all([nextCode(), button(counter, '确认退款').tap()])
  const boxes = counter.getByLabel('短信验证码')
  // This is what pasting a whole message looks like. With the code 123456 the field receives 123
  // 45699 after some words, and must drop the words, the blank and the surplus digits.
  await boxes.fill(`您的验证码：${code.slice(0, 3)} ${code.slice(3)}99`)
  await shot(counter, 'refund-code')
  // The refund is made but its answer never arrives, so the page has to find out by another way
  // that it succeeded.
  await during(counter, 'drop=app/pay/refund', async () => {
    await button(counter, '确认').tap()
    await counter.getByText('部分退款成功').waitFor()
  })
  await shot(counter, 'refund-done')
  await button(counter, '好的').tap()
  const [, refunded] = /已退款([\d.]+)元/.exec((await counter.getByText(/已退款[\d.]+元/).textContent())!)!
  // Both are compared as numbers, since 35.80 and 35.8 are the same amount but different texts.
  expect(Number(told)).toBe(Number(refunded))
  await button(counter, '退款售后').tap()
  await counter.getByText('已到账').waitFor()
  // With this button gone no second refund can be started, although one was meant to cover only a
  // part.
  expect(await button(counter, '下一步').count()).toBe(0)

  await openRoute(customer, '/wallet-v2/bills')
  // The buyer's own bills must show the same amount, which ties the counter's message to money
  // that really moved.
  await customer.getByText(`+${refunded}`).waitFor()
})

test('what the other counter hands over while the code is typed is not paid back unseen', async () => {
  const { counter, customer } = await openShop('/orderManage')
  const payNo = await buy(customer, 3008, 3)
  await button(counter, '全部').tap()
  const row = counter.getByRole('link').filter({ hasText: payNo })
  await row.tap()
  await button(counter, '订单详情').tap()
  await button(counter, '退款售后').tap()
  await button(counter, '下一步').tap()
  const [code] = await Promise.all([nextCode(), button(counter, '确认退款').tap()])
  // The code is typed but not confirmed, which leaves the refund of all three pieces open while
  // the other counter acts.
  await counter.getByLabel('短信验证码').fill(code)

  const { page: other } = await openCounter(`/writeoff?oid=${payNo}`)
  const pop = other.getByRole('dialog', { name: /核销/ })
  // Two steps down from three leave one piece to hand over.
  for (let left = 2; left > 0; left--) await pop.getByRole('button', { name: '减少' }).tap()
  await pop.getByRole('button', { name: '确认核销' }).tap()
  await button(other, '确定').tap()
  await other.getByText('核销成功！').waitFor()

  await button(counter, '确认').tap()
  // The choice was made before the handover and still includes that piece, so the refund is
  // rejected as a whole and nothing is paid back. Two of three pieces are left to choose from.
  await counter.getByText('所选商品已核销，请重新选择退款商品！').waitFor()
  await counter.getByText('待核销（2/3）').waitFor()
  await expect.poll(() => row.innerText()).toContain('已核销1份')
  await button(counter, '退款售后').tap()
  await button(counter, '下一步').tap()
  await counter.getByText('已核销1份', { exact: true }).waitFor()
  await shot(counter, 'refund-choice-handed-over')
  await button(counter, '确认退款').tap()
  // The same code is used again, so the rejected attempt must not have spent it.
  await counter.getByLabel('短信验证码').fill(code)
  await button(counter, '确认').tap()
  await counter.getByText('部分退款成功').waitFor()
})

test('a refund that a reload has interrupted is not made again', async () => {
  const { counter, customer } = await openShop('/orderManage')
  const payNo = await buy(customer, 3008)
  await button(counter, '全部').tap()
  const row = counter.getByRole('link').filter({ hasText: payNo })
  await row.tap()
  await button(counter, '订单详情').tap()
  await button(counter, '退款售后').tap()
  await button(counter, '下一步').tap()
  const [code] = await Promise.all([nextCode(), button(counter, '确认退款').tap()])
  // The field has the focus, so the merchant can type at once.
  await counter.getByLabel('短信验证码').and(counter.locator(':focus')).waitFor()
  await counter.keyboard.type(code)
  await during(counter, 'drop=app/pay/refund', async () => {
    // The failed request is the sign that the refund was sent and its answer lost. Reloading
    // earlier could stop it from being sent at all.
    await Promise.all([counter.waitForEvent('requestfailed'), button(counter, '确认').tap()])
    await counter.reload()
  })
  await expect
    .poll(async () => {
      // Each round chooses the tab again, so the poll doesn't depend on the list renewing itself.
      await button(counter, '全部').tap()
      return row.innerText()
    })
    .toContain('已退款')
  await row.tap()
  await button(counter, '订单详情').tap()
  await button(counter, '退款售后').tap()
  await counter.getByText('已到账').waitFor()
  expect(await button(counter, '下一步').count()).toBe(0)
})

test('after a look at the rider the merchant is back at his order, in the list that he had chosen', async () => {
  const { page } = await openCounter('/orderManage')
  // The real answer is fetched and only the delivery status replaced, so the order otherwise stays
  // as the server knows it. The route must stand before the order is opened.
  await page.route(/delivery\/detail/, async route => {
    const response = await route.fetch()
    const answer = await response.json()
    return route.fulfill({ response, json: { ...answer, data: { ...answer.data, deliveryStatus: 50 } } })
  })
  await button(page, '外卖订单').tap()
  await page.getByRole('link').first().tap()
  await page.getByRole('button', { name: '查看骑手位置' }).tap()
  await page.waitForURL(/takeOutMap/)
  await page.goBack()
  // The first step back must bring the open order, and the next one closes it and leaves the list.
  await page.getByRole('dialog').getByText('配送费').waitFor()
  await page.goBack()
  await button(page, '订单状态').waitFor()
  // A list that had fallen back to all orders would show more than this single one.
  expect(await page.getByRole('link').count()).toBe(1)
})

test('what takes part in a draw stays sold', async () => {
  const { counter, customer } = await openShop('/orderManage')
  await buy(customer, 3001)
  await button(counter, '全部').tap()
  // The purchase is taken to be the first row, so this relies on the newest order standing on top.
  await counter.getByRole('link').first().tap()
  await button(counter, '订单详情').tap()
  await button(counter, '退款售后').tap()
  await counter.getByText('订单内商品均为抽奖商品，根据平台规则，不支持退款。').waitFor()
  await button(counter, '我知道了').tap()
  // The order is still waiting to be handed over, so the refusal has changed nothing about it.
  await counter.getByText(/^待核销（/).waitFor()
})

test('the ticket of an order is printed again, once for two quick taps', async () => {
  const { page } = await openCounter('/orderManage')
  const asked: string[] = []
  // Every request to print is noted here, so the length of the list tells how often the printer
  // was asked.
  page.on('request', request => void (request.url().includes('order/pointOrder') && asked.push(request.url())))
  await button(page, '扫码点餐').tap()
  await page.getByRole('link').filter({ hasText: '已结账' }).first().tap()
  const ticket = button(page, '补打前厅小票')
  await ticket.dblclick()
  await page.getByText('已发送到打印机').waitFor()
  // The message above shows that the first request has been answered, so a second one from the
  // double tap would be in the list by now.
  expect(asked).toHaveLength(1)
  await button(page, '补打后厨小票').tap()
  await shot(page, 'print')
  await button(page, '凉菜间').tap()
  await expect.poll(() => asked.length).toBe(2)
  await expect.poll(() => button(page, '凉菜间').count()).toBe(0)
})

test('a gift that still waits is handed over, and its order no longer listed among those', async () => {
  const { page } = await openCounter('/giftManage')
  await button(page, '待核销').tap()
  await page.getByText('待核销 1').first().waitFor()
  const unfold = async () => {
    // Each tap must take one such button away, since the loop ends only when none is left.
    while (await button(page, '更多信息').count()) await button(page, '更多信息').first().tap()
  }
  await unfold()
  // The first run of at least eight digits in the card serves as the number of the order, by which
  // it is found again later.
  const number = /\d{8,}/.exec(await page.getByRole('article').first().innerText())![0]
  await button(page, '赠品详情').first().tap()
  await button(page, '确认核销').tap()
  const order = page.getByRole('article').filter({ hasText: number })
  await expect.poll(() => order.count(), { timeout: 10_000 }).toBe(0)

  // While this query is refused, the list of what was handed over must still appear, with the
  // order in it.
  await during(page, 'refuse,QueryGift', async () => {
    await button(page, '已核销').tap()
    await page.getByRole('heading', { name: '赠品', exact: true }).first().waitFor()
    await unfold()
    await order.waitFor()
  })
  // A count of gifts can't be known without the refused answer, so none may be shown.
  expect(await page.getByText('赠品份数').count()).toBe(0)
})

test('who comes to the console from his own page is reminded of the accounts that his shop lacks, and led there', async () => {
  const { page } = await openCounter('/mymine')
  await page.getByRole('heading', { name: '个人中心' }).waitFor()
  await openRoute(page, '/storeindex')
  await page.getByRole('dialog', { name: '商户提现设置' }).waitFor()
  await shot(page, 'accounts')
  await button(page, '绑定').tap()
  await page.waitForURL('**/#/storeSetup')
  await page.goBack()
  // The console has to be back before the dialogs are counted, or a reminder that comes up again
  // could be missed.
  await page.getByText('总订单数').waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
  // The merchant can open the sheet himself later.
  await button(page, '商户提现设置').tap()
  await page.getByRole('dialog').getByText('微信支付商户进件').waitFor()
})

// Each row names a kind of order, the line that heads it when it is opened, and a fact that its
// full details must contain.
test.each([
  ['外卖订单', '商家正在备货', '配送费'],
  ['收银机订单', '收银：黄师傅', '现金支付'],
  ['扫码点餐', 'B02桌（4人）', '(B02桌,4人)'],
  ['到店订单', '用户已预约下单（打包带走）', '取餐时间'],
])('%s say first how the customer gets what he has bought', async (kind, head, fact) => {
  const { page } = await openCounter('/orderManage')
  await button(page, kind).tap()
  // Orders for the shop come in several types, and only the booked ones have a time to be fetched.
  if (kind === '到店订单') {
    await button(page, '订单类型').tap()
    await button(page, '预约订单').tap()
  }
  // A short list is the sign that the filter has taken effect. Without this wait the first link
  // could still belong to another kind.
  await expect.poll(() => page.getByRole('link').count()).toBeLessThan(6)
  await page.getByRole('link').first().tap()
  await shot(page, `kind-${kind}`)
  await page.getByRole('dialog').getByText(head).waitFor()
  await button(page, '订单详情').tap()
  await page.getByRole('dialog').getByText(fact, { exact: true }).first().waitFor()
  await shot(page, `kind-${kind}`)
})
