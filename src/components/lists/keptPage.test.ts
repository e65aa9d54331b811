/*
 * Shows a list and two plain pages through the shared router and a `KeepAlive`, and notes after
 * each of four pushes how often `startAnew` has been called so far.
 */
import { expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, KeepAlive } from 'vue'
import { RouterView } from 'vue-router'
import { router } from '@/core/router'
import { useKeptPage } from './keptPage'

test('a kept page starts anew unless the user comes back from one of its details', async () => {
  const startAnew = vi.fn()
  const List = defineComponent(() => {
    useKeptPage(['detail'], startAnew)
    return () => h('i')
  })
  router.addRoute({ path: '/list', name: 'list', component: List })
  for (const name of ['detail', 'other']) router.addRoute({ path: `/${name}`, name, component: { render: () => h('b') } })
  const slots = { default: ({ Component }: { Component: object }) => h(KeepAlive, () => Component && h(Component)) }
  // The route is set before the app gets the router: installed without one, it would begin a
  // navigation of its own to the document's address.
  await router.replace('/list')
  const app = createApp(() => h(RouterView, null, slots)).use(router)
  app.mount(document.createElement('div'))

  const calls = []
  for (const path of ['/detail', '/list', '/other', '/list']) {
    await router.push(path)
    await new Promise(done => setTimeout(done, 20))
    calls.push(startAnew.mock.calls.length)
  }
  expect(calls).toEqual([0, 0, 0, 1])
  app.unmount()
})
