/*
 * Drives `backFromKuaiShou` through the real router and checks both its answer and the address at
 * which the user ends up. The three kept values are written afresh before each test, because one
 * return uses them up.
 */
import { beforeEach, expect, test } from 'vitest'
import { router } from '@/core/router'
import { kept } from '@/core/storage'
import { backFromKuaiShou } from './kuaiShouReturn'

for (const name of ['spxiangq', 'toddxq']) router.addRoute({ path: `/${name}`, name, component: { template: '<i />' } })
router.addRoute({ path: '/', component: { template: '<i />' } })

const state = '1|45|7|app|3f9c'
beforeEach(() => {
  kept.kuaiShouAuthState.write(state)
  kept.kuaiShouParams.write({ gid: '12' })
  kept.kuaiShouOrderInfo.write({ payno: 'P1' })
})

// The third query differs from the first just in its state, 46 for 45. It still brings the product
// back, but not the order.
test.each([
  ['with a share leads to its order', { algt: 1, aust: 1, state }, '/toddxq?payno=P1', true],
  ['without one leads to the product', { algt: 1, aust: 0, state }, '/spxiangq?gid=12', false],
  ["with somebody else's state does too", { algt: 1, aust: 1, state: '1|46|7|app|3f9c' }, '/spxiangq?gid=12', false],
  ['is not every visit', { gid: 3 }, '/spxiangq?gid=3', false],
])('a return from Kuaishou %s', async (_, query, place, hasLeft) => {
  await router.push({ path: '/spxiangq', query })
  expect(await backFromKuaiShou()).toBe(hasLeft)
  expect(router.currentRoute.value.fullPath).toBe(place)
})

test('a return counts once', async () => {
  const comeBack = async () => {
    await router.push({ path: '/spxiangq', query: { algt: 1, aust: 1, state } })
    return backFromKuaiShou()
  }
  // The first return removes the kept product, order and state. The second therefore finds no
  // product, goes to `/` and answers true, although its query is the same.
  await comeBack()
  expect(await comeBack()).toBe(true)
  expect(router.currentRoute.value.fullPath).toBe('/')
})
