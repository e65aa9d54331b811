import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { button } from './user'

test('the old home page comes back as it was left, and begins with what it showed last', async () => {
  const app = await openApp('/mysyold')
  const { page } = app
  const products = page.getByRole('link').filter({ hasText: '优惠价' })
  await button(page, '关闭').tap()
  await shot(page, 'old-home')
  const first = await products.first().getByRole('heading').innerText()
  // Waits until nothing covers the card: otherwise the tap would scroll the page further.
  await products.nth(5).tap({ trial: true })
  const place = await page.evaluate(() => scrollY)
  expect(place).toBeGreaterThan(0)
  await products.nth(5).tap()
  await page.waitForURL('**/#/spxiangq?**')

  await during(app, 'slow=3000', async () => {
    await page.goBack()
    await expect.poll(() => page.evaluate(() => scrollY)).toBe(place)
    await page.reload()
    await products.first().waitFor({ timeout: 2500 })
    expect(await products.first().getByRole('heading').innerText()).toBe(first)
  })
})
