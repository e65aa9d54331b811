/*
 * Counts how often a child page of the wallet is built while its query changes under the same
 * path, once through `readdress` and once through `push`.
 */
import { expect, test } from 'vitest'
import { createApp, defineComponent, h, nextTick } from 'vue'
import { RouterView } from 'vue-router'
import { push, readdress, router } from '@/core/router'
import WalletV2Home from './walletV2Home.vue'

test('a page of the wallet begins anew with another query, and not when it notes something in its own address', async () => {
  let built = 0
  const component = defineComponent(() => {
    // Setup runs once per build and fixes the number, so the text on the page tells which build is
    // showing.
    const number = ++built
    return () => h('b', number)
  })
  router.addRoute({ path: '/purse', component: WalletV2Home, children: [{ path: 'coins', component }] })
  const place = document.createElement('div')
  const app = createApp(RouterView).use(router)
  await push('/purse/coins')
  app.mount(place)
  await readdress({ oid: 'CZ-1' })
  await nextTick()
  expect(place.textContent).toBe('1')
  await push('/purse/coins?oid=CZ-2')
  await nextTick()
  expect(place.textContent).toBe('2')
  app.unmount()
})
