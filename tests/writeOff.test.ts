/*
 * Plays a shop's counter against its customers: orders are paid on one page and handed over on
 * another, and the tests check what each side then shows. A test gets a pay number from `buy`, or
 * with `payNoOf` from the customer's own list, opens that order with `present` and works in the
 * dialog that `pop` finds. Several tests put a fault in the way of one request by `during` and
 * then look whether the page recovers. `luck` is shared by all of them, so a forced draw has to be
 * set before the purchase it decides.
 */
import type { Page } from 'playwright-core'
import { afterEach, expect, test, vi } from 'vitest'
import { during, shot, soon } from './app'
import { buy } from './buyer'
import { holdUp, openCounter, openShop, withCamera } from './merchant'
import { button, openRoute } from './user'

const [beef, meatballs, beer, custard] = [3003, 3004, 3008, 3042]
const [regular, friend] = ['13800135128', '13800131502']
/** Draws run in this process, so the tests can decide who wins. */
const luck = vi.spyOn(Math, 'random')
// Without the reset a forced value would go on to decide the draws of the next test. `void` keeps
// the mock from becoming the hook's return value.
afterEach(() => void luck.mockReset())

/** The pay number of the last order for a product, however far down it is in the list. */
async function payNoOf(page: Page, tab: string, name: string) {
  // Takes the page away from where it was, so a caller has to open its own route again afterwards.
  await openRoute(page, '/myList')
  await page.getByText(tab, { exact: true }).first().tap()
  // The locator is looked up anew at each use, so it can be made before the card is drawn. `first`
  // means the last order only while the list shows the newest on top.
  const card = page.locator('article').filter({ hasText: name }).first()
  // The order must exist under this tab: apart from the test's own timeout nothing else ends the
  // loop.
  while (!(await card.isVisible())) {
    // Rows are drawn when they come near the screen: a wider step could pass this one by.
    await page.mouse.wheel(0, 500)
    // Gives the rows time to be drawn before the next look, as `isVisible` answers at once and
    // doesn't wait.
    await page.waitForTimeout(100)
  }
  // Takes the word characters after the label, so "支付号：A17 复制" would give "A17". A card without a
  // pay number makes the test fail here.
  return /支付号：(\w+)/.exec(await card.innerText())![1]
}

const pop = (page: Page) => page.getByRole('dialog', { name: /核销|订单/ })
/** Opens an order at the counter, as after a typed code or by the link in the customer's code. */
async function present(page: Page, query: string) {
  // Going by the store page makes the second opening of the same order a change of route, too; the
  // first test opens one `oid` twice in a row.
  await openRoute(page, '/storeindex')
  await page.getByText('我要核销').waitFor()
  await openRoute(page, `/writeoff?${query}`)
}
/**
 * Taps only the first button. For two portions or a prize the page then asks back, and the test
 * has to tap 确定 itself; a single beer goes through without a question.
 */
const handOver = (page: Page) => pop(page).getByRole('button', { name: '确认核销' }).tap()
const isClosed = (page: Page) => soon(pop(page), 'hidden')

