/*
 * Takes three kinds of merchant through the application for payments by WeChat: a sole trader, an
 * agent without a licence and a company. The helpers start from the list of sections, fill one
 * section in and come back to the list, where `isComplete` counts what is done. `signsLater` sends
 * the application, moves the clock past the review and opens the page again to see the invitation
 * to sign. An application stays with its shop between visits, so each test works with a merchant
 * of its own.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { moveClock } from './clock'
import { logInMerchant, openCounter } from './merchant'
import { button, openRoute, upload } from './user'

/**
 * The dialog is found without a name, so no other one may be open at this moment. `exact` keeps an
 * option from matching a longer one that contains it.
 */
async function choose(page: Page, field: string, option: string) {
  await page.getByRole('group', { name: field }).getByRole('button').tap()
  await page.getByRole('dialog').getByRole('button', { name: option, exact: true }).tap()
}
/** Uploads a photo on the sheet that first shows the rules for it. */
async function photograph(page: Page, what: string, name?: string[]) {
  // `what` serves twice: it is the button's whole name before the upload, and afterwards the
  // beginning of a longer one, as in "上传照片，已上传图片，点击可修改".
  await page.getByRole('button', { name: what }).tap()
  await shot(page, 'wx-rules')
  await upload(button(page, '上传图片'), name)
  // The sheet must be gone before the next step taps the page beneath it.
  await page.getByRole('dialog', { name: '上传图片说明' }).waitFor({ state: 'hidden' })
  await button(page, `${what}，已上传图片，点击可修改`).waitFor()
}
/**
 * A string matches any part of a button's name, so the title is enough even where the button says
 * more.
 */
const section = (page: Page, title: string) => page.getByRole('button', { name: title })
const told = (page: Page) => button(page, '知道了').tap()
/**
 * `count` answers at once, so it is polled until the number fits. It must fit exactly: a section
 * too many fails as well.
 */
const isComplete = (page: Page, sections: number) => expect.poll(() => page.getByText('已完成').count()).toBe(sections)

const save = (page: Page) => button(page, '保存并返回').tap()

/**
 * The default number is one that is accepted; the company's test passes a malformed one to be
 * refused.
 */
async function fillAccount(page: Page, type: string, name: string, number = '6222024000088663152') {
  await section(page, '结算账户信息').tap()
  await choose(page, '账户类型', type)
  await page.getByRole('group', { name: '开户银行省市编码' }).getByRole('button').tap()
  // Province, city, district: each tap brings up the next level. This `name` hides the parameter
  // only inside the loop; the account's name is filled in further down.
  for (const name of ['广东省', '深圳市', '南山区']) await page.getByRole('dialog').getByRole('button', { name, exact: true }).tap()
  // "开户银行省市编码" begins with the same four characters. The lookahead rejects it because 省 follows
  // them, which leaves the field for the bank itself.
  await page
    .getByRole('group', { name: /^开户银行(?!省)/ })
    .getByRole('button')
    .tap()
  await button(page, '深圳农村商业银行').tap()
  await shot(page, 'wx-banks')
  await page.getByRole('button', { name: /南山/ }).tap()
  await page.getByLabel('开户名称').fill(name)
  await page.getByLabel('银行账号').fill(number)
  await shot(page, 'wx-account')
  await save(page)
}
async function fillShop(page: Page, name: string) {
  await section(page, '店铺信息/商户简称').tap()
  await page.getByLabel('店铺信息').fill(name)
  await button(page, '二选一填写').tap()
  await page.getByRole('radio', { name: '店铺链接' }).tap()
  // Confirms only which of the two is to be given. The link is then asked for separately and has a
  // 确定 of its own.
  await button(page, '确定').tap()
  await page.getByPlaceholder('请填写店铺主页链接').fill('https://shop.example.com')
  await shot(page, 'wx-link')
  await button(page, '确定').tap()
  await page.getByLabel('商家简称').fill(name)
  await shot(page, 'wx-shop')
  // Back keeps what was typed.
  await page.goBack()
}
async function fillLegalPersonAsAdmin(page: Page) {
  // A legal person who is his own administrator gives just a phone number and an address for mail.
  // The agent's test shows what 经办人 has to add: photos of his card and of a letter.
  await section(page, '超级管理员信息').tap()
  await choose(page, '超级管理员类型', '经营者/法人')
  await page.getByLabel('超级管理员手机').fill('13800132046')
  await page.getByLabel('超级管理员邮箱').fill('owner@example.com')
  await shot(page, 'wx-admin')
  await save(page)
}
async function signsLater(page: Page, invitation: string) {
  await button(page, '提交').tap()
  await page.getByText('签约审核中').waitFor()
  // The review goes by the clock that the tests move, so nobody waits 20 seconds. The page is
  // opened again afterwards to read the new state.
  moveClock(20_000)
  await openRoute(page, '/sepAplyWXIndex')
  await page.getByRole('img', { name: '二维码' }).waitFor()
  await page.getByText(invitation).waitFor()
}

