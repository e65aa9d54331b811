/*
 * Runs the checkout record, its loading and its submitting together against a fake server, without
 * the page component. A test usually opens payment P1, changes the shared server record as another
 * phone, the shop or the network would, and then calls prepare, which tells whether the order may
 * be paid. The outcome is read from the amounts, the words shown to the buyer, the saved updates
 * and the route. The server record, session, request log and mock calls start afresh before each
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { askThrough } from '@/core/question'
import { router } from '@/core/router'
import { createSidebar } from '@/core/store/state'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { Way } from '@/services/terms'
import { useCheckout } from './checkout'
import { useCheckoutLoad } from './load'
import { useSubmit } from './submit'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
for (const name of ['toddxq', 'lifeList', 'myList', 'denglu']) router.addRoute({ path: `/${name}`, name, component: { template: '<i />' } })
/**
 * Agrees to every question, so that no test stops at a dialog.
 */
const dialog = vi.fn(async (..._words: unknown[]) => true)
/**
 * Lists the toasts first and the dialogs after them, whatever their real order was.
 */
const told = () => [...vi.mocked(toast).mock.calls, ...dialog.mock.calls].map(([text]) => text)

/** What the server has, and which of its answers get lost. */
let server: { orders: object[]; lock: string; lost?: RegExp; quote?: object | null; shop?: object }
const row = (change: object = {}) => ({
  payNo: 'P1',
  orderId: 'A',
  userId: 8,
  companyId: 7,
  odtype: 1,
  way: 71,
  wxtype: 1,
  amount: 10,
  ...change,
})
const bill = row({ odtype: 7, table_num: '5' })
const meal = row({ way: Way.brought, deliveryId: 3 })

// The answers are built anew for each request, so a change to the server record shows in the very
// next one. A lost address is checked first and beats any answer. An undefined quote means the
// usual 500, which becomes a fee of 5, while null means that there is no price.
beforeEach(() => {
  vi.clearAllMocks()
  askThrough(dialog)
  Object.assign(store.sidebar, createSidebar(), { curUserId: 8 })
  server = { orders: [row()], lock: '' }
  fakeServer.requests.length = 0
  fakeServer.reply = address => {
    if (server.lost?.test(address)) return new Error('lost')
    const answers: [RegExp, object][] = [
      [/QueryOrdersNew/, { list: server.orders }],
      [/QueryOrdersDetailNew/, { data: server.orders.map(order => ({ ...order, price: 10, number: 1 })) }],
      [
        /QueryCompany/,
        { data: [{ id: 7, companyName: '半山茶铺', packingCharges: 1, shippingFree: 5, ysMerchantApplyStatus: 41, ...server.shop }] },
      ],
      [/selectAddress/, { data: [{ id: 3, selected: 1 }, { id: 4 }] }],
      [/fee\/get/, { data: server.quote === undefined ? { needPayMoney: 500 } : server.quote }],
      [/spell\/get\?/, { msg: server.lock }],
    ]
    return { body: { rspCode: 0, code: 0, data: null, msg: '', ...answers.find(([asked]) => asked.test(address))?.[1] } }
  }
})
// Gives the real clock back even when a test fails while the fake one is running.
afterEach(() => vi.useRealTimers())

const leaveForPaidOrder = vi.fn()
/**
 * Read through a function, so a change also reaches pages that are already open. It isn't reset
 * before each test: whoever sets it must set it back.
 */
let isPaying = false
/**
 * Orders that are passed in replace those on the server; without any, the current ones stay.
 */
async function open(...orders: object[]) {
  if (orders.length) server.orders = orders
  const page = inSetup(() => {
    const checkout = useCheckout()
    const loading = useCheckoutLoad(checkout, { leaveForPaidOrder, hasSentMoney: () => false })
    return { ...checkout, ...loading, submit: useSubmit(checkout, loading, () => isPaying) }
  })
  await page.load({ payNo: 'P1' })
  return page
}
const prepare = (page: Awaited<ReturnType<typeof open>>) => page.submit.prepare(async () => undefined)

