/*
 * These tests follow an application for a shop from the applicant's side. The first fills in the
 * form in two goes around a reload, meets its checks, sends it through a lost answer and logs in
 * to the finished shop. The second lets two phones work on the same refused application, to show
 * which version counts when a draft and a sent form disagree. The helpers wait for the visible
 * result of each input, so that the next step starts from a settled form.
 */
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { during, shot } from './app'
import { openAsBuyer } from './buyer'
import { logInMerchant } from './merchant'
import { button, openRoute, upload } from './user'

async function addPicture(page: Page, name: string) {
  await upload(button(page, `上传${name}`))
  // The button changes its name from 上传 to 查看 once the picture is there, so pictures go up one
  // after the other and none is still on its way at submission.
  await button(page, `查看${name}`).waitFor()
}
async function chooseTime(page: Page, end: string, hour: string) {
  await page.getByRole('button', { name: end }).tap()
  const sheet = page.getByRole('dialog', { name: '时分选择' })
  await sheet.locator('.van-picker-column').first().getByText(hour, { exact: true }).tap()
  await button(sheet, '确定').tap()
  // Only the hour is chosen, and the minutes are left as the sheet offers them. For 开始时段 and 10
  // this waits for a button whose name contains 开始时段10: with any minutes.
  await page.getByRole('button', { name: `${end}${hour}:` }).waitFor()
}
/**
 * A draft or an answer may fill the field after the page has appeared, so the value is polled.
 */
const isFilled = (page: Page, label: string, text: string) => expect.poll(() => page.getByLabel(label).inputValue()).toBe(text)

test('somebody applies for a shop, in two goes, and opens it once the platform has agreed', async () => {
  const { page } = await openAsBuyer('/mymine')
  await button(page, '我要入驻').tap()
  await page.getByText('仅需三步').waitFor()
  await shot(page, 'entry-start')
  await button(page, '我要入驻').tap()
  await shot(page, 'entry-notice')
  await button(page, '同意以上协议，下一步').tap()

  await page.getByRole('checkbox', { name: '面包甜点' }).tap()
  await button(page, '选择所属总店').tap()
  await page.getByText('单店不能选择连锁总店！').waitFor()
  await page.getByLabel('商家名称').fill('小鹿手作甜品（三店）')
  await page.getByLabel('统一社会信用代码').fill('92440300MA5HXL308A')
  await button(page, '提交').tap()
  // Several fields are still empty at this point, but the missing logo is the fault that is told.
  await page.getByRole('alert').getByText('商家Logo不能为空！').waitFor()
  await shot(page, 'entry-fault')
  await addPicture(page, '商家LOGO')
  await button(page, '2026-12-22').tap()
  const days = page.getByRole('dialog', { name: '选择时间' })
  await button(days, '上个月').tap()
  await button(days, '18').tap()
  await button(days, '确认').tap()
  // The button is named by the date that it shows, so the new name proves that both the month and
  // the day were taken over.
  await button(page, '2026-11-18').waitFor()
  await chooseTime(page, '开始时段', '10')
  await chooseTime(page, '结束时段', '21')
  await button(page, '选择省份').tap()
  // Each choice opens the next level, so the order from province to district matters.
  for (const region of ['广东省', '深圳市', '南山区']) await button(page, region).tap()
  await page.getByLabel('详细地址').fill('海上世界广场C区109')
  await page.getByLabel('设置商家后台登录密码').fill('sweet123')

  // The form outlives a reload, except for the password, which is stored nowhere.
  await page.reload()
  await isFilled(page, '商家名称', '小鹿手作甜品（三店）')
  await isFilled(page, '设置商家后台登录密码', '')
  await button(page, '查看商家LOGO').waitFor()
  await page.getByRole('button', { name: '开始时段10:00' }).waitFor()
  await shot(page, 'entry-back')
  await page.getByLabel('经营者').fill('林小鹿')
  await page.getByLabel('商户电话').fill('0755-26001234')
  await page.getByLabel('法人手机号').fill('13800132046')
  await page.getByLabel('标签二').fill('现做')
  await page.getByLabel('商家介绍').fill('每天现做，卖完就收。')
  for (const paper of ['营业执照', '食品/卫生许可证', '身份证正面照', '身份证反面照']) await addPicture(page, paper)
  await page.getByLabel('设置商家后台登录名').fill('xiaolu3')
  await page.getByLabel('设置商家后台登录密码').fill('sweet123')
  // The last two digits are swapped, so the passwords differ while each is filled in and equally
  // long.
  await page.getByLabel('确认密码').fill('sweet132')
  await button(page, '提交').tap()
  await page.getByRole('alert').getByText('确认密码不一致！').waitFor()
  await page.getByLabel('确认密码').fill('sweet123')
  await shot(page, 'entry-whole')
  // The answer is lost, but the application has arrived.
  await during(page, 'drop=addorUpdateCompanyMsg', async () => {
    await button(page, '提交').tap()
    await page.getByText('入驻信息及资料提交成功').waitFor()
  })
  await shot(page, 'entry-sent')
  await button(page, '返回个人中心').tap()

  await button(page, '我要入驻').tap()
  await page.getByText('您当前有1个入驻门店正在审核中').waitFor()
  await shot(page, 'entry-waiting')
  await button(page, '查看审核').tap()
  await page.getByText('审核中').waitFor()
  await shot(page, 'entry-list')
  const now = Date.now()
  // This moves the clock of the test's own process 20 seconds ahead, not the one in the browser.
  // Whatever decides there by the time sees the waiting period pass without a real wait.
  const later = vi.spyOn(Date, 'now').mockReturnValue(now + 20_000)
  await page.reload()
  await page.getByText('审核中').waitFor({ state: 'hidden' })
  // The clock is set right before the login, which should run on the real time again.
  later.mockRestore()
  await openRoute(page, '/admindl')
  // The login takes the name and password from the form, so it works only if both arrived with the
  // application.
  await logInMerchant(page, 'xiaolu3', 'sweet123')
  await page.waitForURL('**/#/storeindex**')
  await page.getByText('小鹿手作甜品（三店）').first().waitFor()
})

