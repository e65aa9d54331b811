import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { shot } from './app'
import { moveClock } from './clock'
import { button, openRoute, upload } from './user'

// Steps of a shop's application for an account at Yinsheng. A shop applies once, so each kind of merchant has a test file with a server
// of its own.

export async function addPhotos(page: Page, ...names: string[]) {
  for (const what of names) {
    await upload(button(page, `上传${what}`))
    await button(page, `删除${what}`).waitFor()
  }
}
export const section = (page: Page, title: string) => page.getByRole('button', { name: title })
export const save = (page: Page) => button(page, '保存并返回').tap()

/** Chooses a region, level by level. */
export async function choosePlace(page: Page, field: string, ...names: string[]) {
  await button(page, field).tap()
  for (const name of names) await page.getByRole('dialog', { name: '选择所在地区' }).getByRole('button', { name, exact: true }).tap()
}
export async function chooseBranch(page: Page) {
  await choosePlace(page, '选择开户银行地区编码', '广东省', '深圳市')
  await button(page, '选择开户支行').tap()
  await page.getByPlaceholder('请输入银行名称').fill('工商银行')
  await shot(page, 'ys-branches')
  await button(page, '中国工商银行深圳市南山支行').tap()
}
export async function fillBasics(page: Page) {
  await page.getByPlaceholder('请填写营业执照名称').fill('小鹿手作甜品')
  await button(page, '请选择经营行业').tap()
  await button(page, '快餐店').tap()
  await page.getByPlaceholder('用于接收重要通知').fill('xiaolu@example.com')
  await page.getByPlaceholder('输入客户经理姓名').fill('何建民')
}
export async function fillPerson(page: Page) {
  await section(page, '法人/经营者信息').tap()
  // The text on the merchant's identity card fills in the form by itself.
  await expect.poll(() => page.getByLabel('证件有效期').inputValue()).toBe('2015.03.12-2035.03.12')
  await shot(page, 'ys-person')
  await page.getByPlaceholder('非常重要').fill('13800132046')
  await save(page)
}

/** Moves the clock until the review is so many steps further. */
export async function awaitState(page: Page, title: string, steps = 2) {
  for (let step = 0; step < steps; step++) {
    moveClock(20_000)
    await openRoute(page, '/storeindex')
    await openRoute(page, '/sepAplyYSIndex')
    await page.getByRole('heading', { level: 2 }).waitFor()
  }
  await page.getByRole('heading', { name: title }).waitFor()
}
export async function sign(page: Page) {
  const [contract] = await Promise.all([page.waitForEvent('popup'), button(page, '立即签约').tap()])
  await contract.getByText('确认签约').tap()
  await contract.getByText('签约成功').waitFor()
}
