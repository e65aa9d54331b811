import { expect, test } from 'vitest'
import { buildDemo, serveDemo } from '../scripts/demo.mjs'
import { openApp } from './app'

test('of ten thousand rows only those near the screen are in the page, and each is where it belongs', async () => {
  const file = 'tests/longList/index.html'
  const { folder, remove } = await buildDemo(file)
  const { address, close } = await serveDemo(folder)
  try {
    const { page } = await openApp()
    await page.goto(address + file)
    const shown = () => page.locator('h3').count()
    await expect.poll(shown).toBeGreaterThan(10)
    expect(await shown()).toBeLessThan(50)
    const whole = await page.evaluate(() => document.body.scrollHeight)

    await page.evaluate(height => scrollTo(0, height / 2), whole)
    await page.getByText('门店 5000', { exact: true }).waitFor()
    await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
    await page.getByText('门店 9999', { exact: true }).waitFor()
    expect(await shown()).toBeLessThan(50)
  } finally {
    await Promise.all([close(), remove()])
  }
})
