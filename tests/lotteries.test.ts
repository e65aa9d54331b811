/*
 * Follows lotteries through the app as a buyer sees them: the count-down, the draw, rankings,
 * prizes and the codes of meetings. Time is moved by a day to bring about a draw, and the server
 * is asked for huge lists to see that only some rows are drawn. For the delivery address the tests
 * count the requests that save it, because an address left in a link, a reload or a step back must
 * not save anything again.
 */
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { during, openApp, shot } from './app'
import { openAsBuyer } from './buyer'
import { moveClock } from './clock'
import { button, openRoute } from './user'

const day = 86_400_000

const saves = (page: Page) => {
  const addresses: string[] = []
  // The listener goes on filling the array that was returned, so each later look at it shows all
  // such requests up to then.
  page.on('request', request => void (request.url().includes('addrId=') && addresses.push(request.url())))
  return addresses
}

test('a lottery is followed from its count-down to its winners', async () => {
  const { page } = await openAsBuyer('/choudajiang')
  await page.getByText(/本期开奖剩余时间\d+天\d\d时\d+分/).waitFor()
  await page.getByText(/当前排名\d+名，离抽一等奖还差\d+名/).waitFor()
  await shot(page, 'lottery-running')
  await button(page, '查看排名').tap()
  await page.getByText(/^第\d+期拼商品排名$/).waitFor()
  await page.getByText('林小鹿 我').waitFor()
  await page.goBack()
  await button(page, '上一个抽奖').tap()
  await page.getByText('已是第一项！').waitFor()
  await button(page, '查看详情').tap()
  await page.getByText('开奖后才能查看！').waitFor()

  // A lottery by chance has no ranks.
  await button(page, '下一个抽奖').tap()
  await page.getByText('随机抽奖 双周幸运星').waitFor()
  expect(await page.getByText(/当前排名/).count()).toBe(0)
  await button(page, '下一个抽奖').tap()
  // Keeps the title of the round that is about to end, to recognise the same round among those
  // already drawn.
  const due = await page.getByText(/^第\d+期$/).textContent()
  // The clock is moved both in the test's process and in the page, so that the two agree. The
  // function is sent to the browser as source text and can't use anything from its module there.
  // The hook takes the day back even if the test fails, or later tests would run a day ahead.
  moveClock(day)
  onTestFinished(() => moveClock(-day))
  await page.evaluate(moveClock, day)
  await page.getByText('已过期').waitFor()

  await button(page, '已开奖').tap()
  await page.getByText(/本期排名\d+名/).waitFor()
  expect(await page.getByText(/^第\d+期$/).textContent()).toBe(due)
  await button(page, '查看详情').tap()
  await page.getByText('一等奖 奖品:头戴式耳机').waitFor()
  await shot(page, 'lottery-winners')

  await button(page, '查看本期所有排名').tap()
  await page.getByText(`${due}拼次数排名`).waitFor()
  await button(page, '查看我的排名').tap()
  // The user's own row must now be there twice.
  await expect.poll(() => page.getByText('林小鹿 我').count()).toBe(2)
  await shot(page, 'lottery-ranking')

  await page.goBack()
  await page.getByText('一等奖 奖品:头戴式耳机').waitFor()
  await button(page, '返回').tap()
  await page.getByText(/本期排名\d+名/).waitFor()
  // Going back through the winners must return to the round that was left, not to another one.
  expect(await page.getByText(/^第\d+期$/).textContent()).toBe(due)
})

test('the address for a prize is saved when the address book answers, and never again', async () => {
  const app = await openAsBuyer()
  const { page } = app
  const saved = saves(page)
  await openRoute(page, '/zhongjiangjilu')
  await shot(page, 'lottery-records')
  const prize = page.getByRole('article').filter({ hasText: '拼客嘉年华 第6期' })
  await prize.getByText('待完善信息').tap()
  await page.getByText(/恭喜您抽中.等奖/).waitFor()
  // The plain address of the prize, before any choice of address was added to it.
  const details = page.url()

  // Opening the address book without a choice must not save an address.
  await button(page, '请选择收货地址').tap()
  await page.getByText(/桃园路1号/).waitFor()
  await button(page, '返回').tap()
  await button(page, '请选择收货地址').tap()
  await page.getByText(/桃园路1号/).waitFor()
  expect(saved).toHaveLength(0)

  // The answer is lost although the address was saved.
  await during(app, 'drop=updateSpellActivityRecord', async () => {
    await page.getByText(/桃园路1号/).tap()
    await page.getByText(/地址:.*桃园路1号/).waitFor()
  })
  await page.getByText('已完善').waitFor()
  await shot(page, 'lottery-address')
  expect(saved).toHaveLength(1)
  // The choice must not stay in the page's address, where a reload or a step back would find it
  // again.
  expect(page.url()).not.toMatch(/adid|adn/)

  const another = 'lt=1&adid=503&adn=%E5%88%AB%E4%BA%BA&adm=13900000000&add=%E5%88%AB%E5%A4%84'
  await page.reload()
  await page.getByText(/地址:.*桃园路1号/).waitFor()
  // Someone else's address is added to the link of a prize that already has one. Only the part
  // after the `#` changes, which loads nothing, so the reload makes the client start from this
  // link. The first address must stay, and no request may be sent.
  await page.goto(`${details}&${another}`)
  await page.reload()
  await page.getByText(/地址:.*桃园路1号/).waitFor()
  await page.goBack()
  await page.getByText(/地址:.*桃园路1号/).waitFor()
  expect(saved).toHaveLength(1)

  await button(page, '更换收货地址').tap()
  await page.getByRole('button', { name: '自提（无需收货地址）' }).tap()
  await page.waitForURL(/zhongjiangxq/)
  await page.getByText('自提（无需收货地址）').waitFor()

  // For an old prize it is too late to choose: it has gone to the default address.
  await openRoute(page, '/zhongjiangjilu')
  await page.getByRole('article').filter({ hasText: '拼客嘉年华 第5期' }).getByRole('link').tap()
  await page.getByText('已按默认地址发货').waitFor()
  expect(await button(page, '请选择收货地址').count()).toBe(0)
})

