/*
 * Changes a shop's membership settings in the back office and checks what comes of them: levels,
 * gifts for recharges, points and the membership switch. Where members are affected, a second
 * phone shows what they are offered; elsewhere the page is loaded or opened again, so that the
 * values come from what was stored. Several saves lose their answer on purpose, to show that the
 * change is neither lost nor made twice. The helpers `openMembers`, `save` and `saved` expect the
 * back office to be on screen already.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { order } from './buyer'
import { openCounter, openShop } from './merchant'
import { button, openRoute } from './user'

/**
 * `beef` is taken out of the level's discount below while `feast` stays in, so the two orders show
 * both cases.
 */
const [feast, beef] = [3002, 3003]
const save = (page: Page) => button(page, '保存').tap()
const saved = (page: Page) => page.getByText('保存成功！').waitFor()

async function openMembers(page: Page, entry: string) {
  await button(page, '会员管理').tap()
  await button(page, entry).tap()
}
/** The checkout's text about what a member saves by paying with his stored value, without a coupon. */
async function offerFor(page: Page, gid: number) {
  await order(page, gid)
  await page.getByRole('button', { name: /^优惠券/ }).tap()
  // Unticks the coupon that the checkout has chosen by itself. Otherwise its discount would mix
  // with that of the level. There must be exactly one ticked box.
  await page.getByRole('checkbox', { checked: true }).tap()
  await button(page, '确定').tap()
  await button(page, '提交订单').tap()
  return page.getByRole('radio', { name: '会员储值' }).innerText()
}

test('a shop changes a level and leaves a dish out of it: its members pay by that at once', async () => {
  const { customer, counter: page } = await openShop()
  await openMembers(page, '会员等级设置')
  await page.getByText('充值达到1000元').waitFor()
  await shot(page, 'member-levels')
  await button(page, '删除普通会员').tap()
  await page.getByText('默认等级无法删除！').waitFor()

  await page.getByRole('heading', { name: '黄金会员' }).tap()
  const discount = page.getByLabel('折扣')
  // Discounts are counted out of ten: 8.55 means that the member pays 85.5% of the price, and 10
  // would be the full price. So 10.5 has to be refused.
  await discount.fill('10.5')
  await save(page)
  await page.getByText('折扣不能大于10！').first().waitFor()
  await discount.fill('8.55')
  await button(page, '0个').tap()
  await page.getByPlaceholder('搜索本地菜品名称').fill('吊龙')
  await page.getByRole('checkbox', { name: /现切吊龙牛肉/ }).tap()
  // Switches the filter from dishes eaten in the shop to those for delivery.
  await page.getByText('到店', { exact: true }).tap()
  await page.getByText('外卖', { exact: true }).tap()
  // The search for the beef would still hide the delivery dish, so it is emptied first.
  await page.getByPlaceholder('搜索本地菜品名称').fill('')
  await page.getByRole('checkbox', { name: /肥牛饭外卖装/ }).tap()
  await shot(page, 'member-dishes')
  await button(page, '完成').tap()

  // The discount that was typed before is still there. The list of dishes knows both ticks, though it shows only one kind of dishes at a
  // time.
  expect(await discount.inputValue()).toBe('8.55')
  await button(page, '2个').tap()
  await page.getByText('不参与活动菜品包括：到店、外卖，您可以在右上角筛选查看！').waitFor()
  await button(page, '知道了').tap()
  await button(page, '完成').tap()
  // The button counts the dishes left out: 0 before, 2 now, one of each kind.
  await button(page, '2个').waitFor()
  await shot(page, 'member-level')
  await save(page)
  await saved(page)
  await page.getByText('可享受整单8.55折').waitFor()

  expect(await offerFor(customer, feast)).toMatch(/享8\.55折/)
  // Not just 8.55 but any discount must be missing, since the beef was left out of the level.
  expect(await offerFor(customer, beef)).not.toMatch(/折/)
})