test('a shop hands over a part and then the rest, each once, and the customer sees it', async () => {
  const { customer, counter } = await openShop()
  const payNo = await buy(customer, beer, 3)
  await customer.getByText('待核销 x 3').waitFor()

  // This is the form of query that the customer's code carries; further down the same order is
  // opened by `oid`. Both have to lead to it.
  await present(counter, `pno=${payNo}&mark=0&cid=101`)
  await pop(counter).getByText('待核销（3/3）').waitFor()
  // The number starts at everything that is left, here 3. One tap makes it 2, which the question
  // below must name, and 3 - 2 = 1 stays for the customer.
  await pop(counter).getByRole('button', { name: '减少' }).tap()
  await shot(counter, 'hand-over-part')
  // The server has refused it, and the merchant taps again: he still means two.
  await during(counter, 'refuse=app/spell/redeem', async () => {
    await handOver(counter)
    await button(counter, '确定').tap()
    await counter.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  await handOver(counter)
  await counter.getByText(`支付单：${payNo} 待核销 3 份，您确定核销 2 份吗？`).waitFor()
  await button(counter, '确定').tap()
  await counter.getByText('核销成功！').waitFor()
  await soon(customer.getByText('待核销 x 1'))
  await isClosed(counter)

  // After a reload the page must not open the order again.
  await counter.reload()
  // `count` doesn't wait, so without this line the check for no dialog could pass on a page that
  // is still empty.
  await counter.getByText('份待核销订单').waitFor()
  expect(await pop(counter).count()).toBe(0)

  await present(counter, `oid=${payNo}`)
  // The label now counts what is gone, 2 of 3, where 待核销（3/3） counted what was still to come.
  await pop(counter).getByText('已核销（2/3）').waitFor()
  await handOver(counter)
  await soon(customer.getByText('已完成').first())
  await isClosed(counter)
  await present(counter, `oid=${payNo}`)
  await pop(counter).getByText('已全部核销').waitFor()
  expect(await pop(counter).getByRole('button', { name: '确认核销' }).count()).toBe(0)
  await shot(counter, 'handed-over')
})

test('goods of a draw are handed over with what was won; where the draw decides about them they wait for it', async () => {
  const { customer, counter } = await openShop()
  // The custard is this shop's product and not the first counter's, which is why the same order is
  // refused at one and handed over at the other.
  const { page: teaHouse } = await openCounter('/storeindex', 'xiguan')
  const undecided = await buy(customer, meatballs)
  await present(counter, `oid=${undecided}`)
  await pop(counter).getByText('待开奖').waitFor()
  // An undecided order can be opened and its button tapped; the refusal comes only after the tap.
  await handOver(counter)
  await counter.getByText('订单未开奖，不能核销').waitFor()
  await button(counter, '关闭').tap()

  luck.mockReturnValue(0.999)
  const drawn = await buy(customer, custard)
  // The merchant sees nothing of another shop's order but this.
  await present(counter, `oid=${drawn}`)
  await counter.getByText('非本店订单，暂无核销权限').waitFor()
  await isClosed(counter)

  await present(teaHouse, `oid=${drawn}`)
  await pop(teaHouse).getByText('以下为实物奖品').waitFor()
  await shot(teaHouse, 'hand-over-prize')
  await handOver(teaHouse)
  await button(teaHouse, '确定').tap()
  await teaHouse.getByText('核销成功！').waitFor()
  await isClosed(teaHouse)
})

test('a gift has a code of its own', async () => {
  const { customer, counter } = await openShop()
  await openRoute(customer, `/pintuan?pno=${await payNoOf(customer, '待收货/待使用', '鲜切牛肉双人火锅套餐')}`)
  await button(customer, '精酿小麦啤酒500ml').tap()
  const gift = customer.getByRole('dialog', { name: '赠品核销码，请单独核销' })
  // Picks the element whose whole text is a code and takes out the spaces that group its digits:
  // "1234 5678-101" would become "12345678-101".
  const code = (await gift.getByText(/^[\d ]+-\d{3}$/).innerText()).replaceAll(' ', '')

  // While the gifts can't be read, the page must not say what there is to hand over.
  await during(counter, 'refuse=QueryGift', async () => {
    await present(counter, `oid=${code}`)
    await button(counter, '点击重试').waitFor()
  })
  // The retry button is already there, so the failed state has been reached and a count of 0 isn't
  // just too early.
  expect(await pop(counter).getByText('核销份数').count()).toBe(0)
  await button(counter, '点击重试').tap()
  await pop(counter).getByText('精酿小麦啤酒500ml').first().waitFor()
  await shot(counter, 'hand-over-gift')
  await handOver(counter)
  await counter.getByText('核销成功！').waitFor()
  // The dialog has stood open since before the hand-over, so it is asked to look again.
  await gift.getByRole('button', { name: '刷新' }).tap()
  await gift.getByText('已核销').waitFor()
  await isClosed(counter)
})

test('whoever comes too late, or was paid back, gets nothing', async () => {
  const { customer, counter } = await openShop('/storeindex', { user: regular })
  const late = await payNoOf(customer, '全部', '番茄肥牛饭')
  await openRoute(customer, `/pintuan?pno=${late}`)
  await customer.getByText('已过期').waitFor()
  await shot(customer, 'too-late-for-buyer')
  await present(counter, `oid=${late}`)
  await pop(counter).getByText('核销码已失效，有效期内未核销').waitFor()
  await pop(counter).getByRole('button', { name: '已过期' }).waitFor()
  await shot(counter, 'too-late')
  // An expired order stays open until it is closed by hand, while the refunded one below closes by
  // itself.
  await button(counter, '关闭').tap()
  await present(counter, `oid=${await payNoOf(customer, '全部', '时令蔬菜拼盘')}`)
  await counter.getByText('该订单已退款！').waitFor()
  await isClosed(counter)

  // The refunded order is still in the records.
  await button(counter, '核销记录').tap()
  await counter.locator('.pill').filter({ hasText: '已核销' }).tap()
  await counter.getByRole('dialog').getByRole('button', { name: '已退款' }).tap()
  await counter.getByRole('link').first().tap()
  await counter.getByRole('dialog').getByText('全部退款列表').waitFor()
})

test('what one counter has handed over the other does not hand over again', async () => {
  const { customer, counter: first } = await openShop('/storeindex', { user: friend })
  const { page: second } = await openCounter()
  const payNo = await buy(customer, beer, 2)
  // Both counters must have read the order before either hands it over; otherwise the second would
  // not be holding an outdated 2/2.
  for (const counter of [first, second]) {
    await present(counter, `oid=${payNo}`)
    await pop(counter).getByText('待核销（2/2）').waitFor()
  }
  await handOver(first)
  await button(first, '确定').tap()
  await first.getByText('核销成功！').waitFor()
  // No 确定 follows, though two portions are on show: the changed state is reported before the page
  // gets to its question.
  await handOver(second)
  await second.getByText('订单状态已变更，请核对后再核销').waitFor()
  await pop(second).getByText('已全部核销').waitFor()
  expect(await pop(second).getByRole('button', { name: '确认核销' }).count()).toBe(0)
})

test('an answer that is lost leaves no doubt: the order is looked at again, and not handed over twice', async () => {
  const { customer, counter } = await openShop('/storeindex', { user: friend })
  const payNo = await buy(customer, beer)
  await present(counter, `oid=${payNo}`)
  await pop(counter).getByText('待核销（1/1）').waitFor()
  await during(counter, 'drop=app/spell/redeem', async () => {
    await handOver(counter)
    // Reached without a second tap, so the page itself has found out that the lost answer was a
    // success.
    await pop(counter).getByText('已全部核销').waitFor()
  })
  await during(counter, 'fail=order/getByPayNo', async () => {
    await present(counter, `oid=${payNo}`)
    await pop(counter).getByRole('button', { name: '点击重试' }).waitFor()
  })
  await button(counter, '点击重试').tap()
  await pop(counter).getByText('已全部核销').waitFor()
})

test('a big prize that the shop pays out itself is not in the wallet yet, and is released once', async () => {
  const { customer, counter } = await openShop()
  // Lets the last place win.
  luck.mockReturnValue(0.999)
  const payNo = await buy(customer, beef, 2)
  const show = customer.getByRole('dialog', { name: '开奖结果' })
  await soon(show.getByText('高速旋转中'))
  await show.getByText('高速旋转中').tap()
  await show.getByText('大奖请到门店找服务员领取').waitFor()
  await shot(customer, 'prize-by-hand')
  await button(customer, '开心收下').tap()
  await customer.getByText('红包 ￥30').waitFor()

  await present(counter, `oid=${payNo}`)
  await pop(counter).getByText('此用户获大奖').waitFor()
  // The answer to the release is lost, and still one tap must end in the message of success.
  await during(counter, 'drop=UpdateBGRedStatue', async () => {
    await button(counter, '确认发放').tap()
    await button(counter, '确定').tap()
    await counter.getByText('红包已发放！').waitFor()
  })
  await pop(counter).getByText('已审核发放').waitFor()
  await shot(counter, 'prize-released')
})

test('what is scanned and leaves no choice is handed over without a tap', async () => {
  const { customer, counter } = await openShop('/storeindex', { user: friend })
  const payNo = await buy(customer, beer)
  await withCamera(counter)
  await counter.reload()
  await openRoute(counter, '/scanerpage?scanType=2')
  // The code may be held up only when the camera picture is there.
  await counter.locator('video').waitFor()
  // The link takes its origin from the counter's own address, so it fits whatever port the server
  // has. One beer means one portion and no question, hence no `handOver` after it.
  await holdUp(counter, `${new URL(counter.url()).origin}/#/?mutag=17&pno=${payNo}&mark=0&cid=101`)
  await counter.getByText('核销成功！').waitFor()
  await soon(customer.getByText('已完成').first())
  await isClosed(counter)
})
