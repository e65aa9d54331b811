/*
 * Drives usePurchase through a mounted app against a fake server, and judges it by what is left
 * behind: the requests sent, the address, the kept order and the cart. Each test sets the answers
 * and the login, opens a page, acts as the buyer and compares these traces. A reload or the
 * refresh after a login is played by unmounting the view and opening another page, which shares
 * nothing with the first but the storage, the store and the router. The mocks, the store and the
 * router are common to the tests, so the hooks have to set them back.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { type App, createApp, h } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { waitFor } from '@/testing/waitFor'
import { askThrough } from '@/core/question'
import { refreshAllowed } from '@/core/refresh'
import { router } from '@/core/router'
import { encryptByMD5 } from '@/core/signing'
import { kept } from '@/core/storage'
import { type SMOrderInfo, store } from '@/core/store'
import { toast } from '@/core/toast'
import type { BranchShopInfo } from './branchShop'
import { useChoice } from './choice'
import { type GWProductInfo, type ProductPage, useProductPage } from './page'
import { usePurchase } from './purchase'
import { readSpecs } from './specs'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const lastToast = () => vi.mocked(toast).mock.lastCall?.[0]

// Bare routes under the names and paths that a purchase leads to, so that address() can tell where
// it went.
for (const name of ['spxiangq', 'toddxq', 'wxlogin', 'extPayOrder', 'lifeList'])
  router.addRoute({ path: `/${name}`, name, component: { template: '<i />' } })
const address = () => router.currentRoute.value.fullPath

/** What the server answers, by the action that is asked. */
let answers: Record<string, object>
const accepted = { rspCode: 0, data: { orderId: 'o1', payNo: 'p1' } }
/** The lists of orders that were sent. */
const ordersSent = () =>
  fakeServer.requests
    .filter(({ address }) => address.includes('action=SaveOrders'))
    .map(({ body }) => JSON.parse(new URLSearchParams(body as string).get('data')!) as SMOrderInfo[])

/**
 * One piece costs 12.5, and the amounts expected below follow from that. The ids differ from each
 * other, so a mix-up of gid 3, pid 5 and companyId 7 would show.
 */
const product = { id: 5, gid: 3, sid: 30, companyId: 7, type: 12, totalNum: 10, business: 0, spellGroupPrice: 12.5 } as GWProductInfo
const shop = { id: 7, companyName: '半山茶铺', shopType: 1, business: 0, payLaterSwitch: 0 } as BranchShopInfo

/** Whether the product has to be shared before it is paid, and whether its buyer does so. */
const [isShareDue, shareOrder] = [vi.fn(() => false), vi.fn(async () => true)]

let view: App | undefined
beforeEach(async () => {
  vi.mocked(toast).mockClear()
  localStorage.clear()
  // The list is emptied in place, so ordersSent counts the orders of the current test alone.
  fakeServer.requests.length = 0
  answers = { SaveOrders: accepted }
  // The action in the address picks the answer. An action without an entry succeeds with no data,
  // so a test names only the answers that matter to it.
  fakeServer.reply = address => ({ body: answers[/action=(\w+)/.exec(address)?.[1] ?? ''] ?? { rspCode: 0, code: 0, data: null, msg: '' } })
  logIn(8)
  await router.replace('/spxiangq?gid=3')
})
afterEach(() => view?.unmount())

function logIn(id: number) {
  store.sidebar.curUserId = id
  store.sidebar.userInfo = id ? ({ id, mobile: '13800132046' } as typeof store.sidebar.userInfo) : {}
}

/** The page with its product, or before it has come. */
function open({ isLoaded = true, ...change }: Partial<ProductPage> & { isLoaded?: boolean } = {}) {
  const page = inSetup(useProductPage)
  Object.assign(page, { curGId: 3 }, change)
  // The change is applied a second time after the defaults. Otherwise the product and the shop set
  // here would overwrite it, and brchShopDataInfo: null would not survive.
  if (isLoaded) {
    const { specs } = readSpecs([{ id: 11, attributeOne: '大份' }], { ...product, photo: '' })
    Object.assign(page, { proDataInfo: { ...product }, productDetailList: specs, brchShopDataInfo: shop, ...change })
  }
  const sharing = { mayBuy: async () => true, isAuthorised: async () => true, isShareDue, shareOrder, knowSharer: async () => {} }
  const load = { goToNextPeriod: vi.fn(), backToProduct: () => false }
  const choice = useChoice(page)
  let purchase!: ReturnType<typeof usePurchase>
  // usePurchase sets up watchers and pops, so it runs inside the setup of a real component.
  // Rendering Pops is what lets the login pop open during a test.
  const setup = () => {
    purchase = usePurchase(page, choice, sharing, load)
    return () => h(purchase.Pops)
  }
  view = createApp({ setup })
  view.mount(document.createElement('div'))
  return { page, choice, purchase, load }
}