// The last column is the total while the answer is missing. A plain order still shows 10, because
// a total waits for coupons only during loading. A meal that is brought shows none, since its fees
// are unknown. Once the answer is back, prepare fetches what was missing: 10 for goods, 1 for
// packing and 5 for the way make 16.
test.each<[string, object, RegExp, total?: number]>([
  ['what was bought', row(), /QueryOrdersDetailNew/, 10],
  ['the shop', row(), /QueryCompany/, 10],
  ['the coupons', row(), /QueryUserSpellCoupons/, 10],
  ['the shop, whose packing costs something', meal, /QueryCompany/],
  ['the addresses', meal, /selectAddress/],
  ['what the way costs', meal, /fee\/get/],
])('one lost answer blocks no payment, and costs nothing: %s', async (_, order, lost, total) => {
  server.lost = lost
  const page = await open(order)
  expect(page.total.value).toBe(total)
  server.lost = undefined
  expect(await prepare(page)).toBe(true)
  expect(page.total.value).toBe(order === meal ? 16 : 10)
})

const none = '配送费获取异常，暂不能支付！'
// A quote below 0 counts as no price where the buyer is charged for the way, so the total stays
// undefined. Where the shop bears the cost or the way is free, the fee is at least 0 and the total
// is 10 + 1 = 11.
test.each<[string, object, typeof server.quote, shop: object, total: number | undefined, words: string[]]>([
  ['costs less than nothing', meal, { needPayMoney: -100 }, {}, undefined, [none]],
  ['has no price', meal, null, {}, undefined, [none]],
  ['is on the shop, as the order says', { ...meal, fgfee: 1 }, null, {}, 11, []],
  ['is on the shop by now', meal, null, { coverCostUse: 1 }, 11, []],
  ['is free', meal, { needPayMoney: -100 }, { shippingFree: 0 }, 11, []],
])('who pays for a way that %s', async (_, order, quote, shop, total, words) => {
  Object.assign(server, { quote, shop })
  const page = await open(order)
  expect(page.total.value).toBe(total)
  // The array is filled from left to right, so told is read after prepare has ended.
  expect([await prepare(page), told()]).toEqual([!words.length, words])
  server.quote = undefined
  // With a quote of 5 the total becomes 16, except for the order whose own fgfee puts the way on
  // the shop: that one is a copy of meal and stays at 11.
  expect([await prepare(page), page.total.value]).toEqual([true, order === meal ? 16 : 11])
})

/**
 * The updates in the order in which they were sent, each reduced to its first order.
 */
const saved = () =>
  fakeServer.requests
    .filter(({ address }) => address.includes('UpdateOrdersNew'))
    .map(({ body }) => JSON.parse(new URLSearchParams(String(body)).get('data')!)[0])

test.each<[string, object | Error]>([
  ['is saved', { body: { rspCode: 0 } }],
  ['is refused', { body: { rspCode: -1, rspMsg: '暂时无法办理' } }],
  ['gets no answer', new Error('lost')],
])('where a meal goes is saved as soon as its price is known; nobody hears that it %s, and nothing overtakes it', async (_, answer) => {
  const { reply } = fakeServer
  let end = () => {}
  const ended = new Promise<void>(done => (end = done))
  // Holds back the first save until end is called, and lets requests through as usual once a
  // second save has gone out.
  fakeServer.reply = async (address, request) => {
    if (!address.includes('UpdateOrdersNew') || saved().length > 1) return reply(address, request)
    await ended
    return answer as never
  }
  const page = await open({ ...meal, deliveryId: 0 })
  expect(saved()).toMatchObject([{ orderId: 'A', deliveryId: 3, bgfee: 1, exfee: 5 }])

  await page.chooseAddress(4)
  const isReady = prepare(page)
  // Gives a save that doesn't wait its turn enough time to show up; the first one must still be
  // alone.
  await new Promise(passed => setTimeout(passed, 50))
  expect(saved()).toHaveLength(1)
  end()
  expect([await isReady, told()]).toEqual([true, []])
  // The choice of address 4 has to reach the server after address 3, or the meal would go to the
  // old place.
  expect(saved().map(({ deliveryId }) => deliveryId)).toEqual([3, 4, 4])
})

