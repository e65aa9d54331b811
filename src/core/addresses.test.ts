/*
 * Checks how an address gets back to the page that needs it. On the way over the editor,
 * gotoAddrEdit keeps the order's query in storage and gotoBackOrderPage takes it out again, once.
 * answerWithAddress needs no storage: it sends the asking page its own query with the address
 * added. The router's push and replace are spied on, so calls are recorded but no page opens.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answerWithAddress, getFullAddress, getMobile, gotoAddrEdit, gotoBackOrderPage } from './addresses'
import { router } from './router'
import { kept } from './storage'
import { store } from './store'
import { waitFor } from '@/testing/waitFor'

test('texts of the address book', () => {
  expect(getFullAddress('科技园%|%A座%|%1201')).toBe('科技园A座1201')
  expect(['86 13800138000', '13800138000', '', undefined].map(getMobile)).toEqual(['13800138000', '13800138000', '', ''])
})

const replace = vi.spyOn(router, 'replace').mockResolvedValue(undefined)
const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
beforeEach(() => {
  vi.clearAllMocks()
  store.tooggleCurUserId(5)
})

test.each([
  ['a new address is chosen', '1', { addrid: 9 }],
  ['a changed one is marked', '2', { chgaddr: 1, chgaid: 9 }],
])('back from the editor %s', async (_, change, edited) => {
  // The old addrid and chgaid are dropped before the query is kept, so neither can return beside
  // the new 9.
  const query = { payno: 'P1', addrid: 3, chgaid: 3 }
  await gotoAddrEdit(3, 101, 1, query)
  expect(push).toHaveBeenCalledWith({ path: '/myAddrEdit', query: { id: 3, cid: 101 } })
  expect(query.addrid).toBe(3)

  kept.addressChange.write(change)
  expect(gotoBackOrderPage(9)).toBe(true)
  await waitFor(() => expect(replace).toHaveBeenLastCalledWith({ path: '/toddxq', query: { payno: 'P1', tag: 3, ...edited } }))
  // The first return removed the kept order, so a second one has nowhere to go.
  expect(gotoBackOrderPage(9)).toBe(false)
})

test('the address book forgets an order that was left behind', async () => {
  await gotoAddrEdit(3, 101, 1, { payno: 'P1' })
  await gotoAddrEdit(0, 0, 0)
  expect(push).toHaveBeenCalledWith({ path: '/myAddrEdit', query: { id: 0, cid: 0 } })
  expect(gotoBackOrderPage(9)).toBe(false)
})

const chosen = { name: '王芳&李明', mobile: '13800138000', area: '广东省,深圳市,南山区', address: '科技园%|%3-502' }
const details = { adn: '%E7%8E%8B%E8%8A%B3%26%E6%9D%8E%E6%98%8E', adm: '13800138000' }
// The tag picks the page: 1 is toddxq, 2 the one named in srcp, 3 zhongjiangxq. A missing tag
// counts as 0, whose name is empty, and an srcp without a route is turned down too.
test.each([
  ['the checkout', { payno: 'P1', tag: '1', addrid: '3' }, 'toddxq', { payno: 'P1', addrid: 9, tag: 3 }],
  ['a paid order', { pno: 'P1', tag: '2', srcp: 'pintuan', way: '1' }, 'pintuan', { pno: 'P1', srcp: 'pintuan', way: '1', addrid: 9 }],
  ['a prize', { id: '7', tag: '3' }, 'zhongjiangxq', expect.objectContaining({ id: '7', lt: 1, adid: 9, ...details })],
  ['nobody', { addrid: '3' }, undefined, {}],
  ['a page that does not exist', { tag: '2', srcp: 'javascript:alert(1)' }, undefined, {}],
])('%s asks for an address', async (_, asked, name, query) => {
  for (const page of ['toddxq', 'pintuan', 'zhongjiangxq']) router.addRoute({ path: `/${page}`, name: page, component: {} })
  expect(answerWithAddress(asked, 9, chosen)).toBe(Boolean(name))
  await Promise.resolve()
  expect(replace.mock.calls).toEqual(name ? [[{ name, query }]] : [])
})
