/*
 * Mounts the app with three small routes and follows when a list page is reused and when it is
 * built anew. Every build of the list takes the next number and draws it, so the text on the
 * screen tells which instance is shown.
 */
import { expect, test } from 'vitest'
import { createApp, defineComponent, h, nextTick, onActivated } from 'vue'
import { useKeptPage } from '@/components/lists/keptPage'
import { push, readdress, router } from '@/core/router'
import { store } from '@/core/store'
import App from './App.vue'

test('a kept page comes back as it was from its details alone, to the same address and the same user', async () => {
  let built = 0
  let shownLast = 0
  const List = defineComponent(() => {
    useKeptPage('detail')
    const number = ++built
    onActivated(() => (shownLast = number))
    return () => h('i', number)
  })
  // Only the list is marked to be kept alive.
  for (const [name, component] of Object.entries({ list: List, detail: { render: () => h('b') }, other: { render: () => h('b') } }))
    router.addRoute({ path: `/${name}`, name, component, meta: { keepAlive: name === 'list' } })
  const place = document.createElement('div')
  const app = createApp(App).use(router)
  await router.replace('/list')
  app.mount(place)

  const shown = async (path: string) => {
    await push(path)
    await nextTick()
    return place.textContent
  }
  // Goes by way of the details, the one page named to `useKeptPage`.
  const detailAnd = async (path: string) => [await shown('/detail'), await shown(path)]
  expect(await detailAnd('/list')).toEqual(['', '1'])
  expect([await shown('/other'), await shown('/list')]).toEqual(['', '2'])
  expect(await detailAnd('/list?tab=1')).toEqual(['', '3'])
  // The address changes under the open page, and instance 3 is then found under tab 2.
  await readdress({ tab: 2 })
  expect(await detailAnd('/list?tab=2')).toEqual(['', '3'])
  // The page is also kept when it takes the address again by which it was entered.
  await readdress({ tab: 1 })
  await readdress({ tab: 2 })
  expect(place.textContent).toBe('3')
  expect(await shown('/list?tab=3')).toBe('4')
  // A page's work for each visit runs here, too.
  expect(shownLast).toBe(4)
  // The address and the way back are those of a kept page; only the user differs, so a fifth is
  // built.
  await push('/detail')
  store.tooggleCurUserId(7)
  expect(await shown('/list?tab=3')).toBe('5')
  app.unmount()
})