test('a new level waits for its condition; one whose answer is lost is there all the same', async () => {
  const app = await openCounter()
  const { page } = app
  await openMembers(page, '会员等级设置')
  await button(page, '添加会员等级').tap()
  await page.getByLabel('等级名称').fill('黑金')
  await button(page, '请选择').tap()
  // Saves while the condition is being chosen. An amount is missing, so it is refused before the
  // level itself is sent.
  await save(page)
  await page.getByText('限定金额不能为空！').first().waitFor()
  await button(page, '充值或消费').tap()
  await page.getByLabel('金额达到').fill('19.99')
  await shot(page, 'member-condition')
  await save(page)
  // The button that said "please choose" now spells out the condition, made of the kind and the
  // amount.
  await button(page, '充值或消费达到19.99元').waitFor()
  expect(await page.getByLabel('等级名称').inputValue()).toBe('黑金')
  await during(app, 'drop=member/level', async () => {
    await save(page)
    await saved(page)
  })
  // The list adds a word to the typed name. `exact` keeps longer texts that contain it from
  // matching.
  await page.getByText('黑金会员', { exact: true }).waitFor()
  await button(page, '删除黑金').tap()
  await button(page, '确定').tap()
  await page.getByText('黑金会员', { exact: true }).waitFor({ state: 'hidden' })
})

test('what a shop gives for a recharge is offered to its members at once, one kind at a time', async () => {
  const { customer, counter: page } = await openShop()
  await openMembers(page, '积分/充值设置')
  await button(page, '充值金额').tap()
  await save(page)
  await page.getByText('充值金额值无效！').first().waitFor()
  // `last` is the row that was just added. A recharge of 300 already has a gift, so the amount
  // counts as a duplicate until it becomes 600.
  await page.getByLabel('每充值多少元').last().fill('300')
  await page.getByLabel('每充值获得多少元').last().fill('66.66')
  await page.getByText('充值赠送：充值金额重复！').first().waitFor()
  await page.getByLabel('每充值多少元').last().fill('600')
  // Removes the first of the offers, the one that gave 30; the member must no longer see it below.
  await button(page, '删除').first().tap()
  await button(page, '确定').tap()
  await shot(page, 'member-offers')
  // The answer is lost although the offers were saved. The second try must not add them again.
  await during(page, 'drop=member/memberRule/update', async () => {
    await save(page)
    await button(page, '知道了').tap()
  })
  await save(page)
  await page.getByText('提交成功！').waitFor()

  const recharge = '/mbrRecharge?cid=101&mid=501'
  await openRoute(customer, recharge)
  await customer.getByText('赠送66.66元').waitFor()
  // Two would mean that the repeated save had added the offer a second time.
  expect(await customer.getByText('赠送66.66元').count()).toBe(1)
  expect(await customer.getByText('赠送30元').count()).toBe(0)

  await button(page, '积分/充值设置').tap()
  // Changes the kind of gift from money to a free order, which replaces the amounts saved above.
  await button(page, '充值赠送（默认）').tap()
  await button(page, '充值免单').tap()
  await page.getByText('元内免单(一次)').waitFor()
  await save(page)
  await page.getByText('提交成功！').waitFor()
  await customer.reload()
  await customer.getByText('100元内免单(一次)').waitFor()
  expect(await customer.getByText('赠送66.66元').count()).toBe(0)
})

test('a shop that has no rule for points yet lays down its first', async () => {
  const { page } = await openCounter('/memberScoreRecharge', 'xiguan')
  await button(page, '删除').tap()
  await page.getByLabel('每消费多少元').fill('10')
  await page.getByLabel('每消费获得多少积分').fill('3')
  await save(page)
  await page.getByText('提交成功！').waitFor()
  await openRoute(page, '/memberScoreRecharge')
  // The field exists before the stored value arrives, so its content is asked for repeatedly.
  await expect.poll(() => page.getByLabel('每消费获得多少积分').inputValue()).toBe('3')
})

test('membership can’t be switched off again; a shop that the platform has not opened it for is told so', async () => {
  const [{ page }, { page: other }] = [await openCounter(), await openCounter('/storeindex', 'xiguan')]
  await openMembers(page, '会员功能设置')
  await page.getByRole('img', { name: '会员注册码' }).waitFor()
  await page.getByRole('checkbox', { name: '外卖' }).tap()
  await page.goBack()
  await page.getByText('填写的内容还没有保存，确定离开吗？').waitFor()
  // Staying on the page keeps the change, which is then saved and has to survive the reload.
  await button(page, '取消').tap()
  await save(page)
  await saved(page)
  await page.reload()
  expect(await page.getByRole('checkbox', { name: '外卖' }).isChecked()).toBe(false)
  await page.getByRole('switch').tap()
  await save(page)
  // The sentence already stands on the page as a hint. Its second appearance is the answer to the
  // attempt.
  await page.getByText('会员功能开启后，不支持关闭').nth(1).waitFor()

  await openMembers(other, '会员等级设置')
  await other.getByText('会员功能未开启,请联系禾木集平台开通').waitFor()
})