test('a refused application says why, is mended on one of two phones, and withdrawn', async () => {
  const { page: other } = await openAsBuyer('/storeJoinStatList')
  await button(other, '修改资料').tap()
  await button(other, '知道了').tap()
  await other.getByLabel('商家名称').fill('从前的名字')
  // Going back leaves a draft with the old name on this phone, made before the other one sends its
  // version.
  await button(other, '上一步').tap()

  const { page } = await openAsBuyer('/storeJoinStatList')
  await button(page, '修改资料').tap()
  await page.getByRole('dialog').getByText('统一社会信用代码应为18位').waitFor()
  await shot(page, 'entry-refused')
  await button(page, '知道了').tap()
  // This one has the 18 characters that the refusal asked for.
  await page.getByLabel('统一社会信用代码').fill('92440300MA5HXL208A')
  await button(page, '提交').tap()
  await page.getByText('审核中').waitFor()
  await button(page, '撤销审核').tap()
  await page.getByText('您撤销该商户信息审核吗？').waitFor()
  // The page behind has a button of the same name, so the search is limited to the dialog.
  await button(page.getByRole('dialog'), '撤销审核').tap()
  await page.getByText('已撤销', { exact: true }).waitFor()
  await shot(page, 'entry-withdrawn')

  // The old draft on this phone is older than what was sent from the other one, so it doesn't count.
  await button(other, '修改资料').tap()
  await isFilled(other, '统一社会信用代码', '92440300MA5HXL208A')
  // The name comes from the application that was sent, so the draft from the start of the test has
  // lost to it.
  await isFilled(other, '商家名称', '小鹿手作甜品（二店）')
})
