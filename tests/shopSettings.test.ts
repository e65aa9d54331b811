/*
 * Checks the settings of a shop from both sides: what the merchant saves must reach the customer's
 * page, and what touches money or access must wait for a code. The first test keeps a merchant and
 * a customer open side by side and carries the link from the shop's QR code from one to the other.
 * The second holds two sessions of one shop, to see what a new password does to the one that
 * didn't change it. Its steps build on each other, since each change alters what the next request
 * has to send.
 */
import type { Page } from 'playwright-core'
import decodeQR from 'qr/decode.js'
import { test, vi } from 'vitest'
import { during, shot } from './app'
import { openAsBuyer } from './buyer'
import { askForCode, codeBox, logInMerchant, openBackOffice } from './merchant'
import { button, openRoute, upload } from './user'

const confirm = async (page: Page) => {
  // Also waits for the message of success, so whatever follows a call can count on the saved
  // values.
  await button(page, '确定').tap()
  await page.getByText('保存成功！').waitFor()
}

/** The text of the code in a picture on the page. */
async function codeIn(page: Page, name: string) {
  const pixels = await button(page, name).evaluate(async holder => {
    const picture = holder.querySelector('img')!
    // An image that isn't decoded yet would draw nothing and leave the canvas white.
    await picture.decode()
    const canvas = new OffscreenCanvas(300, 300)
    const brush = canvas.getContext('2d')!
    // Transparent pixels have the colour 0, 0, 0, which a reader that ignores alpha takes for
    // black. The white ground keeps light and dark apart.
    brush.fillStyle = '#fff'
    brush.fillRect(0, 0, 300, 300)
    brush.drawImage(picture, 0, 0, 300, 300)
    // A plain array passes from the page to the test: 300 × 300 pixels of four bytes, 360,000
    // numbers. The decoder gets them as bytes again.
    return [...brush.getImageData(0, 0, 300, 300).data]
  })
  return decodeQR({ width: 300, height: 300, data: Uint8Array.from(pixels) })
}

