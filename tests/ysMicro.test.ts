/*
 * Covers the merchant without a licence, who proves his home instead and names another person to
 * receive the money. It runs from the first section through submission and signing to the end,
 * with one failed lookup on the way.
 */
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { openCounter } from './merchant'
import { button } from './user'
import { awaitState, chooseBranch, choosePlace, fillBasics, fillPerson, save, section, sign, addPhotos } from './yinsheng'

test('who has no licence shows his home and a lease, and has the money sent to somebody else; what can’t be looked up is asked for again', async () => {
  const { page } = await openCounter('/sepAplyYSIndex', 'xiaolu')
  await section(page, '商户基本信息').tap()
  await during(page, 'refuse=ys/merchant/apply/mcc', async () => {
    await button(page, '小微商户').tap()
    await button(page, '请选择经营行业').tap()
    await page.getByText('暂时无法办理').last().waitFor()
    await shot(page, 'ys-failed')
  })
  // The refusal has ended with the block above, so this second try gets through. The list is then
  // closed again because `fillBasics` opens it itself.
  await button(page, '点击重试').tap()
  await button(page, '快餐店').waitFor()
  await button(page, '关闭').tap()
  await fillBasics(page)
  await choosePlace(page, '选择省市区', '北京市', '东城区')
  // The address starts out as the chosen levels joined together: 北京市 and 东城区.
  await expect.poll(() => page.getByLabel('营业详细地址').inputValue()).toBe('北京市东城区')
  await shot(page, 'ys-micro')
  await save(page)
  await page.getByText('居住地照片上传').waitFor()
  expect(await section(page, '营业执照信息').count()).toBe(0)
  await fillPerson(page)

  await section(page, '居住地照片上传').tap()
  await addPhotos(page, '第二页')
  await shot(page, 'ys-home')
  await save(page)

  await section(page, '结算账户信息').tap()
  await button(page, '对私结算（非法人）').tap()
  await addPhotos(
    page,
    '结算银行卡正面',
    '结算银行卡反面',
    '被授权人身份证人像面',
    '被授权人身份证国徽面',
    '结算授权书',
    '法人手持结算授权书',
  )
  // Read from the authorised person's card, so it is her name and not the merchant's.
  await expect.poll(() => page.getByLabel('开户户名').inputValue()).toBe('王芳')
  await chooseBranch(page)
  await page.getByLabel('银行预留手机号').fill('13800132017')
  await save(page)
  await shot(page, 'ys-micro-main')
  await button(page, '提交进件申请').tap()
  await page.getByText('禾木集正在进行初审').waitFor()
  await awaitState(page, '资料提交成功，还差最后一步')
  await sign(page)
  // Three steps at once, the same way that the company's test goes in two and one.
  await awaitState(page, '进件/分账已完成', 3)
})