test('a purchase ends at the checkout, and a second tap orders nothing', async () => {
  kept.authorisedShare.write('1')
  const { purchase } = open({ isSetPersonCnt: 1 })
  await purchase.onGotoGWTrade(0)
  expect(purchase.isShowSpecPop).toBe(true)
  // Both taps start before the first is answered, yet the expected list holds a single order:
  // submitFullOrderInfo is wrapped in once.
  await Promise.all([purchase.submitTrade(), purchase.submitTrade()])
  expect(ordersSent()).toMatchObject([[{ userId: 8, amount: 12.5, sign: encryptByMD5('1112.57813800132046') }]])
  expect([address(), purchase.isShowSpecPop]).toEqual(['/toddxq?payno=p1&ispc=1', false])
  // The share given beforehand as 1 is now tied to o1, so it can't serve for another order. The
  // order that was kept while under way is gone.
  expect([kept.orderId.read(), kept.authorisedShare.read(), kept.srcSMOrder.read()]).toEqual(['o1', 'o1', null])
})

test('an answer without an order id leaves none behind', async () => {
  // An id from an earlier purchase. openCheckout has to remove it when the answer brings none, or
  // o0 would be taken for the order that belongs to p2.
  kept.orderId.write('o0')
  answers.SaveOrders = { rspCode: 0, data: { payNo: 'p2' } }
  await open().purchase.submitTrade()
  expect([address(), kept.orderId.read()]).toEqual(['/toddxq?payno=p2&ispc=0', null])
})

// Each row is stopped by a later check of submitTrade: the opening hours, then getSMOrderInfo,
// which needs the shop, then the minimum. The last one is 20.1 - 12.5 = 7.6, where plain
// subtraction of floating-point numbers gives 7.600000000000001.
test.each<[string, Partial<ProductPage>, string]>([
  ['the shop is closed', { brchShopDataInfo: { ...shop, business: 2 } }, '店铺已关闭，暂时不能下单，请稍后再试！'],
  ['the shop is unknown', { brchShopDataInfo: null }, '数据加载中......'],
  [
    'too little is taken away',
    { selTAWType: 1, brchShopDataInfo: { ...shop, takeOutSwitch: 1, takeAwaySwitch: 1, businessTime: '00:00-24:00', minPrice: 20.1 } },
    '还差7.6元起送，请继续添加哦！',
  ],
])('nothing is ordered while %s', async (_, change, said) => {
  await open(change).purchase.submitTrade()
  expect([lastToast(), ordersSent()]).toEqual([said, []])
})

test('what is sold in the app alone is not ordered in a browser: its buyer is asked for the app', async () => {
  const asked = vi.fn(async () => false)
  askThrough(asked)
  const { purchase } = open({ proDataInfo: { ...product, down_app_switch: 1 } })
  await purchase.onGotoGWTrade(0)
  await purchase.submitTrade()
  // Two questions were put: gotoGWTrade checks for the app, and submitTrade does so again on its
  // own.
  expect([purchase.isShowSpecPop, ordersSent(), asked.mock.calls.length]).toEqual([false, [], 2])
})

