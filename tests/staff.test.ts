/*
 * Follows a member of staff through a shop: a rank is made, somebody is hired with it, he hands
 * over an order on a phone of his own, and he is removed. It is one test because each step needs
 * the one before: the form offers the new rank, and the counter logs in with the number just
 * saved. Two answers are dropped on purpose, to see that the page then shows what the server has
 * really done.
 */
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { buy } from './buyer'
import { openCounter, openShop } from './merchant'
import { button, openRoute } from './user'

const [beer, cashier] = [3008, '13800135128']

test('a shop names a rank and hires somebody, who hands over from then on', async () => {
  const { counter: shop, customer } = await openShop()
  await openRoute(shop, '/staffManage')
  await shop.getByText('小组长').waitFor()
  await shot(shop, 'staff')
  await button(shop, '职级管理').tap()
  await shop.getByText('传菜员').waitFor()
  await shot(shop, 'staff-ranks')
  await button(shop, '新增职级').tap()
  // The form proposes a number for the new rank, so the user needn't fill it in.
  expect(await shop.getByLabel('序号').inputValue()).toBe('5')
  await shop.getByLabel('职级').fill('收银员')
  await shot(shop, 'staff-rank')
  await button(shop, '保存').tap()
  await button(shop, '收银员').waitFor()
  // Ranks of the platform can't be changed.
  await button(shop, '管理员').tap()
  await shop.getByText('管理员').waitFor()
  expect(await button(shop, '保存').isDisabled()).toBe(true)
  await shop.goBack()
  await shop.goBack()

  await button(shop, '新增员工').tap()
  await shop.getByLabel('员工姓名').fill('江江')
  await shop.getByLabel('手机号').fill('12800135128')
  // Rank and sex are still missing. The wrong number isn't what disables the button: once the rest
  // is filled in it can be tapped, and then the number is refused.
  expect(await button(shop, '保存').isDisabled()).toBe(true)
  await shop.getByRole('combobox').tap()
  await shot(shop, 'staff-choice')
  await shop.getByRole('option', { name: '收银员' }).tap()
  await button(shop, '女').tap()
  await button(shop, '保存').tap()
  await shop.getByRole('alert').getByText('手机号不正确！').waitFor()
  await shop.getByLabel('手机号').fill(cashier)
  await shot(shop, 'staff-form')
  // The answer is lost, but he is on the list.
  await during(shop, 'drop=shopStaff/insert', async () => {
    await button(shop, '保存').tap()
    await shop.getByText('江江').waitFor()
  })

  const payNo = await buy(customer, beer)
  // Logs in with the new number, so the handing over fails unless the hiring has reached the
  // server.
  const { page: counter } = await openCounter(`/writeoff?oid=${payNo}`, 'xiangkou', cashier)
  await button(counter, '确认核销').tap()
  await counter.getByText('核销成功！').waitFor()

  // The answer is lost, but the member of staff is gone.
  await shop.getByPlaceholder('请输入搜索内容').fill('江')
  await shop.getByText('黄师傅').waitFor({ state: 'hidden' })
  await during(shop, 'drop=shopStaff/update', async () => {
    await button(shop, '删除江江').tap()
    await shop.getByText('您确定要删除员工(江江)吗？').waitFor()
    await button(shop, '确定').tap()
    await button(shop, '知道了').tap()
  })
  // The search word is still in force, so the list is empty once he is gone, though others remain
  // in the shop.
  await shop.getByText('没有找到员工').waitFor()
})
