/*
 * Opens the map picker with system parameters of the test's choice and picks places by tap, by
 * name and by keyboard. `openPicker` rewrites the server's parameters on their way to the client,
 * which decides the map provider and whether there is a map at all. What was picked is read from
 * local storage, where the picker leaves it for the page that it returns to.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type App, during, openApp, shot } from './app'
import { button, openRoute } from './user'

const places = (page: Page) => page.getByRole('button', { name: /米$/ })
const map = (page: Page) => page.getByRole('application')
const field = (page: Page) => page.getByPlaceholder('请输入关键字')
/**
 * Gives null as long as nothing has been picked.
 */
const picked = (page: Page) => page.evaluate(() => JSON.parse(localStorage.getItem('QZV_CurSelAddr') ?? 'null'))

/** The picker, opened from another page, in a deployment with other system parameters. */
async function openPicker(parameters: Record<string, string | undefined> = {}): Promise<App> {
  const app = await openApp('/')
  const { page } = app
  await page.route(/QuerySysInfo/, async route => {
    const response = await route.fetch()
    const body = await response.json()
    // Each parameter named by the caller is first taken out, then put back only if it has a value.
    // So `{ curMapType: '1' }` replaces that one, and `{ curAMapAccount: undefined }` removes it
    // altogether.
    const given = body.data.filter(({ param }: { param: string }) => !(param in parameters))
    const others = Object.entries(parameters).flatMap(([param, remarks]) => (remarks ? { param, remarks } : []))
    await route.fulfill({ response, json: { ...body, data: [...given, ...others] } })
  })
  // The client has read its parameters once by now; only a new start reads the changed ones.
  await page.reload()
  await button(page, '深圳市').waitFor()
  await openRoute(page, '/selMapAddr')
  return app
}

test.each([
  ['AMap', {}],
  ['Tencent', { curMapType: '1', curTMapAccount: '{"key":"local","securitykey":"local","appName":"local"}' }],
])('on the map of %s a place is found by a tap, by its name and further down the list', async (provider, parameters) => {
  const { page } = await openPicker(parameters)
  await places(page).first().waitFor()
  expect(await places(page).first().innerText()).toContain('巷口老火锅')
  await shot(page, `map-${provider}`)

  await map(page).tap({ position: { x: 60, y: 60 } })
  await expect.poll(() => places(page).first().innerText()).not.toContain('巷口老火锅')
  const drawn = async () => {
    // Scrolls to the last place at every poll, so that the list goes on growing until more than
    // ten are there.
    await places(page).last().scrollIntoViewIfNeeded()
    return places(page).count()
  }
  await expect.poll(drawn).toBeGreaterThan(10)

  await field(page).fill('火锅')
  await field(page).press('Enter')
  await expect.poll(() => page.locator('[data-row]').count()).toBe(1)
  await shot(page, `map-${provider}-found`)
  await page.getByRole('button', { name: /^巷口老火锅/ }).tap()
  await page.waitForURL('**/#/')
  expect(await picked(page)).toMatchObject({
    province: '广东省',
    city: '深圳市',
    area: '南山区',
    areaCode: '440305',
    lng: 113.9364,
    lat: 22.5173,
  })
})

test('a search that was refused is made again, and one that is answered too late has no say', async () => {
  const app = await openPicker()
  const { page } = app
  await places(page).first().waitFor()
  await during(app, 'refuse', async () => {
    await map(page).tap({ position: { x: 60, y: 60 } })
    await button(page, '点击重试').waitFor()
  })
  await button(page, '点击重试').tap()
  await places(page).first().waitFor()

  // Waits only for the answer to the search word, which stands encoded in the address; the later
  // tap on the map asks without it.
  const late = page.waitForResponse(/maps\/places\?.*%E7%81%AB%E9%94%85/)
  await during(app, 'slow=1500', async () => {
    const asked = page.waitForRequest(/maps\/places/)
    await field(page).fill('火锅')
    await field(page).press('Enter')
    // The slowed section ends as soon as the search has been sent, so the tap that follows is
    // outside it and can be answered first.
    await asked
  })
  await map(page).tap({ position: { x: 300, y: 60 } })
  await places(page).first().waitFor()
  // The late answer must have arrived in full, with some time to do harm, before the rows are
  // counted. The search finds a single place, so more than four rows mean that the tap's result
  // still stands.
  await (await late).finished()
  await page.waitForTimeout(300)
  await expect.poll(() => page.locator('[data-row]').count()).toBeGreaterThan(4)
})

test('with the keyboard alone the map is moved and a place picked; who may not be located is told', async () => {
  const { page } = await openPicker()
  await places(page).first().waitFor()
  await button(page, '重新定位').press('Enter')
  await button(page, '同意并继续').press('Enter')
  await page.getByText('定位获取失败！').waitFor()
  // After locating has failed, the user declines, and the list of places must come back.
  await button(page, '拒绝').last().press('Enter')
  await places(page).first().waitFor()

  await map(page).focus()
  // Moves the map two steps right and one down, zooms out and confirms. The nearest place must
  // then be another one.
  for (const key of ['ArrowRight', 'ArrowRight', 'ArrowDown', '-', 'Enter']) await page.keyboard.press(key)
  await expect.poll(() => places(page).first().innerText()).not.toContain('巷口老火锅')
  await shot(page, 'map-keys')
  const name = await places(page).first().locator('b').innerText()
  await places(page).first().press('Enter')
  await page.waitForURL('**/#/')
  expect((await picked(page)).name).toBe(name)
})

test('a deployment without a map account says so', async () => {
  const { page } = await openPicker({ curAMapAccount: undefined })
  await page.getByText('地图暂未开通').waitFor()
  await shot(page, 'map-absent')
})
