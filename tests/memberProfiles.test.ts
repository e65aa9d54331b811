/*
 * Puts a member's phone beside the shop's back office and checks that what one does shows up on
 * the other. The member first pays with his card, and the number of that payment later finds the
 * record and its receipt. The shop then changes his level, freezes him and unfreezes him, with a
 * refused request and a lost answer on the way. The steps build on each other: the search typed at
 * the start is still expected in the list at the end.
 */
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { buy } from './buyer'
import { openShop } from './merchant'
import { button, openRoute } from './user'

const beer = 3008

test('a shop finds a member, changes his level and freezes him; he sees it, and what he has paid with his card', async () => {
  const { customer: member, counter: shop } = await openShop()
  const payNo = await buy(member, beer, 1, '会员储值')

  await openRoute(shop, '/memberManage')
  await button(shop, '会员列表').tap()
  await shop.getByText('累计会员8人').waitFor()
  await shot(shop, 'member-list')
  await shop.getByPlaceholder('请输入搜索关键字').fill('2046')
  // Another member has to vanish first, which shows that the search has taken effect.
  await shop.getByText('江江').waitFor({ state: 'hidden' })
  await shop.getByRole('link', { name: /林小鹿/ }).tap()
  await shop.getByText('可享受整单9折').waitFor()
  await shot(shop, 'member-view')

  await button(shop, '编辑').tap()
  await shop.getByLabel('邮箱').fill('xiaolu@')
  await button(shop, '保存').tap()
  await shop.getByRole('alert').getByText('邮箱格式不正确！').waitFor()
  await shop.getByLabel('邮箱').fill('xiaolu@example.com')
  await button(shop, '重新选择').tap()
  await shop.getByRole('radio', { name: '普通会员' }).tap()
  await button(shop, '确定').tap()
  await shop.getByText('无门槛').waitFor()
  // After a refusal the form stays as it was, and can be sent again.
  await during(shop, 'refuse=memberCompany/updatelevel', async () => {
    // The refusal hits the change of level; the same form goes through at the next save.
    await button(shop, '保存').tap()
    await shop.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  await shot(shop, 'member-edit')
  await button(shop, '保存').tap()
  await shop.waitForURL(/#\/memberView/)
  await shop.getByText('无门槛').waitFor()

  // The member sees the level and the payment, with its receipt.
  await openRoute(member, '/mbrDetail?id=101')
  await member.getByText('普通会员').waitFor()
  await button(member, '消费记录').tap()
  await member.getByRole('link', { name: payNo }).waitFor()
  await member.getByText('暂无更多记录~').waitFor()
  await shot(member, 'member-records')
  await member.getByRole('link', { name: payNo }).tap()
  await member.getByText('精酿小麦啤酒500ml').waitFor()
  // The receipt keeps the terms of the purchase: the gold level's 10% off, although he is an
  // ordinary member by now.
  await member.getByText(/^黄金会员享9折 -￥/).waitFor()
  await member.getByRole('img', { name: '条形码' }).waitFor()
  await shot(member, 'member-receipt')
  await member.goBack()
  await member.getByRole('link', { name: payNo }).waitFor()

  // The answer is lost, but the page finds out that the member is frozen.
  await during(shop, 'drop=memberCompany/updateflag', async () => {
    await button(shop, '冻结').tap()
    // The page and the dialog both have a button with this name, so the search is limited to the
    // dialog.
    await shop.getByRole('dialog').getByRole('button', { name: '冻结' }).tap()
    await button(shop, '知道了').tap()
    await button(shop, '解冻').waitFor()
  })
  // A locator looks anew at each use, so this one serves for both pages below.
  const frozen = member.getByText('该会员已冻结请联系店铺管理员解冻处理！')
  await openRoute(member, '/mbrRecharge?cid=101&mid=501')
  await frozen.waitFor()
  await shot(member, 'member-frozen')
  await openRoute(member, '/mbrDetail?id=101')
  await frozen.waitFor()

  await button(shop, '解冻').tap()
  await shop.getByText('解冻操作成功！').waitFor()
  // The list keeps its search, and shows the changed level.
  await shop.goBack()
  // One link has to hold both the name and the new level; finding them in different rows wouldn't
  // do.
  await shop.getByRole('link', { name: /林小鹿.*普通会员/ }).waitFor()
  expect(await shop.getByPlaceholder('请输入搜索关键字').inputValue()).toBe('2046')
})
