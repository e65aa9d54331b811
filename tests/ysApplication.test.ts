import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { moveClock } from './clock'
import { openCounter } from './merchant'
import { button, openRoute } from './user'

const png = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')
async function upload(page: Page, what: string, name = 'photo.png') {
  await button(page, `上传${what}`).tap()
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, '从相册选择').tap()])
  await chooser.setFiles({ name, mimeType: 'image/png', buffer: png })
  await button(page, `删除${what}`).waitFor()
}
const section = (page: Page, title: string) => page.getByRole('button', { name: title })
const save = (page: Page) => button(page, '保存并返回').tap()

/** Leads through the levels of a list of regions. */
async function choosePlace(page: Page, field: string, ...names: string[]) {
  await button(page, field).tap()
  for (const name of names) await page.getByRole('dialog', { name: '选择所在地区' }).getByRole('button', { name, exact: true }).tap()
}
async function fillBasics(page: Page, trade: string) {
  await page.getByPlaceholder('请填写营业执照名称').fill('深圳市小鹿手作甜品店')
  await button(page, '请选择经营行业').tap()
  await button(page, trade).tap()
  await page.getByPlaceholder('用于接收重要通知').fill('xiaolu@example.com')
  await page.getByPlaceholder('输入客户经理姓名').fill('何建民')
}
async function fillPerson(page: Page) {
  await section(page, '法人/经营者信息').tap()
  // His identity card is read while he looks.
  await expect.poll(() => page.getByLabel('证件有效期').inputValue()).toBe('2015.03.12-2035.03.12')
  await shot(page, 'ys-person')
  await page.getByPlaceholder('非常重要').fill('13800132046')
  await save(page)
}
async function fillAccount(page: Page, type: string) {
  await section(page, '结算账户信息').tap()
  await button(page, type).tap()
  await upload(page, '结算银行卡正面')
  await upload(page, '结算银行卡反面')
  await expect.poll(() => page.getByLabel('银行账号').inputValue()).toBe('6222024000088663152')
  await choosePlace(page, '选择开户银行地区编码', '广东省', '深圳市')
  await button(page, '选择开户支行').tap()
  await page.getByPlaceholder('请输入银行名称').fill('工商银行')
  await shot(page, 'ys-branches')
  await button(page, '中国工商银行深圳市南山支行').tap()
  await shot(page, 'ys-account')
}

test('a sole trader applies section by section, corrects what was refused, and signs', async () => {
  const { page } = await openCounter('/sepAplyYSIndex', 'xiaolu')
  await section(page, '商户基本信息').tap()
  await fillBasics(page, '快餐店')
  await shot(page, 'ys-basics')
  await save(page)
  await fillPerson(page)

  // What was typed in a section that is left without saving is gone; what was saved outlives a reload.
  await section(page, '营业执照信息').tap()
  await page.getByLabel('营业执照名称').fill('别的店')
  await page.goBack()
  await page.reload()
  await page.getByText('60%').waitFor()
  await section(page, '营业执照信息').tap()
  await expect.poll(() => page.getByLabel('营业执照名称').inputValue()).toBe('小鹿手作甜品')
  await choosePlace(page, '选择执照注册省市代码', '广东省', '深圳市', '南山区')
  await save(page)

  await fillAccount(page, '对私结算（法人）')
  await page.getByLabel('开户户名').fill('王芳')
  await save(page)
  await shot(page, 'ys-complete')
  await during(page, 'drop=ys/merchant/apply/save', async () => {
    await button(page, '提交进件申请').tap()
    await page.getByText('禾木集正在进行初审').waitFor()
  })
  await shot(page, 'ys-review')

  /** Two steps of the review later. */
  async function awaitState(title: string) {
    for (let step = 0; step < 2; step++) {
      moveClock(20_000)
      await openRoute(page, '/storeindex')
      await openRoute(page, '/sepAplyYSIndex')
      await page.getByRole('heading', { level: 2 }).waitFor()
    }
    await page.getByRole('heading', { name: title }).waitFor()
  }
  await awaitState('未通过')
  await page.getByText('开户户名应为“林小鹿”').waitFor()
  await shot(page, 'ys-refused')
  await button(page, '修改').tap()
  await section(page, '结算账户信息').tap()
  await page.getByLabel('开户户名').fill('林小鹿')
  await save(page)
  await button(page, '提交进件申请').tap()
  await page.getByText('禾木集正在进行初审').waitFor()
  await awaitState('资料提交成功，还差最后一步')
  await shot(page, 'ys-sign')
  const [contract] = await Promise.all([page.waitForEvent('popup'), button(page, '立即签约').tap()])
  await contract.getByText('确认签约').tap()
  await contract.getByText('签约成功').waitFor()
  await awaitState('进件/分账已完成')
})

test('who has no licence shows his home and a lease; what can’t be looked up is asked for again', async () => {
  const { page } = await openCounter('/ysJJData_main', 'banshan')
  await section(page, '商户基本信息').tap()
  await during(page, 'refuse=ys/merchant/apply/mcc', async () => {
    await button(page, '小微商户').tap()
    await button(page, '请选择经营行业').tap()
    await page.getByText('暂时无法办理').last().waitFor()
    await shot(page, 'ys-failed')
  })
  await button(page, '点击重试').tap()
  await button(page, '快餐店').waitFor()
  await button(page, '关闭').tap()
  await fillBasics(page, '快餐店')
  await choosePlace(page, '选择省市区', '北京市', '东城区')
  await expect.poll(() => page.getByLabel('营业详细地址').inputValue()).toBe('北京市东城区')
  await shot(page, 'ys-micro')
  await save(page)
  await page.getByText('居住地照片上传').waitFor()
  expect(await section(page, '营业执照信息').count()).toBe(0)

  await section(page, '居住地照片上传').tap()
  await upload(page, '第二页')
  await shot(page, 'ys-home')
  await save(page)
  await shot(page, 'ys-micro-main')
})
