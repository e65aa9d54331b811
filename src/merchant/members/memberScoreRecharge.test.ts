/*
 * Mounts the recharge page against a fake server that refuses everything at first, then lets a
 * merchant type and save once the server answers again. What is checked is the body of the update
 * request: the kind of offers and the offers themselves must fit what the server had, though the
 * page could not show it.
 */
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { RouterView } from 'vue-router'
import { push, router } from '@/core/router'
import { store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import MemberScoreRecharge from './memberScoreRecharge.vue'

/**
 * Amounts in the server's unit, hundredths of what is typed: the 20 of the first case is saved as
 * 2000.
 */
const freeOrder = { id: 8, type: 1, payAmount: 50000, freeOrderAmount: 10000, delFlag: 0 }
const rule = { id: 3, companyId: 101, type: 1, lottery: 0, delFlag: 0, takeOut: '', list: [freeOrder] }

test.each([
  ['his gift is one, and no free order', { 每充值多少元: '100', 每充值获得多少元: '20' }, 0, [[0, 0, 2000, 0]]],
  ['the free orders of the shop stay when he only lays down its points', { 每消费多少元: '10' }, 1, [[8, 1, 0, 10000]]],
])('a merchant whose rule could not be read at first: %s', async (_, typed, type, offers) => {
  store.toggleAdminAccountInfo({ id: 1, companyId: 101, companyName: '', username: '', userId: 1 })
  let isBusy = true
  // The list is shared by both cases. With the first case's update still in it, `find` below would
  // return that one to the second.
  fakeServer.requests.length = 0
  fakeServer.reply = address => {
    // Holds until `isBusy` is turned off, so the page's first reading of the rule fails.
    if (isBusy) return { body: { code: 601, msg: '系统繁忙', data: null } }
    return { body: { code: 0, data: address.includes('selectByCompanyId') ? rule : [] } }
  }
  router.addRoute({ path: '/', component: MemberScoreRecharge })
  await push('/')
  const place = document.createElement('div')
  const app = createApp(RouterView).use(router)
  app.mount(place)
  // The delete button shows that the page has been drawn, with an empty offer on it, before the
  // server recovers.
  const remove = await waitFor(() => place.querySelector<HTMLElement>('[aria-label="删除"]') ?? expect.fail())
  isBusy = false
  // The offer that is still empty would have to be filled in.
  if (type) remove.click()
  for (const [name, value] of Object.entries(typed)) {
    // Several offers can have inputs of the same label; the last one is filled in.
    const input = [...place.querySelectorAll<HTMLInputElement>(`[aria-label="${name}"]`)].at(-1)!
    input.value = value
    input.dispatchEvent(new Event('input'))
  }
  place.querySelector<HTMLElement>('.van-button--primary')!.click()
  const saved = await waitFor(() => {
    // Before the request has been sent, `request` is undefined and reading its body throws, so
    // nothing is returned too early.
    const request = fakeServer.requests.find(({ address }) => address.includes('memberRule/update'))
    return JSON.parse(String(request!.body)) as { type: number; list: Record<string, number>[] }
  })
  expect(saved.type).toBe(type)
  expect(saved.list.map(({ id, type, giveAmount, freeOrderAmount }) => [id, type, giveAmount, freeOrderAmount])).toEqual(offers)
  app.unmount()
})