test("a guest's order goes out once, as soon as he has logged in, and the client waits for its answer", async () => {
  logIn(0)
  const { purchase } = open()
  await purchase.submitTrade()
  expect(ordersSent()).toEqual([])

  // The old reply is taken out first, since the new one calls it. The delay of 50 ms makes the
  // test prove that refreshAllowed waits for the order. An instant answer could arrive in time by
  // luck.
  const answerNow = fakeServer.reply
  fakeServer.reply = (...request) => new Promise(done => setTimeout(() => done(answerNow(...request)), 50))
  logIn(9)
  purchase.onLoginCompleted({ curUserId: 9, mainTag: 0 })
  await refreshAllowed()
  // The signed text differs from that of the first test in one digit, 8 to 9: buyer and signature
  // are filled in when the order goes out, not when the guest composed it.
  expect(ordersSent()).toMatchObject([[{ userId: 9, sign: encryptByMD5('1112.57913800132046') }]])
  expect(address()).toContain('/toddxq?payno=p1')
  expect(await open({ isLoaded: false }).purchase.submitCacheOrder()).toBe(false)
})

test('who gives the login up gives the order up', async () => {
  logIn(0)
  await open().purchase.submitTrade()
  expect(kept.srcSMOrder.read()).toBeTruthy()
  const giveUp = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '暂不登录')
  // The login pop is imported only when it is opened, so its button appears some time after
  // submitTrade has returned.
  await waitFor(() => expect(giveUp()).toBeTruthy())
  giveUp()!.click()
  await waitFor(() => expect(kept.srcSMOrder.read()).toBeNull())
})

test('a login without an order changes nothing on the page', async () => {
  logIn(0)
  const { purchase, page } = open()
  page.productDetailList.push({ ...page.productDetailList[0], productDetailId: 12 })
  await purchase.onGotoGWTrade(0)
  logIn(9)
  // What was kept holds the purpose but no order. As the user id changes from 0 to 9,
  // onLoginCompleted leaves it to the page after the refresh and does nothing here.
  purchase.onLoginCompleted({ curUserId: 9, mainTag: 0 })
  await refreshAllowed()
  expect([address(), ordersSent(), purchase.isShowSpecPop]).toEqual(['/spxiangq?gid=3', [], false])
})

test('who is sent to bind his phone and comes back without it finds the product', async () => {
  answers.SaveOrders = { rspCode: -3 }
  await open().purchase.submitTrade()
  await waitFor(() => expect(address()).toBe('/wxlogin?lgt=1'))

  await router.replace('/spxiangq?gid=3')
  // The order goes out a second time and meets -3 again. askToBind finds that code in made.missing
  // and returns false instead of leading to the login once more, hence two requests and nothing
  // kept.
  expect(await open({ isLoaded: false }).purchase.submitCacheOrder()).toBe(false)
  expect([address(), ordersSent().length, kept.srcSMOrder.read()]).toEqual(['/spxiangq?gid=3', 2, null])
})

