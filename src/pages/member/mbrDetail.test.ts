/*
 * Mounts the page at /card through the router and checks the words it shows for each pair of
 * server answers. `named` answers for the card of member 501, whom the address names, and `own`
 * for the user's profile. The fake server picks its answer by a fragment of the request's address,
 * so a row of the table decides how the page goes on.
 */
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { RouterView } from 'vue-router'
import { push, router } from '@/core/router'
import { store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import MbrDetail from './mbrDetail.vue'

const shops = { rspCode: 0, data: [{ id: 101, companyName: '巷口老火锅', ysMerchantApplyStatus: 41 }] }
const [busy, empty, profile, card] = [
  { code: 601, msg: '系统繁忙', data: null },
  { code: 0, data: {} },
  { code: 0, data: { id: 502 } },
  { code: 0, data: { id: 1, memberId: 502, companyId: 101, points: 120 } },
]

test.each([
  ['is his own', busy, profile, '120'],
  ['can’t be read now, as little as his profile', busy, busy, '系统繁忙'],
  ['belongs to somebody else, and he is no member', empty, busy, '立即升级'],
  ['is told to nobody else, and he is no member', busy, { code: 0, data: null }, '立即升级'],
])('the card that an address names %s', async (_, named, own, words) => {
  Object.assign(store.sidebar, { curUserId: 7, wxPublicOpenId: 'wx7' })
  fakeServer.reply = address => {
    if (address.includes('QueryCompany')) return { body: shops }
    if (address.includes('selectByUserId')) return { body: own }
    // In the first row `named` is busy, so its 120 can only come from a request without
    // memberId=501.
    return { body: address.includes('memberId=501') ? named : card }
  }
  router.addRoute({ path: '/card', component: MbrDetail })
  await push('/card?id=101&mid=501')
  const place = document.createElement('div')
  const app = createApp(RouterView).use(router)
  app.mount(place)
  await waitFor(() => expect(place.textContent).toMatch(/120|系统繁忙|立即升级/))
  expect(place.textContent).toContain(words)
  if (words === busy.msg) {
    // The service has time again.
    named = card
    // The reply reads `named` anew at each request, so this retry gets the card although the
    // profile stays busy.
    place.querySelector<HTMLElement>('[role=alert] button')!.click()
    await waitFor(() => expect(place.textContent).toContain('120'))
  }
  app.unmount()
})