test('what a merchant saves of his shop shows on its front at once, and its code leads there', async () => {
  const shop = await openBackOffice()
  await button(shop, '商家设置').tap()
  const { page: customer } = await openAsBuyer()
  await shop.getByLabel('商家名称').fill('巷口老火锅旗舰店')
  await shop.getByRole('button', { name: '开始时段' }).tap()
  await shop.getByRole('dialog', { name: '时分选择' }).waitFor()
  await shop.locator('.van-picker-column').first().getByText('18', { exact: true }).tap()
  await shot(shop, 'setup-hours')
  await shop.getByRole('dialog', { name: '时分选择' }).getByRole('button', { name: '确定' }).tap()
  // The chosen time becomes part of the button's name; the minutes were left at 00.
  await shop.getByRole('button', { name: '开始时段18:00' }).waitFor()

  // Twelve pictures in all.
  const names = Array.from({ length: 10 }, (_, at) => `${at}.png`)
  // Ten files go up, 0.png to 9.png, so two pictures must have been there for the last one to be
  // the twelfth.
  await upload(button(shop, '上传店铺首页图片'), names)
  await button(shop, '查看店铺首页图片12').waitFor()
  await shot(shop, 'setup-pictures')

  await button(shop, '生成二维码').tap()
  // The link is read before the settings are saved and opened after it, so it must not depend on
  // what is saved.
  const link = await codeIn(shop, '下载二维码')
  await shop.getByLabel('标签一').fill('')
  await shop.getByLabel('标签二').fill('')
  await shop.getByLabel('标签三').fill('')
  await button(shop, '确定').tap()
  await shop.getByRole('alert').getByText('商家标签不能为空！').waitFor()
  await shot(shop, 'setup-fault')
  // One label out of three is enough; the other two stay empty.
  await shop.getByLabel('标签二').fill('毛肚现切')
  await during(shop, 'refuse=updateCompanyInfo', async () => {
    await button(shop, '确定').tap()
    await shop.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  // The refused form still holds its values, so the same tap saves them without any new typing.
  await confirm(shop)

  await customer.goto(link)
  await customer.waitForURL(/#\/lifeList\?id=101/)
  await customer.getByText('巷口老火锅旗舰店').first().waitFor()
  // The merchant changed the opening time alone; the closing time is the one the shop had, past
  // midnight.
  await customer.getByText('营业时间 18:00 - 02:00').waitFor()
  await shot(customer, 'setup-front')

  // Leaving without saving needs a confirmation, and changes nothing.
  await shop.getByLabel('商家名称').fill('别的名字')
  await shop.goBack()
  await shop.getByText('填写的内容还没有保存，确定离开吗？').waitFor()
  await shop.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await shop.getByText('巷口老火锅旗舰店').waitFor()
  await button(shop, '商家设置').tap()
  // What an input holds is no text of the page, so a search by text wouldn't find it.
  await shop.waitForFunction('document.querySelector("input[placeholder=请输入商家名称]")?.value === "巷口老火锅旗舰店"')
})

test('money, refunds and the password of a shop change hands only with a code from its phone', async () => {
  // The second session has to be logged in now, while the old password is still good.
  const [shop, other] = [await openBackOffice(), await openBackOffice('xiangkou', '13800131502')]
  await openRoute(shop, '/storeSetup')
  await button(shop, '添加提现微信').tap()
  await shop.getByText('请在禾木集APP中绑定').waitFor()
  // The first tap found no Wechat object and pointed to the app. This one stands in for it and
  // agrees at once.
  await shop.evaluate(() => {
    const auth = (_scope: string, _state: string, done: (consent: { code: string }) => void) => done({ code: 'boss.1' })
    Object.assign(window, { Wechat: { auth } })
  })

  await button(shop, '添加提现微信').tap()
  const code = await askForCode(shop)
  // A code that is surely wrong but well formed: 000009 gives 000010, and 999999 wraps round to
  // 000000 instead of growing to seven digits.
  await codeBox(shop).fill(String((Number(code) + 1) % 1_000_000).padStart(6, '0'))
  await button(shop, '下一步').tap()
  await shop.getByText('验证码错误').waitFor()
  await shot(shop, 'setup-verify')
  const now = Date.now()
  // Moves the time by five minutes and one second in the test's own process. The clock of the page
  // doesn't change, so the refusal has to come from code that runs here.
  const later = vi.spyOn(Date, 'now').mockReturnValue(now + 301_000)
  await codeBox(shop).fill(code)
  await button(shop, '下一步').tap()
  await shop.getByText('验证码已失效，请重新获取').waitFor()
  later.mockRestore()
  // The same code works now that the time is back, so the two refused tries haven't used it up.
  await button(shop, '下一步').tap()
  await shop.getByText(/^已绑定：openid/).waitFor()
  await shot(shop, 'setup-bound')

  // The answer is lost, but the new phone already confirms refunds.
  await button(shop, '修改手机号').tap()
  await shop.getByPlaceholder('请输入手机号码').fill('12900000000')
  await codeBox(shop).fill(await askForCode(shop))
  await shop.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await shop.getByRole('alert').getByText('退款手机号不正确！').waitFor()
  await shot(shop, 'setup-refund-phone')
  // Only the number is replaced. The code in the other field must still be good after the refusal.
  await shop.getByPlaceholder('请输入手机号码').fill('13900000000')
  await during(shop, 'drop=updateRefundPhone', async () => {
    await shop.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await shop.getByText('修改退款手机号成功！').waitFor()
  })
  await shop.getByText('13900000000').waitFor()

  await button(shop, '修改密码').tap()
  await codeBox(shop).fill(await askForCode(shop))
  await button(shop, '下一步').tap()
  // Nine characters, so the length is right and the hyphen alone is at fault.
  await shop.getByLabel('您的新密码').fill('hotpot-88')
  await shop.getByLabel('确认新密码').fill('hotpot-88')
  await button(shop, '修改').tap()
  await shop.getByRole('alert').getByText('密码必须为数字或字母,长度为6~11位！').waitFor()
  await shot(shop, 'setup-password')
  await shop.getByLabel('您的新密码').fill('hotpot88')
  await shop.getByLabel('确认新密码').fill('hotpot88')
  await button(shop, '修改').tap()
  await shop.getByText('密码修改成功！').waitFor()
  // A phone that knows only the old password is logged out.
  await during(other, 'slow=1', async () => {
    await other.getByText('商家账号登录已过期，请重新登录').waitFor()
    await other.getByPlaceholder('请输入账户').waitFor()
  })
  await shot(other, 'setup-expired')
  // The next changes are sent with the new password.
  await confirm(shop)
  await openRoute(shop, '/storeindex')
  await button(shop, '退出登录').tap()
  await button(shop, '确定').tap()
  // Logging in afresh shows that the new password is the one that counts on the server.
  await logInMerchant(shop, 'xiangkou', 'hotpot88')
  await shop.waitForURL('**/#/storeindex**')
})
