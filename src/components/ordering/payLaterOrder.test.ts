/*
 * Runs the way from a chosen dish to the page for ordering at a table, with a fake server that
 * lists the open bills and a real router whose address shows where the guest ends up. The helper
 * order mounts a small component around usePayLaterOrder and submits one order; press then answers
 * the pops. Each test sets the bills first, because the server's answer is built from them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type App, createApp, h, nextTick } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { askThrough } from '@/core/question'
import { router } from '@/core/router'
import { type ShopCarOrder, store } from '@/core/store'
import { getCurrentTableNo } from '@/core/tables'
import { toast } from '@/core/toast'
import { usePayLaterOrder, whileOrdering } from './payLaterOrder'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const agreed = vi.fn<() => Promise<boolean>>()
askThrough(agreed)

// The router needs these routes to reach the addresses that the tests compare; their content does
// not matter.
for (const name of ['lifeList', 'toddxq', 'extPayOrder']) router.addRoute({ path: `/${name}`, name, component: { template: '<i />' } })
const address = () => router.currentRoute.value.fullPath

let bills: object[]
let view: App | undefined
// Storage, the list of requests and the current address outlast a test. The reply reads bills when
// a request comes in, so a test may set them after this has run.
beforeEach(async () => {
  localStorage.clear()
  fakeServer.requests.length = 0
  fakeServer.reply = () => ({ body: { rspCode: 0, list: bills } })
  store.sidebar.curUserId = 8
  await router.replace('/lifeList')
})
afterEach(() => {
  view?.unmount()
  document.body.replaceChildren()
})

/**
 * The composable is called in setup, and its TablePops must be rendered, or there would be no pop
 * to answer. A spellType of 16 instead of 12 makes the order a package.
 */
async function order(curTableNo: string, spellType = 12, isSetPersonCnt = 1) {
  const page = { curTableNo, tableSwitch: 1, isSetPersonCnt }
  let road!: ReturnType<typeof usePayLaterOrder>
  const setup = () => {
    road = usePayLaterOrder(page)
    return () => h(road.TablePops)
  }
  view = createApp({ setup })
  view.mount(document.createElement('div'))
  const orderList = [{ companyId: 7, spellType, detail: [{}] }] as ShopCarOrder[]
  // The road resolves once the pop is open, without an answer of the guest.
  await road.submitExtendPayOrder({ companyId: 7, companyName: '半山茶铺', orderList, isCar: false })
}
async function press(...labels: string[]) {
  for (const label of labels) {
    await nextTick()
    // Two pops can carry the same label, such as 确定, so the last one in the document is taken.
    const find = () => [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent!.trim() === label)!
    await waitFor(() => expect(find()).toBeTruthy())
    find().click()
  }
}

// The & in the table number must survive the request as part of the value. The status and the
// number of guests come as strings here and as numbers in other tests, with the same address as
// result.
test('dishes join the open bill of their table, which is kept for the next page', async () => {
  bills = [{ payNo: 'p1', status: '0', few: '4' }]
  await order('A&8')
  expect(new URLSearchParams(fakeServer.requests[0].raw).get('tablenum')).toBe('A&8')
  expect([address(), getCurrentTableNo(7)]).toEqual(['/extPayOrder?payNo=p1&cnt=4', 'A&8'])
  expect(store.sidebar.curEPOList).toMatchObject({ companyId: 7, isCar: false, orderList: [{ spellType: 12 }] })
})

test.each([
  ['can order nothing more there, and reads why', 7, ['订单提交中......', '/lifeList']],
  ['can order in another shop', 9, [undefined, '/extPayOrder?payNo=p1&cnt=4']],
])('until a shop has answered his order a guest %s', async (_, companyId, expected) => {
  // The guest of another shop expects no toast at all, so one from an earlier test must not
  // remain.
  vi.mocked(toast).mockClear()
  bills = [{ payNo: 'p1', status: 0, few: 4 }]
  await whileOrdering(companyId, () => order('8'))
  expect([vi.mocked(toast).mock.lastCall?.[0], address()]).toEqual(expected)
  // Once the order has been answered, the same shop lets the guest go on again.
  await order('8')
  expect(address()).toBe('/extPayOrder?payNo=p1&cnt=4')
})

test('who orders by a second tap is not led to the same dishes again by his first one', async () => {
  bills = [{ payNo: 'p1', status: 0 }]
  const { reply } = fakeServer
  // A whole other order at shop 7 begins and ends before the first request is answered. The first
  // one then finds an open bill, yet must leave the address alone. The former reply is kept aside,
  // or this one would call itself.
  fakeServer.reply = async (...asked) => {
    await whileOrdering(7, async () => undefined)
    return reply(...asked)
  }
  await order('8')
  expect(address()).toBe('/lifeList')
})

// A bill with status 2 is not joined, so payNo stays empty and the count comes from the guest, not
// from the server.
test('without a table the guest chooses one, and says how many eat there', async () => {
  bills = [{ payNo: 'p1', status: 2 }]
  await order(store.sidebar.curSelTabNo)
  await press('5 桌', '确定')
  await press('3')
  await press('确定')
  await waitFor(() => expect(address()).toBe('/extPayOrder?payNo=&cnt=3'))
  expect(getCurrentTableNo(7)).toBe('5')
})

// An open bill is in the way of spellType 16. Agreeing leads to the payment p1, declining leaves
// the guest where he was.
test.each([
  [true, '/toddxq?payno=p1'],
  [false, '/lifeList'],
])('a package waits until the open bill is paid: %s', async (isAgreed, expected) => {
  bills = [{ payNo: 'p1', status: 0 }]
  agreed.mockResolvedValueOnce(isAgreed)
  await order('8', 16)
  expect(address()).toBe(expected)
})

// There is no bill to join, and a new one needs a number of guests that this shop does not ask
// for.
test('a shop that counts nobody can open no bill', async () => {
  bills = []
  await order('8', 12, 0)
  expect([vi.mocked(toast).mock.lastCall?.[0], address()]).toEqual(['后付费需要开启人数选择！', '/lifeList'])
})
