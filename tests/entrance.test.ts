/*
 * Guards the first load in two ways: by the size of the scripts and by the requests sent before
 * the client code runs. The sizes come from the test setup through inject; the requests are read
 * from the browser's own resource timings.
 */
import { expect, inject, test } from 'vitest'
import { scriptLimit } from '../scripts/weight.mjs'
import { openApp } from './app'

/**
 * Both sides are rounded up to whole kilobytes, so an excess within the same kilobyte still
 * passes: 1025 and 2048 bytes both count as 2.
 */
const kilobytes = (bytes: number) => Math.ceil(bytes / 1024)

test.each(Object.entries(inject('scripts')))('%s stays light: `npm run bench` tells what it carries', (_, bytes) =>
  expect(kilobytes(bytes)).toBeLessThanOrEqual(kilobytes(scriptLimit)),
)

// In each row: a name, the address, a text that shows that the page is there, a pattern for the
// requests that belong to it, and their actions in order.
test.each([
  ['home', '/', '附近门店', /gbannerList/, ['gbannerList']],
  ['a product', '/?mutag=10&gid=3001&suid=5', '鲜切牛肉双人火锅套餐', /&gid=3001/, ['QuerySpellfast']],
  ['a shop', '/lifeList?id=102', '半山茶铺', /Id=102/, ['QueryCompany', 'QueryTypes', 'QuerySpellfast']],
  ['a table', '/?content=mutag%3D16%7Cid%3D102%7CscanCode%3DA3', '半山茶铺', /Id=102/, ['QueryCompany', 'QueryTypes', 'QuerySpellfast']],
])(
  '%s: what is asked before the client has come is what its page wants to know, and not asked again',
  async (_, address, text, about, wanted) => {
    const { page } = await openApp(address)
    await page.locator('#app').getByText(text).first().waitFor()
    const asked = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
    // toEqual compares order and number too, so a request sent a second time would add an entry
    // and fail.
    expect(asked.filter(name => about.test(name)).map(name => new URL(name).searchParams.get('action'))).toEqual(wanted)
  },
)
