/*
 * Covers the counter where staff redeem orders, which rests on two logins: the shop's account and
 * the phone number of the person at work. The tests reach it through a customer's link, from the
 * back office, and by scanning or typing a code. Each login can end by itself, and the tests log
 * in again with just the one that is missing. `buyBeer` supplies a fresh order from a separate
 * customer's page.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { buy, openAsBuyer } from './buyer'
import { holdUp, logInMerchant, withCamera } from './merchant'
import { button, logIn, openRoute } from './user'

const [beer, merchant] = [3008, '13800131502']
const pop = (page: Page) => page.getByRole('dialog', { name: '核销商品' })
const accountField = (page: Page) => page.getByPlaceholder('请输入账户')
/**
 * A login with the phone number reloads the page. The wait has to begin before it, or the event
 * could be missed.
 */
const logInAndReload = (page: Page) => Promise.all([page.waitForEvent('load'), logIn(page, merchant)])

const buyBeer = async () => buy((await openAsBuyer()).page, beer)

test('a merchant whom a customer’s code has called logs in twice, for the counter and as himself, and finds what was bought', async () => {
  const payNo = await buyBeer()
  const { page } = await openApp(`/?mutag=17&pno=${payNo}&mark=1&cid=101`)
  // The name of the account serves as a wrong password; the next call uses the right one by
  // default.
  await logInMerchant(page, 'xiangkou', 'xiangkou')
  await page.getByText('账号或密码错误').waitFor()
  await shot(page, 'merchant-login')
  await logInMerchant(page)
  await page.getByText('核销前请先登录用户账号').waitFor()
  await logInAndReload(page)
  await pop(page).getByText('精酿小麦啤酒').first().waitFor()
  await shot(page, 'counter-order')

  // Back closes the order but stays at the counter.
  await page.goBack()
  await pop(page).waitFor({ state: 'hidden' })
  await page.getByText('份待核销订单').waitFor()
  await shot(page, 'counter')
  // The link notes that the order was closed, so a reload doesn't open it again.
  await page.waitForURL(/[?&]nsp=1/)
  await page.reload()
  await page.getByText('份待核销订单').waitFor()
  expect(await pop(page).isVisible()).toBe(false)
})

test('of the two sessions behind a counter one can end while the other stays, with what was typed', async () => {
  const app = await openApp('/denglu')
  const { page } = app
  await logInAndReload(page)
  await openRoute(page, '/writeoff')
  await logInMerchant(page)
  await page.getByText('份待核销订单').waitFor()

  await openRoute(page, '/staffDetail')
  await page.getByLabel('员工姓名').fill('小满')
  await page.getByLabel('手机号').fill('13800137777')
  await page.getByRole('combobox').tap()
  await page.getByRole('option', { name: '小组长' }).tap()
  // The user's session ends just as the form is sent, so the save leads to the login.
  await during(app, 'expire=shopStaff/insert', async () => {
    await button(page, '保存').tap()
    await page.getByText('用户账号登录已过期，请重新登录').waitFor()
    await page.waitForURL('**/#/denglu')
  })
  // The phone number is enough to get back to the form: the shop's login is still valid.
  await logIn(page, merchant)
  await page.waitForURL(/#\/staffDetail/)
  // The form still has what the merchant had typed before his session ended.
  expect(await page.getByLabel('员工姓名').inputValue()).toBe('小满')

  await openRoute(page, '/storeindex')
  await shot(page, 'console')
  await button(page, '退出登录').tap()
  await button(page, '确定').tap()
  await accountField(page).waitFor()
  // Now the other way round: the shop has logged out, and its password alone opens the counter
  // again.
  await openRoute(page, '/writeoff?pno=1')
  await logInMerchant(page)
  await page.getByText('份待核销订单').waitFor()
})

test('a code is scanned or typed; that of another site is none', async () => {
  const payNo = await buyBeer()
  const { page } = await openApp('/denglu')
  // The camera appears with the next page load, which the login below brings about.
  await withCamera(page)
  await logInAndReload(page)
  await openRoute(page, '/admindl')
  await logInMerchant(page)
  await button(page, '我要核销').tap()

  await button(page, '扫一扫核销').tap()
  // The number is a real one, but the address belongs to another host, so the code is refused.
  await holdUp(page, `https://shop.test/#/?mutag=17&pno=${payNo}`)
  await page.getByText('这不是本平台的核销码').waitFor()
  await shot(page, 'scanner')
  await button(page, '手动核销').tap()
  const field = page.getByPlaceholder('请输入核销订单号')
  // The code of a gift contains a dash, which must be kept.
  await field.pressSequentially('1001 -305')
  expect(await field.inputValue()).toBe('1001-305')
  await field.fill('')
  // A space in the middle and a full stop at the end must both disappear, or the order wouldn't be
  // found.
  await field.pressSequentially(`${payNo.slice(0, 5)} ${payNo.slice(5)}。`)
  await shot(page, 'code-typed')
  await page.keyboard.press('Enter')
  await pop(page).getByText('精酿小麦啤酒').first().waitFor()
  await page.goBack()
  await pop(page).waitFor({ state: 'hidden' })

  // Keeps this site's own address and replaces what follows the hash. The code is already before
  // the camera when the scanner opens.
  await holdUp(page, page.url().replace(/#.*/, `#/?mutag=17&pno=${payNo}&mark=1&cid=101`))
  await button(page, '扫一扫核销').tap()
  // A scanned order is handed over without a further tap, a typed one is not.
  await page.getByText('核销成功！').waitFor()
  await pop(page).waitFor({ state: 'hidden' })
  // Back leads neither to the scanner nor to the codes before.
  await page.getByText('份待核销订单').waitFor()
  await button(page, '返回').first().tap()
  await page.waitForURL(/#\/storeindex/)
})
