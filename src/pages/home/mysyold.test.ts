/*
 * Mounts the page behind a real route, with a fake server and an observer that reports the foot of
 * the list as visible, so that the page asks for more without any scrolling. The first page brings
 * one product and the next is refused, which has to end in the usual closing words.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { RouterView } from 'vue-router'
import { push, router } from '@/core/router'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import MySyOld from './mysyold.vue'

/** The foot of the list is always in view. */
class Observer {
  constructor(readonly report: (entries: object[]) => void) {}
  /**
   * Reports only after `observe` has returned, as a real observer does.
   */
  observe = () => setTimeout(() => this.report([{ isIntersecting: true }]))
  disconnect() {}
}
vi.stubGlobal('IntersectionObserver', Observer)

test('a few products are all that there are, also where the server refuses to go on', async () => {
  fakeServer.reply = address => {
    if (!address.includes('pIndex')) return { body: { rspCode: 0, data: [] } }
    return {
      body: address.includes('pIndex=1') ? { rspCode: 0, data: [{ sid: 1, productName: '茶' }] } : { rspCode: 1, rspMsg: '暂无数据' },
    }
  }
  router.addRoute({ path: '/old', component: MySyOld })
  await push('/old')
  const place = document.createElement('div')
  const app = createApp(RouterView).use(router)
  app.mount(place)
  // The server's own 暂无数据 would match here too; the next line tells the two apart.
  await waitFor(() => expect(place.textContent).toMatch(/暂无/))
  expect(place.textContent).toContain('暂无更多商品~')
  app.unmount()
})
