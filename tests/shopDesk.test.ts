import { expect, test } from 'vitest'
import { shot } from './app'
import { buy } from './buyer'
import { openShop } from './merchant'
import { button } from './user'

test('an order that comes in counts at once: in the badge of the console, and in the figures of the day', async () => {
  const { counter, customer } = await openShop()
  const badge = counter.getByRole('button', { name: /^订单管理/ }).locator('b')
  const figure = (name: string) => counter.locator('dl > *').filter({ hasText: name }).locator('dd')
  await counter.locator('[aria-busy=false]').first().waitFor()
  const before = Number(await badge.textContent())
  const orders = Number(await figure('总订单数').textContent())
  await shot(counter, 'console')

  await buy(customer, 3008)
  await expect.poll(() => badge.textContent(), { timeout: 8000 }).toBe(String(before + 1))
  await button(counter, '今日').tap()
  await expect.poll(() => figure('总订单数').textContent()).toBe(String(orders + 1))

  await counter.getByRole('button', { name: '到店', exact: true }).tap()
  await counter.getByRole('button', { name: /份数\(出杯数\)/ }).tap()
  const sheet = counter.getByRole('dialog', { name: '到店-份数（出杯数）统计' })
  await sheet.getByText('待核销订单份数').tap()
  await shot(counter, 'console-sheet')
})