test('a sole trader lets his shop take payments by WeChat: photos fill the sections in', async () => {
  const { page } = await openCounter('/sepAplyWXIndex', 'xiaolu')
  // On this page "拒绝" would refuse the application, not the question for the place: so it must not be tapped automatically.
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await shot(page, 'wx-apply')
  await button(page, '允许登录').tap()
  await shot(page, 'wx-type')
  await section(page, '个体工商户').tap()
  await shot(page, 'wx-finance')
  await button(page, '否').tap()
  await page.getByText('填写商户开通资料').waitFor()
  await shot(page, 'wx-sections')

  // Nothing is typed in this section or the next: both are saved as the photos have filled them
  // in.
  await section(page, '营业执照').tap()
  await told(page)
  await shot(page, 'wx-licence')
  await save(page)

  await section(page, '法人/经营者证件').tap()
  await told(page)
  await shot(page, 'wx-person')
  await save(page)

  // Wrong on purpose: the merchant is called 林小鹿. The review finds it and gives the reason
  // expected below, and the correction changes nothing but this name.
  await fillAccount(page, '对私账户', '林大鹿')
  await fillLegalPersonAsAdmin(page)
  await fillShop(page, '小鹿手作')
  // Licence, person, account, administrator and shop make the five.
  await isComplete(page, 5)
  await shot(page, 'wx-complete')

  // The answer to the submission is lost, yet the page must arrive at the review as if it had
  // come.
  await during(page, 'drop=applyments/submitApplyments', async () => {
    await button(page, '提交').tap()
    await page.getByText('签约审核中').waitFor()
  })
  moveClock(20_000)
  await openRoute(page, '/sepAplyWXIndex')
  await page.getByText('开户名称：须与法人/经营者姓名一致').waitFor()
  await shot(page, 'wx-refused')

  // The rest of the application is still there: only the name has to be corrected.
  await button(page, '确定').tap()
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await button(page, '允许登录').tap()
  await section(page, '个体工商户').tap()
  await button(page, '否').tap()
  await page.getByText('开户名称：须与法人/经营者姓名一致').waitFor()
  await shot(page, 'wx-mend')
  await section(page, '结算账户信息').tap()
  await page.getByLabel('开户名称').fill('林小鹿')
  await save(page)
  await signsLater(page, '向林小鹿发送验证邀请')
  await shot(page, 'wx-sign')
  await openRoute(page, '/financeManageYSIndex')
  await page.getByText('待签约').waitFor()
  await shot(page, 'wx-unsigned')
})

