/*
 * Sets up two pages that redirect to each other without end and checks that `endLoops` breaks the
 * circle at home, then lets the user try again.
 */
import { expect, test } from 'vitest'
import { push, replace, router, whenEntered } from '@/core/router'
import { waitFor } from '@/testing/waitFor'
import { endLoops } from './backStack'

test('two pages that send the user to one another end at home', async () => {
  let count = 0
  for (const path of ['/', '/denglu', '/wxCallback']) router.addRoute({ path, component: { template: '<i />' } })
  endLoops()
  whenEntered(({ path }) => {
    count++
    if (path === '/denglu') void replace('/wxCallback')
    if (path === '/wxCallback') void push({ path: '/denglu', query: { time: count } })
  })
  await push('/denglu')
  await waitFor(() => expect(router.currentRoute.value.path).toBe('/'))
  // Each path is let in 12 times, so both pages and home make about 25 entries.
  expect(count).toBeLessThan(40)

  // A touch of the user allows the page to be tried again.
  window.dispatchEvent(new Event('pointerdown'))
  count = 0
  await push('/denglu')
  expect(count).toBeGreaterThan(0)
  await waitFor(() => expect(router.currentRoute.value.path).toBe('/'))
})