test.each([
  ['comes', { code: 0, data: { needPayMoney: 500 } }],
  ['is refused', { code: 500, msg: '超出配送范围' }],
])('who chooses another address before the price of the way is known pays for his new way, whether the old price %s', async (_, body) => {
  const page = await open(meal)
  const { reply } = fakeServer
  let chosen: Promise<unknown> | undefined
  // Chooses address 4 from inside the request for the price of address 3, so that the choice falls
  // exactly while the old price is on its way.
  fakeServer.reply = (address, request) => {
    if (!/fee\/get.*deliveryId=3/.test(address)) return reply(address, request)
    chosen = page.chooseAddress(4)
    return { body }
  }
  server.quote = { needPayMoney: 800 }
  await page.load({ payNo: 'P1' })
  await chosen
  // 10 for goods, 1 for packing and 8 for the new way make 19. Neither the old price of 5 nor its
  // refusal may show.
  expect([page.total.value, told()]).toEqual([19, []])
  expect(saved().at(-1)).toMatchObject({ deliveryId: 4, exfee: 8 })
})

test('an address that another phone has chosen stays while the order is being paid, and when this phone only opens it', async () => {
  isPaying = true
  await open({ ...meal, deliveryId: 0 })
  isPaying = false
  await open({ ...meal, exfee: 5 })
  const page = await open({ ...meal, deliveryId: 4, exfee: 5 })
  // A reload finds the address of this phone in the link.
  await page.load({ payNo: 'P1', addressId: 3 })
  // The request log spans all three openings, so this also proves that the first two saved
  // nothing.
  expect([saved(), page.order.deliveryId]).toEqual([[], 3])

  // The page already shows address 3, yet the buyer's own choice must still be saved over the 4 on
  // the server.
  await page.chooseAddress(3)
  expect(saved()).toMatchObject([{ deliveryId: 3 }])
})

test('as long as something is missing nobody pays, and the reason is the true one', async () => {
  // The answer stays lost, so asking again in prepare fails too and the toast must name the shop.
  server.lost = /QueryCompany/
  const page = await open()
  expect(await prepare(page)).toBe(false)
  expect(toast).toHaveBeenLastCalledWith('获取店铺信息失败！')
})

// The change happens between opening and paying. The last columns say whether the order is still
// payable, what the buyer hears and where he ends up.
test.each<[string, object, change: () => unknown, isPayable: boolean, words: string[], address?: string]>([
  ['a friend has ordered more', bill, () => server.orders.push({ ...bill, orderId: 'B', amount: 10 }), true, []],
  [
    'a friend pays',
    bill,
    () => (server.lock = JSON.stringify({ isLock: 1, userId: 9, key: 'qzv-locklporder-P1', setDate: new Date() })),
    false,
    ['支付进行中......'],
  ],
  ['the shop has deleted the bill', bill, () => (server.orders = []), false, ['该订单已被商家删除，请重新扫码下单!'], '/lifeList?id=7'],
  ['a second phone has given it up', row(), () => (server.orders = []), false, ['该订单已取消，或已超过支付时限！'], '/myList'],
  ['the session has ended', row(), () => (fakeServer.reply = () => ({ status: 401, body: {} })), false, ['请先登录'], '/denglu'],
  ['a second phone has paid', row(), () => (server.orders = [row({ status: 1 })]), false, []],
])('the order is read anew before it is paid: %s', async (_, order, change, isPayable, words, address) => {
  // Puts the list of orders behind the checkout in the history, so that going back has somewhere
  // to lead.
  await router.push('/myList')
  await router.push('/toddxq')
  const page = await open(order)
  change()
  vi.useFakeTimers()
  const isReady = prepare(page)
  // Lets the waits inside prepare pass without spending five real seconds.
  await vi.advanceTimersByTimeAsync(5100)
  vi.useRealTimers()
  expect([await isReady, told()]).toEqual([isPayable, words])
  // A second order makes 20, while a bill that has vanished leaves the last known 10 on the page.
  expect(page.payAmount.value).toBe(10 * Math.max(1, server.orders.length))
  // Being refused without a word is the mark of an order paid elsewhere, the one case that leaves
  // for the paid order.
  expect(leaveForPaidOrder).toHaveBeenCalledTimes(Number(!isPayable && !words.length))
  if (address) await vi.waitFor(() => expect(router.currentRoute.value.fullPath).toBe(address))
})

