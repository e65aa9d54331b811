import { expect, test } from 'vitest'
import { createApp, defineComponent, h, KeepAlive, type VNode } from 'vue'
import { RouterView } from 'vue-router'
import { useKeptPage } from '@/components/lists/keptPage'
import { push, readdress, router } from '@/core/router'
import { store } from '@/core/store'
import KeptPage from './KeptPage.vue'

test('a kept page comes back as it was from its details alone, to the same address and the same user', async () => {
  let built = 0
  const List = defineComponent(() => {
    useKeptPage('detail')
    const number = ++built
    return () => h('i', number)
  })
  for (const [name, component] of Object.entries({ list: List, detail: { render: () => h('b') }, other: { render: () => h('b') } }))
    router.addRoute({ path: `/${name}`, name, component, meta: { keepAlive: name === 'list' } })
  const frame = ({ Component, route }: { Component: VNode; route: { meta: object; name: string } }) =>
    h(KeepAlive, () => Component && h(KeptPage, { page: Component, key: route.name }))
  const place = document.createElement('div')
  const app = createApp(() => h(RouterView, null, { default: frame })).use(router)
  await router.replace('/list')
  app.mount(place)

  const shown = async (path: string) => {
    await push(path)
    return place.textContent
  }
  const detailAnd = async (path: string) => [await shown('/detail'), await shown(path)]
  expect(await detailAnd('/list')).toEqual(['', '1'])
  expect([await shown('/other'), await shown('/list')]).toEqual(['', '2'])
  expect(await detailAnd('/list?tab=1')).toEqual(['', '3'])
  await readdress({ tab: 2 })
  expect(await detailAnd('/list?tab=2')).toEqual(['', '3'])
  // Also when it takes the address again by which it was entered.
  await readdress({ tab: 1 })
  await readdress({ tab: 2 })
  expect(place.textContent).toBe('3')
  expect(await shown('/list?tab=3')).toBe('4')
  await push('/detail')
  store.tooggleCurUserId(7)
  expect(await shown('/list?tab=3')).toBe('5')
  app.unmount()
})
