/*
 * Follows one company's application for an account at Yinsheng from the first section to the
 * finished payout setup. The sections are filled in and saved one by one, then the whole is sent,
 * refused, corrected, sent again and signed. It is a single long test because every stage builds
 * on what the server has kept from the one before. The reviews pass only when `awaitState` moves
 * the clock.
 */
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { openCounter } from './merchant'
import { button, openRoute, upload } from './user'
import { awaitState, chooseBranch, choosePlace, fillBasics, fillPerson, save, section, sign, addPhotos } from './yinsheng'

test('a company applies section by section, corrects what was refused, and signs', async () => {
  const { page } = await openCounter('/storeindex', 'xiaolu')
  await button(page, '商家进件').tap()
  await section(page, '商户基本信息').tap()
  await button(page, '企业商户').tap()
  await fillBasics(page)
  await shot(page, 'ys-basics')
  await save(page)
  await fillPerson(page)

  // A section that is left without saving loses what was typed. What was saved outlives a reload.
  await section(page, '营业执照信息').tap()
  await page.getByLabel('营业执照名称').fill('别的店')
  await button(page, '返回').tap()
  // Two sections are saved so far. The one just left must add nothing; once the licence is really
  // saved, the figure rises to 80%.
  await page.getByText('60%').waitFor()
  await page.reload()
  await page.getByText('60%').waitFor()
  await section(page, '营业执照信息').tap()
  // This is the name given in the basics, which the licence section takes over, and not the 别的店
  // typed a moment ago.
  await expect.poll(() => page.getByLabel('营业执照名称').inputValue()).toBe('小鹿手作甜品')
  // Back by the phone's own key, and a reload, keep what was typed.
  await choosePlace(page, '选择执照注册省市代码', '广东省', '深圳市', '南山区')
  await page.getByLabel('注册地址').fill('工业七路9号')
  await page.goBack()
  await button(page, '提交进件申请').waitFor()
  await page.reload()
  await shot(page, 'ys-begun')
  await page.getByRole('button', { name: '营业执照信息', exact: false }).getByText('继续填写').tap()
  await expect.poll(() => page.getByLabel('注册地址').inputValue()).toBe('工业七路9号')
  // A failed update of the shop's own record doesn't hold up the application.
  await button(page, '删除营业执照').tap()
  await during(page, 'refuse=companyMsgInfo/update', async () => {
    // The address read from the new photo, 10号, replaces the 9号 typed before; the change shows
    // that the reading has arrived.
    await upload(button(page, '上传营业执照'), [
      '营业执照~统一社会信用代码：92440300MA5HXL108A~名称：小鹿手作甜品~住所：工业七路10号~营业期限：2026-11-03至长期.png',
    ])
    await expect.poll(() => page.getByLabel('注册地址').inputValue()).toBe('工业七路10号')
    await save(page)
    await page.getByText('暂时无法办理').waitFor()
  })
  await page.getByText('80%').waitFor()

  await section(page, '结算账户信息').tap()
  await button(page, '对公结算').tap()
  await addPhotos(page, '开户许可证')
  // The account's licence names its owner, who is somebody else here.
  await expect.poll(() => page.getByLabel('开户户名').inputValue()).toBe('深圳市南山区芳姐小吃店')
  await chooseBranch(page)
  await shot(page, 'ys-account')
  await save(page)
  await shot(page, 'ys-complete')
  // The answer is lost, but the page must still show that the review has begun.
  await during(page, 'drop=ys/merchant/apply/save', async () => {
    await button(page, '提交进件申请').tap()
    await page.getByText('禾木集正在进行初审').waitFor()
  })
  await shot(page, 'ys-review')
  await page.goBack()
  await button(page, '已提交').waitFor()
  await shot(page, 'ys-sent')
  await page.goForward()
  await button(page, '完成').tap()
  await button(page, '商家进件').waitFor()

  await awaitState(page, '未通过')
  await page.getByText('开户户名应为“小鹿手作甜品”').waitFor()
  await shot(page, 'ys-refused')
  await button(page, '修改').tap()
  await section(page, '结算账户信息').tap()
  await page.getByLabel('开户户名').fill('小鹿手作甜品')
  await save(page)
  await button(page, '提交进件申请').tap()
  await page.getByText('禾木集正在进行初审').waitFor()
  await awaitState(page, '资料提交成功，还差最后一步')
  await openRoute(page, '/storeindex')
  await button(page, '商户提现设置').tap()
  await page.getByText('待签约').waitFor()
  await shot(page, 'ys-unsigned')
  await button(page, '去签约').tap()
  await shot(page, 'ys-sign')
  await sign(page)
  // Two steps of 20 seconds lead to the accepted application, and one more to the finished split
  // of payments.
  await awaitState(page, '商户进件已成功')
  await awaitState(page, '进件/分账已完成', 1)
  await shot(page, 'ys-passed')
})