// Twenty looks without a network may cost fewer than ten requests, yet once it is back another
// twenty must find the friend's order.
test('the bill of a table follows what friends order, and does not ask on and on without a network', async () => {
  const page = await open(bill)
  server.lost = /Query/
  fakeServer.requests.length = 0
  for (let looks = 0; looks < 20; looks++) await page.follow()
  expect(fakeServer.requests.length).toBeLessThan(10)

  server.lost = undefined
  server.orders.push({ ...bill, orderId: 'B' })
  for (let looks = 0; looks < 20; looks++) await page.follow()
  expect(page.payAmount.value).toBe(20)
})

test.each([
  ['who cancels his order is led back', false, '/myList'],
  ['who goes on to another page meanwhile stays there', true, '/lifeList'],
])('%s', async (_, goesOn, address) => {
  for (const path of ['/myList', '/toddxq']) await router.push(path)
  const page = await open()
  const cancelled = page.submit.cancel()
  // Leaves while the cancelling is still under way, so its end must not pull the buyer back to his
  // orders.
  if (goesOn) {
    page.order.visit.goOn()
    await router.push('/lifeList')
  }
  await cancelled
  // A navigation that comes late would still show up within this time.
  await new Promise(done => setTimeout(done, 100))
  expect(router.currentRoute.value.path).toBe(address)
})

test('what the buyer has chosen stays when the order comes anew', async () => {
  const page = await open(row({ table_num: '5' }))
  // Both differ from what the server has, so a reload that overwrote them would show in the save,
  // where diners is sent as few.
  Object.assign(page.order, { way: Way.packed, diners: 4 })
  await page.load({ payNo: 'P1' })
  expect(await prepare(page)).toBe(true)
  expect(saved().at(-1)).toMatchObject({ orderId: 'A', way: Way.packed, few: 4 })
})

test('the kept page goes on to the next order before the coupons of the last one are asked for', async () => {
  const page = await open()
  const reply = fakeServer.reply
  let next: Promise<unknown> | undefined
  // Starts loading P2 once, when the shop of P1 is asked for, and slows P2 down so that the rest
  // of P1's loading runs in between. Success means that neither load throws.
  fakeServer.reply = async address => {
    if (address.includes('P2')) await new Promise(passed => setTimeout(passed, 20))
    else if (address.includes('QueryCompany')) next ??= Promise.resolve().then(() => page.load({ payNo: 'P2' }))
    return reply(address, { url: address })
  }
  await page.load({ payNo: 'P1' })
  expect(next).toBeDefined()
  await next
})

test('after an order that was paid elsewhere the next one says that it can’t be read', async () => {
  const page = await open(row({ status: 1 }))
  expect(page.order.isOver).toBe(true)
  // The end of the first order must not stick to the page and hide the fault of the next one.
  server.lost = /QueryOrdersNew/
  await page.load({ payNo: 'P2' })
  expect(page.order.fault).toBe('获取订单信息失败！')
})

test('the kept page goes on to the next order while it reads the last one anew', async () => {
  const page = await open()
  // Deliberately not awaited: the reading of P1 has to overlap with the loading of P2, which must
  // win.
  const late = page.renew()
  server.orders = [row({ payNo: 'P2', orderId: 'B' })]
  const next = page.load({ payNo: 'P2' })
  expect([await late, await next, page.order.group?.payNo]).toEqual([undefined, undefined, 'P2'])
})