describe('an order that has to be shared before it is paid', () => {
  const orderNow = (status: number, create_date = '') => ({ rspCode: 0, list: [{ payNo: 'p1', userId: 8, status, create_date }] })
  beforeEach(() => {
    isShareDue.mockReturnValue(true)
    answers.QueryOrdersNew = orderNow(0)
  })
  // Both mocks are shared by the whole module, so they get their defaults back for the tests that
  // follow.
  afterEach(() => {
    isShareDue.mockReturnValue(false)
    shareOrder.mockReset().mockResolvedValue(true)
  })
  const left = () => [address(), kept.srcSMOrder.read()]

  test.each([
    ['leads to its checkout once it is', true, '/toddxq?payno=p1&ispc=0'],
    ['waits among the others when its buyer closes the question', false, '/spxiangq?gid=3'],
  ])('%s', async (_, isShared, place) => {
    shareOrder.mockResolvedValue(isShared)
    const { purchase } = open()
    await purchase.submitTrade()
    // submitTrade returns while shareFirst is still running, so the outcome has to be waited for.
    await waitFor(() => expect(left()).toEqual([place, null]))
    expect([purchase.isShowSpecPop, ordersSent().length]).toEqual([false, 1])
  })

  test.each([
    ['is asked for again by a page that was loaded meanwhile', 0, 1],
    ['is not, once it is paid or too old', 3, 0],
  ])('%s', async (_, status, asked) => {
    // A promise that never settles keeps the question open, so the order with its checkout is
    // still stored when the page goes away.
    shareOrder.mockReturnValue(new Promise(() => {}))
    await open().purchase.submitTrade()
    view?.unmount()
    answers.QueryOrdersNew = orderNow(status)
    shareOrder.mockReset().mockResolvedValue(false)
    expect(await open().purchase.submitCacheOrder()).toBe(false)
    // goOnSharing runs unawaited, and the second row expects that nothing happens. There is no
    // change to wait for, only a fixed time.
    await new Promise(done => setTimeout(done, 20))
    expect([shareOrder.mock.calls.length, ordersSent().length, ...left()]).toEqual([asked, 1, '/spxiangq?gid=3', null])
  })

  // The numbers are the orders sent and the times a share was asked for, both with the first
  // purchase included. An order is found again by gid, period, spec, number and way, and goes on
  // only if it is unpaid, in time and the user's own. A failed lookup counts as the outcome
  // itself: nothing is sent and nothing asked, so the last row stays at 1 and 1.
  test.each<[string, (its: ReturnType<typeof open>) => unknown, number, number]>([
    ['goes on when he orders the same again', () => undefined, 1, 2],
    ['is not the one of more pieces', ({ choice }) => (choice.buyNum = 2), 2, 2],
    ['is not the one of another size', ({ page }) => (page.productDetailList[0].productDetailId = 12), 2, 2],
    ['is not the one of the next period', ({ page }) => (page.proDataInfo!.sid = 31), 2, 2],
    ['is not the one for a table', ({ page }) => (page.curTableNo = 'A08'), 2, 2],
    ['is not the one of somebody else', () => logIn(9), 2, 2],
    ['makes room for another one once it is cancelled', () => (answers.QueryOrdersNew = orderNow(3)), 2, 2],
    ['does so once it is too late to pay it', () => (answers.QueryOrdersNew = orderNow(0, '2024-05-01 12:00:00')), 2, 2],
    ['is not made twice while nobody can tell what has become of it', () => (answers.QueryOrdersNew = { rspCode: -9 }), 1, 1],
  ])('whose buyer has closed the question %s', async (_, happens, sent, asked) => {
    shareOrder.mockResolvedValue(false)
    const its = open()
    await its.purchase.submitTrade()
    await waitFor(() => expect(left()).toEqual(['/spxiangq?gid=3', null]))
    happens(its)
    // The same view is used on purpose, since the map of unshared payments lives in one call of
    // usePurchase and a new page would start with an empty one.
    await Promise.all([its.purchase.submitTrade(), its.purchase.submitTrade()])
    await waitFor(() => expect([ordersSent().length, shareOrder.mock.calls.length]).toEqual([sent, asked]))
  })

  test('waits for the page that comes after the login of a guest', async () => {
    logIn(0)
    const { purchase } = open()
    await purchase.submitTrade()
    logIn(9)
    purchase.onLoginCompleted({ curUserId: 9, mainTag: 0 })
    await refreshAllowed()
    expect([shareOrder.mock.calls.length, ordersSent()]).toEqual([0, []])
    view?.unmount()
    // False, because the page stays in view for the question about the share. The checkout opens
    // only after shareOrder has resolved.
    expect(await open().purchase.submitCacheOrder()).toBe(false)
    await waitFor(() => expect(address()).toBe('/toddxq?payno=p1&ispc=0'))
  })
})

// The kept order has gid 3 and pid 5. A page with a curGId compares that alone, so 4 turns the
// order away, and only without one does curProductId 5 count. In each case the order is removed,
// as it is taken up once.
test.each<[string, object, Partial<ProductPage>, boolean, number]>([
  ['is sent', accepted, {}, true, 1],
  ['is refused, and the page loads', { rspCode: -9, rspMsg: '已售罄' }, {}, false, 1],
  ['is for another product', accepted, { curGId: 4 }, false, 0],
  ['is for the product that the link names', accepted, { curGId: 0, curProductId: 5 }, true, 1],
])('an order that has waited %s', async (_, answer, entry, hasLeft, sent) => {
  logIn(0)
  await open().purchase.submitTrade()
  view?.unmount()
  logIn(8)
  answers.SaveOrders = answer
  expect(await open({ isLoaded: false, ...entry }).purchase.submitCacheOrder()).toBe(hasLeft)
  expect([ordersSent().length, kept.srcSMOrder.read()]).toEqual([sent, null])
})

