/*
 * Checks how a city gets chosen and what follows from it: by letter, by search, by the position of
 * the phone, or by hand when the position is refused. openPicker starts on the city page with a
 * position in Guangzhou already permitted, and the tests then accept or decline its use in the app
 * itself. chosenCity reads the result from the home page. The last test uses the position for
 * distances instead.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { button } from './user'

const guangzhou = { latitude: 23.1418, longitude: 113.3258 }
/**
 * Takes the first text that is one unbroken word ending in 市, such as 厦门市. Longer sentences that
 * mention a city have other endings or spaces and do not match.
 */
const chosenCity = (page: Page) => page.getByText(/^\S+市$/).first()

async function openPicker() {
  const { page } = await openApp('/')
  // Permission and position belong to the browser context and have to be there before the picker
  // asks for them.
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(guangzhou)
  await page.goto(page.url().replace(/#.*/, '#/switchcity?lt=1'))
  return page
}

test('a city chosen by its letter, or by a search, is the one that the home page shows', async () => {
  const page = await openPicker()
  await button(page, '拒绝').tap()
  await button(page, 'X').tap()
  // A function rather than a value, so that the poll measures again while the list is still
  // scrolling to the letter.
  const topOfX = () => page.getByRole('heading', { name: 'X', exact: true }).evaluate(heading => heading.getBoundingClientRect().top)
  await expect.poll(topOfX).toBeLessThan(150)
  await shot(page, 'city-letter')
  await button(page, '厦门市').tap()
  await page.waitForURL('**/#/')
  await expect.poll(() => chosenCity(page).innerText()).toBe('厦门市')

  // The address ends in "#/" after the choice, so the appended text becomes the route
  // "#/switchcity?lt=1".
  await page.goto(page.url() + 'switchcity?lt=1')
  await button(page, '拒绝').tap()
  const field = page.getByPlaceholder('请输入搜索关键词')
  await field.fill('xyz')
  await page.getByText('无匹配城市').waitFor()
  // The beginning of the name in Latin letters is enough to find 深圳市.
  await field.fill('shenz')
  await button(page, '深圳市').last().tap()
  await expect.poll(() => chosenCity(page).innerText()).toBe('深圳市')
  // A reload empties the memory of the page, so the city shown afterwards must have been stored.
  await page.reload()
  await expect.poll(() => chosenCity(page).innerText()).toBe('深圳市')
})

test('who is in another city than he browses is asked once whether to switch', async () => {
  const page = await openPicker()
  await button(page, '同意并继续').tap()
  await page.getByText('当前: 广州').waitFor()
  await shot(page, 'city-located')
  // The phone is in Guangzhou and the user picks Shenzhen. The home page offers to switch only
  // because the two differ.
  await button(page, '深圳市').first().tap()
  await page.waitForURL('**/#/')
  await page.reload()
  await page.getByText('定位显示您在广州市').waitFor()
  await shot(page, 'city-elsewhere')
  await button(page, '切换到广州市').tap()
  await expect.poll(() => chosenCity(page).innerText()).toBe('广州市')
})

test('a phone that does not say where it is leaves the picker usable', async () => {
  // Opened without openPicker, so the browser has no permission to give a position, and agreeing
  // in the app ends in a failure.
  const { page } = await openApp('/switchcity?lt=1')
  await button(page, '同意并继续').tap()
  await button(page, '同意').tap()
  await page.getByText('请开启定位权限！').waitFor()
  await page.getByText('定位失败').waitFor()
  await shot(page, 'city-refused')
  await button(page, '成都市').first().tap()
  await page.waitForURL('**/#/')
})

test('who has agreed to be located at a shop sees how far its products are, also after a reload, and the nearest shops at home', async () => {
  const { page } = await openApp()
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(guangzhou)
  await page.goto(`${page.url()}lifeList?id=102`)
  await button(page, '同意').tap()
  await page.goto(page.url().replace(/#.*/, '#/spxiangq?gid=3009'))
  await page.getByText(/距你[\d.]+Km/).waitFor()
  await page.reload()
  await page.getByText(/距你[\d.]+Km/).waitFor()
  // The wait starts together with the tap, or a quick request would be missed. The pattern finds
  // lat both in a query (&lat=) and in JSON ("lat":), and the address and body are joined because
  // either may carry it. 23.1 is the beginning of the latitude set above.
  const [request] = await Promise.all([page.waitForRequest(/[?&"]lat[="]/), button(page, '返回').tap()])
  expect(request.url() + request.postData()).toContain('23.1')
})
