/*
 * Mounts the advertising strip against a fake server and compares the addresses of its pictures.
 * What is shown depends on the server's answer and on `innerDomain` in the shared store, so each
 * case sets both before mounting.
 */
import { fakeServer } from '@/testing/fakeServer'
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { store } from '@/core/store'
import CustomAdvertising from './CustomAdvertising.vue'

// Expected pictures are whole addresses or patterns. The deployment's banner is matched only by
// its host, and an empty list means no picture at all. The last row shows that a refusal does not
// fall back to that banner, although a domain is set.
test.each([
  ['what the operators have set up', { rspCode: 0, data: { dataList: [{ img: 'https://a/1.png' }] } }, 'own.example', ['https://a/1.png']],
  [
    "the deployment's own banner, if they have set up nothing",
    { rspCode: 0, data: { dataList: [] } },
    'own.example',
    [/^https:\/\/own\.example\//],
  ],
  ['nothing, if there is no such deployment', { rspCode: 0, data: {} }, '', []],
  ['nothing, if the server refuses', { rspCode: -1, rspMsg: '' }, 'own.example', []],
])('the strip shows %s', async (_, body, innerDomain, pictures) => {
  store.sidebar.innerDomain = innerDomain
  fakeServer.reply = () => ({ body })
  const host = document.createElement('div')
  const app = createApp(CustomAdvertising, { urltype: 25 })
  app.mount(host)
  const addresses = () => [...host.querySelectorAll('img')].map(({ src }) => src)
  await expect.poll(() => host.querySelector('div.banner')).toBeNull()
  expect(addresses()).toEqual(pictures.map(picture => (typeof picture === 'string' ? picture : expect.stringMatching(picture))))
  app.unmount()
})