test('an agent without a licence shows who he is, and who lets him', async () => {
  const { page } = await openCounter('/sepAplyWXIndex', 'xiguan')
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await button(page, '允许登录').tap()
  await section(page, '小微商户').tap()
  await page.getByText('填写商户开通资料').waitFor()
  // The list has been waited for above, so a count of 0 means that this merchant isn't asked for a
  // licence, not that the list is still loading.
  expect(await section(page, '营业执照').count()).toBe(0)

  await section(page, '超级管理员信息').tap()
  await choose(page, '超级管理员类型', '经办人')
  await page.getByText('请上传身份证照片').tap()
  await shot(page, 'wx-photos')
  await photograph(page, '上传身份证人像面照片')
  await photograph(page, '上传身份证国徽面照片')
  await shot(page, 'wx-photographed')
  await save(page)
  await told(page)
  // Nobody types this number: it is read from the photo, and may reach the field some time after
  // the notice is closed.
  await expect.poll(() => page.getByLabel('证件号码').inputValue()).toBe('440305198807152026')
  // `exact` is needed because "请上传身份证照片" contains the same words.
  await page.getByText('请上传', { exact: true }).tap()
  await photograph(page, '上传照片')
  await save(page)
  await page.getByLabel('超级管理员手机').fill('13800132017')
  await page.getByLabel('超级管理员邮箱').fill('agent@example.com')
  await shot(page, 'wx-agent')
  await save(page)

  // Back also keeps uploaded pictures.
  await section(page, '其他/补充资料').tap()
  await upload(button(page, '上传资料图片1'))
  // The second place appears once the first picture has been taken in; going back earlier would
  // test an unfinished upload.
  await button(page, '上传资料图片2').waitFor()
  await shot(page, 'wx-other')
  await page.goBack()
  await page.reload()
  // The administrator and the supplement; the legal person's section is not done yet.
  await isComplete(page, 2)

  // On another day the merchant goes on where he was.
  await openRoute(page, '/storeindex')
  await openRoute(page, '/sepAplyWXIndex')
  await page.getByText('编辑中').waitFor()
  await shot(page, 'wx-edit')
  await button(page, '继续填写').tap()

  // When one photo is replaced, corrections to what the other one said stay.
  await section(page, '法人/经营者证件').tap()
  await told(page)
  // Corrected by hand before the other side of the card is replaced. If the new photo brought the
  // old name back, it would no longer agree with the account's name below.
  await page.getByLabel('姓名').fill('梁西关')
  await button(page, '修改').tap()
  // The file's name carries the text that is read from the picture: 2020.1.5 has to arrive in the
  // form as 2020-01-05.
  await photograph(page, '上传身份证国徽面照片', ['身份证~有效期限：2020.1.5-长期.png'])
  await save(page)
  await told(page)
  await expect.poll(() => page.getByLabel('有效期自').inputValue()).toBe('2020-01-05')
  await save(page)
  await fillAccount(page, '对私账户', '梁西关')
  await fillShop(page, '西关姨妈')
  // Again five, but others than the sole trader's: the supplement stands in for the licence.
  await isComplete(page, 5)
  await signsLater(page, '向梁西关发送验证邀请')
})

test('a company applies on the phone on which another shop does, too', async () => {
  const { page } = await openCounter('/sepAplyWXIndex', 'banshan')
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await button(page, '允许登录').tap()
  await section(page, '企业').tap()
  await button(page, '否').tap()
  await page.getByText('填写商户开通资料').waitFor()
  await section(page, '营业执照').tap()
  await told(page)
  await page.goBack()
  await section(page, '法人/经营者证件').tap()
  await told(page)
  // Keeps the name that the photo gave, to compare it with the invitation at the very end.
  const owner = await page.getByLabel('姓名').inputValue()
  await page.goBack()
  await isComplete(page, 2)

  // Another merchant logs in on the same page. He must be asked for the login permission like a
  // newcomer and not see the first one's draft, which in turn must still have its two sections
  // when its owner returns.
  await openRoute(page, '/admindl')
  await logInMerchant(page, 'xiangkou', 'xiangkou123')
  await page.waitForURL('**/#/storeindex**')
  await openRoute(page, '/sepAplyWXIndex')
  await button(page, '允许登录').waitFor()
  await openRoute(page, '/admindl')
  await logInMerchant(page, 'banshan', 'banshan123')
  await page.waitForURL('**/#/storeindex**')
  await openRoute(page, '/sepAplyWXIndex')
  await button(page, '继续填写').tap()
  await isComplete(page, 2)
  // Too short and with a space in it. A number like this is refused on submission, without the
  // clock being moved, whereas a wrong account name comes back only from the review.
  await fillAccount(page, '对公账户', '半山茶铺', '6222 0240')
  await fillLegalPersonAsAdmin(page)
  await fillShop(page, '半山茶铺')

  // WeChat refuses the application at once, and it is corrected and sent again.
  await button(page, '提交').tap()
  await page.getByText('银行账号格式不正确').waitFor()
  await section(page, '结算账户信息').tap()
  await page.getByLabel('银行账号').fill('6222024000088663152')
  await save(page)
  await signsLater(page, `向${owner}发送验证邀请`)
})
