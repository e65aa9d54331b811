/*
 * Checks that the old home page returns to its scroll position after a visit to a product, and
 * that a reload shows the earlier products while the server is slow.
 */
import { expect, test } from 'vitest'
import { during, openApp, shot } from './app'
import { leaveBy } from './user'

test('the old home page comes back as it was left, and begins with what it showed last', async () => {
  const app = await openApp('/mysyold')
  const { page } = app
  const products = page.getByRole('link').filter({ hasText: '优惠价' })
  await shot(page, 'old-home')
  const first = await products.first().getByRole('heading').innerText()
  const place = await leaveBy(products.nth(5))
  // At the top, a page that had forgotten its place would pass as well.
  expect(place).toBeGreaterThan(0)
  await page.waitForURL('**/#/spxiangq?**')

  await during(app, 'slow=3000', async () => {
    await page.goBack()
    await expect.poll(() => page.evaluate(() => scrollY)).toBe(place)
    await page.reload()
    // The limit of 2500 is below the 3000 of the slow setting, so products that waited for a new
    // answer would come too late.
    await products.first().waitFor({ timeout: 2500 })
    expect(await products.first().getByRole('heading').innerText()).toBe(first)
  })
})
