/*
 * Drives the client in a browser through choosing, adding, changing and deleting addresses, both
 * from a checkout and from the address list. Each test opens new phones, but all tests of the file
 * share one local server, so a second phone finds what the first has saved, and an address deleted
 * in one test is gone for those after it. Most steps wait for something that the next page shows
 * before they go on.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { answerAlways, button, keepPlace, logIn, openAsUser, openRoute } from './user'

const buyer = '13800132046'
const specs = (page: Page) => page.getByRole('dialog', { name: '商品规格' })

test('a parcel goes to a new address, which the checkout keeps over a reload', async () => {
  const app = await openAsUser('/spxiangq?gid=3063')
  const { page } = app
  await keepPlace(page)
  await button(page, '付定金抽奖').tap()
  await specs(page).getByRole('button', { name: '确认支付' }).tap()
  // A locator searches anew at each use, so `code` finds the field again after the address pages
  // have taken the place of the checkout.
  const code = page.getByPlaceholder('如有推广人，可填推广码')
  await code.fill('A1B2')
  await code.blur()
  await page.getByRole('button', { name: /清华信息港/ }).tap()

  // The chosen address is marked, and Back keeps it.
  await page.getByRole('button', { name: /清华信息港/, pressed: true }).waitFor()
  // The list is visited three times: the first visit ends with the back key, the second with the
  // arrow of the page, and the third goes on to the form.
  await page.goBack()
  await page.getByRole('button', { name: /清华信息港/ }).tap()
  await button(page, '返回').tap()
  await page.getByRole('button', { name: /清华信息港/ }).tap()

  await button(page, '添加收货地址').tap()
  await page.getByLabel('姓名').fill('王芳')
  await page.getByLabel('电话').fill('13912345678')
  await page.getByRole('button', { name: '广东省 深圳市 南山区' }).tap()
  await button(page, '福田区').tap()
  // The characters &, %, + and # have a meaning in URLs and form bodies. If one were sent without
  // encoding, the text of the saved address would differ from the one sought below.
  await page.getByLabel('详细地址').fill('深南大道1号 3-502 & 100%+#')
  await shot(page, 'ship-address')
  // The form must stay open and filled after a refusal, because the next step saves without typing
  // anything again.
  await during(app, 'refuse', async () => {
    await button(page, '保存').tap()
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  // A double tap may save only one address. `count` doesn't wait, so the entry has to be on screen
  // before it is counted.
  await button(page, '保存').dblclick()
  await button(page, '保存').waitFor({ state: 'hidden' })
  const added = page.getByRole('button', { name: /福田区 深南大道1号 3-502 & 100%\+#/ })
  await added.waitFor()
  expect(await added.count()).toBe(1)
  await shot(page, 'address-book')
  await added.tap()

  await page.waitForURL(/#\/toddxq/)
  await added.waitFor()
  expect(await code.inputValue()).toBe('A1B2')
  await page.reload()
  await added.waitFor()
  // One step back from the checkout reaches the product, so neither the address pages nor the
  // reload have left a step between them.
  await page.goBack()
  await page.waitForURL(/#\/spxiangq/)
})

test('a meal is brought to a new address, or to none that is too far', async () => {
  const { page } = await openAsUser('/spxiangq?gid=3029')
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 22.5405, longitude: 114.0433 })
  await answerAlways(button(page, '同意'))
  await button(page, '立即购买').tap()
  await specs(page).getByRole('button', { name: '增加' }).dblclick()
  await specs(page).getByRole('button', { name: '立即购买' }).tap()
  // The sheet opens by itself: without an address nobody can pay.
  const sheet = page.getByRole('dialog', { name: '选择收货地址' })
  await sheet.getByRole('button', { name: '新增收货地址' }).tap()
  await page.waitForURL(/#\/myAddrEdit/)
  await page.goBack()
  // The form is opened a second time, now by way of the checkout's own button, since Back has left
  // the first one.
  await page.getByRole('button', { name: '请选择收货地址' }).tap()
  await sheet.getByRole('button', { name: '新增收货地址' }).tap()
  await page.waitForURL(/#\/myAddrEdit/)
  // The reload takes away what the page held in memory. Saving must still lead to the checkout
  // afterwards.
  await page.reload()

  await page.getByLabel('联系人').fill('陈大文')
  await button(page, '选择收货地址').tap()
  await button(page, '重新定位').tap()
  await button(page, '同意并继续').tap()
  await page.getByRole('button', { name: /一勺盖饭/ }).tap()
  await page.getByLabel('门牌号').fill('3-502')
  // Picking a place must not empty the name that was typed before.
  expect(await page.getByLabel('联系人').inputValue()).toBe('陈大文')
  // The same eight digits are refused under the area code that is set at first, and accepted once
  // +852 is chosen.
  await page.getByPlaceholder('请填写收货人手机号码').fill('51234567')
  await button(page, '保存地址').tap()
  await page.getByRole('alert').getByText('手机号不正确！').waitFor()
  await button(page, '区号选择').tap()
  await button(page, '中国香港 +852').tap()
  await shot(page, 'delivery-address')
  await button(page, '保存地址').tap()
  await page.waitForURL(/#\/toddxq/)
  const added = page.getByRole('button', { name: /一勺盖饭3-502 陈大文 51234567/ })
  await added.tap()

  await sheet.getByRole('button', { name: /海岸城/ }).tap()
  // Cancelling leaves the sheet open and the far address unchosen: the next tap looks for its
  // button inside the sheet.
  await button(page, '取消').tap()
  await sheet.getByRole('button', { name: '编辑' }).first().tap()
  await button(page, '删除地址').tap()
  await button(page, '确定').tap()
  // The sheet has to be back before the count, which doesn't wait and would also find zero while
  // nothing is shown.
  await sheet.waitFor()
  expect(await sheet.getByText('皇庭').count()).toBe(0)
  await button(page, '关闭').tap()
  await added.waitFor()

  // He leaves the order unpaid, and goes on with it on another phone.
  const { page: other } = await openAsUser(`/toddxq?payno=${/payno=(\w+)/.exec(page.url())![1]}`)
  await other.getByRole('button', { name: /一勺盖饭3-502 陈大文/ }).waitFor()
})

test('a guest finds all his addresses after the login, and what he has changed there', async () => {
  const app = await openApp('/')
  const { page } = app
  await openRoute(page, '/myAddrAllList')
  await page.waitForURL(/#\/denglu/)
  // The login restarts the client with a reload. The wait for it begins before the login, as the
  // event could be over by the time a later wait started.
  await Promise.all([page.waitForEvent('load'), logIn(page, buyer)])
  await page.waitForURL(/#\/myAddrAllList/)
  const address = page.getByRole('button', { name: /西海明珠/ })
  await address.waitFor()
  await shot(page, 'all-addresses')
  await address.tap()
  await page.getByLabel('姓名').fill('林大鹿')
  // The answer is lost, but the address is changed.
  await during(app, 'drop=editAddress', async () => {
    await button(page, '保存').tap()
    await page.getByText('修改成功').waitFor()
  })
  await page.getByRole('button', { name: /西海明珠.*林大鹿/ }).tap()
  await button(page, '删除').tap()
  await button(page, '确定').tap()
  await page.waitForURL(/#\/myAddrAllList/)
  // Another address proves that the list is drawn; without it the zero below would also hold for
  // an empty page.
  await page.getByRole('button', { name: /清华信息港/ }).waitFor()
  // The question that has named it is closed, and still there.
  expect(await page.getByText('西海明珠').filter({ visible: true }).count()).toBe(0)
})

// Parcels and meals have forms of their own with different labels, so each row brings functions
// that find the name and phone fields on a given page.
test.each([
  ['parcels', '林阿鹿', '/recaddedit?id=503', page => page.getByLabel('姓名'), page => page.getByLabel('电话'), '保存'],
  [
    'meals',
    '林小小',
    '/myAddrEdit?id=501',
    page => page.getByLabel('联系人'),
    page => page.getByPlaceholder('请填写收货人手机号码'),
    '保存地址',
  ],
] satisfies [string, string, string, (page: Page) => Locator, (page: Page) => Locator, string][])(
  'of two phones that change the same address for %s, neither undoes what the other has done',
  async (_, name, route, nameOn, phoneOn, save) => {
    const { page: one } = await openAsUser(route)
    const { page: other } = await openAsUser(route)
    // The second form has to hold the old values before the first phone saves. Loaded later, it
    // would show the new name already, and the test would prove nothing.
    await nameOn(other).waitFor()
    await nameOn(one).fill(name)
    await button(one, save).tap()
    await one.getByText('修改成功').waitFor()
    await phoneOn(other).fill('13700137000')
    await button(other, save).tap()
    await other.getByText('修改成功').waitFor()
    await openRoute(one, '/myAddrAllList')
    // Both changes must stand in one entry. If the second phone's save sent its old name along as
    // the valid one, the first phone's change would be lost here.
    await one.getByText(new RegExp(`${name}.*13700137000`)).waitFor()
  },
)
