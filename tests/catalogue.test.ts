import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { during, shot } from './app'
import { openCounter } from './merchant'

const names = (page: Page) => page.locator('[data-row] b').allInnerTexts()
const handle = (page: Page, place: number) => page.locator(`[data-row="${place}"] button`)

/** Held for a moment, a row comes off and goes with the finger to the place of another. */
async function drag(page: Page, from: number, to: number, before?: () => Promise<unknown>) {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  const [start, end] = await Promise.all([from, to].map(async place => (await handle(page, place).boundingBox())!.y + 26))
  await touch('touchStart', { x: 200, y: start })
  await page.waitForTimeout(500)
  for (let step = 1; step <= 8; step++) await touch('touchMove', { x: 200, y: start + ((end - start) * step) / 8 })
  await before?.()
  await touch('touchEnd')
}

test('products are put in order by finger and by keys; a refused order slides back', async () => {
  const { page } = await openCounter('/productSort?id=0')
  await handle(page, 3).waitFor()
  const [first, second, third, fourth] = await names(page)
  await drag(page, 0, 2, () => shot(page, 'sort-held'))
  await expect.poll(async () => (await names(page)).slice(0, 3)).toEqual([second, third, first])
  await shot(page, 'sort-done')

  await during(page, 'refuse=app/product/updateSort', async () => {
    await drag(page, 0, 1)
    await page.getByText('暂时无法办理，请稍后再试').waitFor()
  })
  await expect.poll(async () => (await names(page)).slice(0, 4)).toEqual([second, third, first, fourth])

  await handle(page, 1).focus()
  await page.keyboard.press('Enter')
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Enter')
  await expect.poll(async () => (await names(page)).slice(0, 3)).toEqual([third, second, first])
  await page.reload()
  await expect.poll(async () => (await names(page)).slice(0, 4)).toEqual([third, second, first, fourth])
})