test('of a long ranking, and of many winners, only a few are on the page', async () => {
  const { page } = await openAsBuyer('/zhongjiangpx?id=6&lt=1', {
    local: 'rows=100000,getSpellActivitySortList; rows=20000,getSpellActivityRecordList',
  })
  const places = page.locator('.ranked .rank')
  await places.first().waitFor()
  // Each turn waits for the page to grow before it scrolls on; otherwise all three could hit the
  // same end.
  for (let turns = 0; turns < 3; turns++) {
    const before = await page.evaluate(() => document.documentElement.scrollHeight)
    await page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await expect.poll(() => page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(before)
  }
  // The last row drawn is beyond place 200 while fewer than 60 are in the page, so rows passed on
  // the way have been taken out again.
  await expect.poll(async () => Number(await places.last().textContent())).toBeGreaterThan(200)
  expect(await places.count()).toBeLessThan(60)

  await openRoute(page, '/zhongjiangxq?id=6')
  await button(page, '查看更多').last().tap()
  const winners = page.locator('.row .face')
  // 20,000 winners at more than 10 pixels each make over 200,000 pixels: the height counts them
  // all, although fewer than 100 are drawn.
  await expect.poll(() => page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(200_000)
  expect(await winners.count()).toBeLessThan(100)
})

test('a meeting lottery opens with the code of its meeting, and a guest is asked who he is', async () => {
  const { page } = await openAsBuyer('/choudajiang')
  await button(page, '会议抽奖').tap()
  const meeting = page.getByRole('article').filter({ hasText: '商户年会' })
  await meeting.getByText('海岸城宴会厅').waitFor()
  await meeting.getByRole('button', { name: '进入抽奖' }).tap()
  // This code is refused for the meeting but accepted further down for a channel, so a code must
  // be checked against what it is used for.
  await page.getByPlaceholder('请输入抽奖码').fill('HUOGUO88')
  await button(page, '提交').tap()
  await page.getByText('对不起，抽奖码不正确！').waitFor()
  await page.getByPlaceholder('请输入抽奖码').fill('NIANHUI')
  await button(page, '提交').tap()
  await page.waitForURL(/lotteryList/)
  await page.getByRole('article').first().waitFor()
  // The code also opens another meeting, whose goods must not be listed here.
  await expect.poll(() => page.getByRole('article').count()).toBe(2)
  await page.goBack()
  await meeting.waitFor()

  // The code in an old link may have been used since.
  await openRoute(page, '/lotteryList?curProductTypeID=1&curProductTypeName=%E7%81%AB%E9%94%85&qrCode=HUOGUO77&qrCodeType=1')
  await page.getByText('对不起，该频道没有设置抽奖商品！').waitFor()
  await openRoute(page, '/lotteryList?curProductTypeID=1&qrCode=HUOGUO00&qrCodeType=1')
  await page.getByText('该抽奖码已使用').waitFor()
  await button(page, '输入抽奖码').tap()
  // `fill` fails if several elements match, so the field is narrowed down to the visible one.
  await page.getByPlaceholder('请输入抽奖码').filter({ visible: true }).fill('HUOGUO88')
  await button(page, '提交').tap()
  await page.getByRole('article').first().waitFor()

  await openRoute(page, '/choujiang')
  await button(page, '拼次数').tap()
  await page.getByText('抽奖(次)').waitFor()
  await button(page, '晒一晒').tap()
  await page.getByRole('heading', { name: '历史抽奖' }).waitFor()

  // Opened without a login, the same page must lead to the login.
  const guest = await openApp('/choudajiang')
  await guest.page.waitForURL(/denglu/)
})
