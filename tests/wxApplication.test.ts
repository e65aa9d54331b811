import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { moveClock } from './clock'
import { openCounter } from './merchant'
import { button, openRoute } from './user'

const png = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')
async function choose(page: Page, field: string, option: string) {
  await page.getByRole('group', { name: field }).getByRole('button').tap()
  await page.getByRole('dialog').getByRole('button', { name: option, exact: true }).tap()
}
async function upload(page: Page, open: () => Promise<unknown>) {
  await open()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '从相册选择').tap()])
  await chooser.setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: png })
}
/** By the rules, which are shown before. */
async function photograph(page: Page, what: string) {
  await button(page, what).tap()
  await shot(page, 'wx-rules')
  await upload(page, () => button(page, '上传图片').tap())
  await button(page, `${what}，已上传图片，点击可修改`).waitFor()
}
const section = (page: Page, title: string) => page.getByRole('button', { name: title })
const told = (page: Page) => button(page, '知道了').tap()

test('a sole trader lets his shop take payments by WeChat: photos fill the sections in', async () => {
  const { page } = await openCounter('/sepAplyWXIndex', 'xiaolu')
  // Nobody is asked for his place here: it is the application that can be refused.
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await shot(page, 'wx-apply')
  await button(page, '允许登录').tap()
  await shot(page, 'wx-type')
  await section(page, '个体工商户').tap()
  await shot(page, 'wx-finance')
  await button(page, '否').tap()
  await page.getByText('填写商户开通资料').waitFor()
  await shot(page, 'wx-sections')

  await section(page, '营业执照').tap()
  await told(page)
  await shot(page, 'wx-licence')
  await button(page, '确定').tap()

  await section(page, '法人/经营者证件').tap()
  await told(page)
  await shot(page, 'wx-person')
  await button(page, '确定').tap()

  await section(page, '结算账户信息').tap()
  await choose(page, '账户类型', '对私账户')
  await page.getByRole('group', { name: '开户银行省市编码' }).getByRole('button').tap()
  for (const name of ['广东省', '深圳市', '南山区']) await page.getByRole('dialog').getByRole('button', { name, exact: true }).tap()
  await page
    .getByRole('group', { name: /^开户银行(?!省)/ })
    .getByRole('button')
    .tap()
  await button(page, '深圳农村商业银行').tap()
  await shot(page, 'wx-banks')
  await page.getByRole('button', { name: /南山/ }).tap()
  await page.getByLabel('开户名称').fill('林大鹿')
  await page.getByLabel('银行账号').fill('6222024000088663152')
  await shot(page, 'wx-account')
  await button(page, '提交').tap()

  await section(page, '超级管理员信息').tap()
  await choose(page, '超级管理员类型', '经营者/法人')
  await page.getByLabel('超级管理员手机').fill('13800132046')
  await page.getByLabel('超级管理员邮箱').fill('xiaolu@example.com')
  await shot(page, 'wx-admin')
  await button(page, '提交').tap()

  await section(page, '店铺信息/商户简称').tap()
  await page.getByLabel('店铺信息').fill('小鹿手作甜品（海上世界店）')
  await button(page, '二选一填写').tap()
  await page.getByRole('radio', { name: '店铺链接' }).tap()
  await button(page, '确定').tap()
  await page.getByPlaceholder('请填写店铺主页链接').fill('https://xiaolu.example.com')
  await shot(page, 'wx-link')
  await button(page, '确定').tap()
  await page.getByLabel('商家简称').fill('小鹿手作')
  await shot(page, 'wx-shop')
  // The arrow keeps what was typed.
  await page.goBack()
  await shot(page, 'wx-complete')

  await during(page, 'drop=applyments/submitApplyments', async () => {
    await button(page, '提交').tap()
    await page.getByText('签约审核中').waitFor()
  })
  moveClock(20_000)
  await openRoute(page, '/sepAplyWXIndex')
  await page.getByText('开户名称：须与法人/经营者姓名一致').waitFor()
  await shot(page, 'wx-refused')

  // The rest is still there: only the name has to be mended.
  await button(page, '确定').tap()
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await button(page, '允许登录').tap()
  await section(page, '个体工商户').tap()
  await button(page, '否').tap()
  await section(page, '结算账户信息').tap()
  await page.getByLabel('开户名称').fill('林小鹿')
  await button(page, '提交').tap()
  await button(page, '提交').tap()
  await page.getByText('签约审核中').waitFor()
  moveClock(20_000)
  await openRoute(page, '/sepAplyWXIndex')
  await page.getByRole('img', { name: '二维码' }).waitFor()
  await page.getByText('向林小鹿发送验证邀请').waitFor()
  await shot(page, 'wx-sign')
})

test('an agent without a licence shows who he is, and who lets him', async () => {
  const { page } = await openCounter('/sepAplyWXIndex', 'xiguan')
  await page.removeLocatorHandler(button(page, '拒绝').first())
  await button(page, '允许登录').tap()
  await section(page, '小微商户').tap()
  await page.getByText('填写商户开通资料').waitFor()
  expect(await section(page, '营业执照').count()).toBe(0)

  await section(page, '超级管理员信息').tap()
  await choose(page, '超级管理员类型', '经办人')
  await page.getByText('请上传身份证照片').tap()
  await shot(page, 'wx-photos')
  await photograph(page, '上传身份证人像面照片')
  await photograph(page, '上传身份证国徽面照片')
  await shot(page, 'wx-photographed')
  await button(page, '确定').tap()
  await told(page)
  await expect.poll(() => page.getByLabel('证件号码').inputValue()).toBe('440305198807152026')
  await page.getByText('请上传', { exact: true }).tap()
  await photograph(page, '上传照片')
  await button(page, '确定').tap()
  await page.getByLabel('超级管理员手机').fill('13800132017')
  await page.getByLabel('超级管理员邮箱').fill('agent@example.com')
  await shot(page, 'wx-agent')
  await button(page, '提交').tap()

  await section(page, '其他/补充资料').tap()
  await upload(page, () => button(page, '上传资料图片1').tap())
  await button(page, '上传资料图片2').waitFor()
  await shot(page, 'wx-other')
  await button(page, '提交').tap()
  await page.reload()
  await expect.poll(() => page.getByText('已完成').count()).toBe(2)

  // Another day he goes on where he was.
  await openRoute(page, '/storeindex')
  await openRoute(page, '/sepAplyWXIndex')
  await page.getByText('编辑中').waitFor()
  await shot(page, 'wx-edit')
  await button(page, '继续填写').tap()
  await section(page, '结算账户信息').waitFor()
})