test.each([
  ['its own product', 3, '/extPayOrder?payNo=b1&cnt=2'],
  ['another one', 4, '/spxiangq?gid=3'],
])('the order of a table waits for the page that comes after the login, if that shows %s', async (_, curGId, expected) => {
  answers.QueryOrdersNew = { rspCode: 0, list: [{ payNo: 'b1', status: 0, few: 2 }] }
  const atTable = { curTableNo: '8', brchShopDataInfo: { ...shop, payLaterSwitch: 1 } }
  logIn(0)
  const { purchase } = open(atTable)
  await purchase.submitTrade()
  logIn(9)
  purchase.onLoginCompleted({ curUserId: 9, mainTag: 0 })
  await refreshAllowed()
  expect(address()).toBe('/spxiangq?gid=3')

  view?.unmount()
  const { page, purchase: next } = open({ isLoaded: false, curGId })
  expect(await next.submitCacheOrder()).toBe(false)
  // The shop arrives only now. submitCacheOrder has already answered, and its watcher on
  // brchShopDataInfo lets submitAtTable go on from here, provided the gid matched.
  Object.assign(page, atTable)
  await new Promise(done => setTimeout(done, 20))
  expect([address(), ordersSent()]).toEqual([expected, []])
})

test('a session that ends under way costs nobody his order', async () => {
  fakeServer.reply = () => ({ status: 401, body: {} })
  await open().purchase.submitTrade()
  // submitFullOrderInfo removes the kept order as soon as the request is over, so finding it here
  // means that it was written back for the login.
  expect(kept.srcSMOrder.read()?.curSMOrderInfo).toHaveLength(1)
})

/**
 * Flattens the cart from shops to orders to lines.
 */
const inCart = () => store.sidebar.shopCarList.flatMap(({ shopCarInfo }) => shopCarInfo.orderList.flatMap(({ detail }) => detail))

test('what has nothing to choose goes into the cart at once, and becomes more there', async () => {
  const { purchase } = open()
  await purchase.onGotoGWTrade(1)
  await waitFor(() => expect(address()).toBe('/lifeList?id=7&taw=0'))
  await purchase.submitShopCarInfo()
  // The second call adds to the same line instead of making another: 2 pieces at 12.5 are 25.
  expect(inCart()).toMatchObject([{ specidMID: '11', number: 2, amount: 25 }])
})

test('a guest who wants something in his cart chooses it after the login', async () => {
  // The hook before each test leaves the cart in the store alone, and the test above has filled
  // it.
  store.sidebar.shopCarList = []
  logIn(0)
  const { purchase } = open()
  await purchase.onGotoGWTrade(1)
  logIn(9)
  purchase.onLoginCompleted({ curUserId: 9, mainTag: 1 })
  await refreshAllowed()
  expect(inCart()).toEqual([])

  // The page that comes after the login goes on.
  view?.unmount()
  const { page, purchase: next } = open()
  // With a single spec and no labels payforTrade would fill the cart at once. A second spec forces
  // the choice to open.
  page.productDetailList.push({ ...page.productDetailList[0], productDetailId: 12 })
  // This only remembers the tap for the cart, as no order was kept. It is resume that acts on it.
  expect(await next.submitCacheOrder()).toBe(false)
  next.resume()
  await waitFor(() => expect(next.isShowSpecPop).toBe(true))
  expect(inCart()).toEqual([])

  // The buyer's session ends while he chooses. What he has chosen himself goes into the cart right after the login.
  logIn(0)
  // For a guest this asks for the login and leaves the choice open, by which onLoginCompleted
  // knows that he has chosen himself.
  await next.submitShopCarInfo()
  logIn(9)
  next.onLoginCompleted({ curUserId: 9, mainTag: 1 })
  await refreshAllowed()
  expect(inCart()).toHaveLength(1)
})

test.each([
  ['a new user', 0, 1],
  ['a known buyer', 3, 0],
])('a product for new users in the cart of %s', async (_, cnt, lines) => {
  store.sidebar.shopCarList = []
  // The count of earlier orders decides: 0 lets the product in, 3 keeps it out.
  answers.QueryUserOrders = { rspCode: 0, data: [{ cnt }] }
  await open({ proDataInfo: { ...product, receiveUser: 1 } }).purchase.submitShopCarInfo()
  expect(inCart()).toHaveLength(lines)
})
