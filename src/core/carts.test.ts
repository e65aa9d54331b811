/*
 * Plays the carts of one user against a fake server that keeps its copies in a plain record, so
 * that each test can compare what the client shows with what was saved. Other phones are played by
 * writing into that record directly, and a new start of the app by switching users until memory is
 * empty. Orders and carts are put into short words such as "tea×2 cake×1", whose sequence counts
 * too. Before each test the record, the local storage and the list of requests are emptied, and
 * user 5 is logged in.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import {
  addShopCarInfo,
  cacheDelShopCarInfo,
  checkDelShopCarInfo,
  clearShopCarListByCompanyId,
  computeAndSaveShopCarInfo,
  getAddSCarOrderList,
  getAsynRedisShopInfo,
  getRedisShopInfo,
  getShopCarListByCompanyId,
  removeShopCarInfo,
  saveCartsOnClose,
  saveRedisShopCarInfo,
  saveUnsavedCarts,
} from './carts'
import { ask } from './ask'
import { encryptByMD5 } from './signing'
import { kept } from './storage'
import { type ShopCar, type ShopCarItem, type ShopCarOrder, store } from './store'
import * as toasts from './toast'

const shop = 102
/**
 * The sum is rounded to cents, because 3 × 0.1 would otherwise be 0.30000000000000004.
 */
const line = (specidMID: string, number = 1, price = 10, isSel = true) =>
  ({ specidMID, number, price, amount: Math.round(number * price * 100) / 100, isSel, productName: specidMID }) as ShopCarItem
const order = (gidMID: string, ...detail: ShopCarItem[]) =>
  ({ gidMID, linkNo: 0, companyId: shop, userId: 5, mobile: '13800138000', detail }) as ShopCarOrder
/**
 * The name serves as gidMID and as specidMID, so a later removal can address the line as tea
 * within tea.
 */
const add = (name: string, number = 1, kind = 0) => addShopCarInfo(null, shop, order(name, line(name, number)), kind)

/** What is chosen, as "tea×2 cake×1". */
const inWords = (carts: ShopCar[]) =>
  carts
    .flatMap(({ shopCarInfo }) => shopCarInfo.orderList.flatMap(({ detail }) => detail))
    .map(({ specidMID, number }) => `${specidMID}×${number}`)
    .join(' ')
const shown = (kind = 0) => inWords(kind === 0 ? store.sidebar.shopCarList : store.sidebar.shopCarTAWList)

/** The server's cache, by key. */
let cache: Record<string, string>
/**
 * Kind 0 leaves no digit in the key: qzv-shopcarlist-5, but qzv-shopcarlist1-5 for kind 1.
 */
const keyOf = (userId: number, kind = 0) => `qzv-shopcarlist${kind || ''}-${userId}`
const saved = (userId = 5, kind = 0) => inWords(JSON.parse(cache[keyOf(userId, kind)] ?? '{"_data":[]}')._data)
/** Another phone of the user saves its carts. */
function saveElsewhere(version: number, ...orders: ShopCarOrder[]) {
  const cart = { index: 0, shopCarInfo: { companyId: shop, companyName: '半山茶铺', orderList: orders } }
  // This replaces the whole copy: whatever is not among the given orders is gone from the server.
  cache[keyOf(5)] = JSON.stringify({ _ver: version, _data: [cart] })
}

/** Another start of the client by the same user: after somebody else nothing of him is left in memory. */
function restart() {
  // The local storage is left alone, so what the client has noted there outlives the restart, as
  // it does on a real phone.
  for (const userId of [0, 6, 0, 5]) {
    store.tooggleShopCarDelInfo(null)
    store.tooggleCurUserId(userId)
  }
}
/**
 * A timer fires only after the waiting promise callbacks have run, which lets saves finish that
 * nobody awaits. Tests that change the time fake only Date, so this timer keeps working.
 */
const settled = () => new Promise(done => setTimeout(done))

beforeEach(() => {
  // Some tests move the clock on by a day and don't put it back themselves.
  vi.useRealTimers()
  cache = {}
  localStorage.clear()
  fakeServer.requests.length = 0
  fakeServer.reply = (address, { data }) => {
    if (address.startsWith('spell/get')) {
      const copy = cache[address.split('key=')[1]]
      // A key that it does not know is no fault to the server, but has a code of its own.
      return { body: { code: copy === undefined ? 601 : 0, msg: copy ?? '' } }
    }
    // Whatever is not a reading counts as a writing, and its value is kept as the text that was
    // sent.
    const { key, value } = JSON.parse(data as string)
    cache[key] = value
    return { body: { code: 0, msg: '' } }
  }
  restart()
})

test('the same product again is more of it, and sums are exact', async () => {
  // The two rounds give 3 hot and 6 cold at 0.1, the cold ones not selected. With the cake at 10
  // that makes 0.3 + 0.6 + 10 = 10.9 for all 10 pieces, and 10.3 for the 4 selected ones.
  for (const number of [1, 2]) addShopCarInfo(null, shop, order('tea', line('hot', number, 0.1), line('cold', 3, 0.1, false)), 0)
  add('cake')
  const [{ shopCarInfo }] = store.sidebar.shopCarList
  expect(shown()).toBe('hot×3 cold×6 cake×1')
  expect(shopCarInfo).toMatchObject({ cnt: 10, amount: 10.9, selCnt: 4, selAmount: 10.3 })
  expect(shopCarInfo.orderList[0].amount).toBe(0.9)
})

/** The same tea in a later period, which is dearer. */
const inPeriod = (periods: number, number = 1) => ({ ...line('tea', number, periods), periods })
/**
 * A function, because the list has to be looked up again after each reading.
 */
const terms = () => store.sidebar.shopCarList[0].shopCarInfo.orderList.flatMap(({ detail }) => detail)

test('what is chosen once more is chosen as it is sold now', () => {
  // The price equals the period here. Both pieces take the later price, so the sum is 2 × 7 = 14
  // and not 6 + 7 = 13.
  for (const period of [6, 7]) addShopCarInfo(null, shop, { ...order('tea', inPeriod(period)), spellTotalNum: period }, 0)
  expect(store.sidebar.shopCarList[0].shopCarInfo.orderList).toMatchObject([
    { spellTotalNum: 7, amount: 14, detail: [{ periods: 7, number: 2, price: 7, amount: 14 }] },
  ])
})

test.each([
  ['it has moved on to the next period there', 7, 1, { periods: 7, number: 1, amount: 7 }],
  ['there is more of it there', 6, 3, { periods: 6, number: 3, amount: 18 }],
  ['both', 7, 3, { periods: 7, number: 3, amount: 21 }],
])('a line of two phones: %s', async (_, periods, number, expected) => {
  // The first reading gives both sides a common state with period 6 and one piece. The second must
  // then bring over just what has changed there.
  saveElsewhere(1, order('tea', inPeriod(6)))
  await getRedisShopInfo(5)
  saveElsewhere(2, order('tea', inPeriod(periods, number)))
  await getRedisShopInfo(5)
  expect(terms()).toMatchObject([expected])
})

test('a line that has moved on to the next period does so for good, whatever an older phone has said of it', async () => {
  saveElsewhere(1, order('tea', inPeriod(6)))
  await getRedisShopInfo(5)
  // The line is changed in place, without being chosen again, so its number stays 1.
  Object.assign(terms()[0], inPeriod(7))
  await saveRedisShopCarInfo(5, 0)
  restart()
  // The cart can be filled before it has been read.
  addShopCarInfo(null, shop, order('tea', inPeriod(8)), 0)
  // One saved piece of period 7 meets one new piece of period 8: two pieces at 8 make 16. The
  // reading alone has to bring the new period to the server too, for nothing is saved explicitly
  // after the restart.
  await getRedisShopInfo(5)
  expect(cache[keyOf(5)]).toContain('"periods":8')
  expect(terms()).toMatchObject([{ periods: 8, number: 2, amount: 16 }])
})

test.each([
  ['the first reading joins what was chosen meanwhile', false, () => (add('cake'), saveRedisShopCarInfo(5, 0)), 'cake×1 tea×1'],
  ['opening the shop meanwhile is no choice', false, () => getShopCarListByCompanyId(shop, '', 0), 'tea×1'],
  ['later on what was done elsewhere is done here', true, () => undefined, 'tea×1'],
  ['also when the cart changes during the reading', true, () => add('cake'), 'cake×1 tea×1'],
])('%s', async (_, hasRead, change, result) => {
  // With an earlier reading the client knows the juice. The next copy lacks it, so it was taken
  // out elsewhere and must vanish here as well.
  if (hasRead) {
    saveElsewhere(3, order('juice', line('juice')))
    await getRedisShopInfo(5)
  }
  saveElsewhere(70, order('tea', line('tea')))
  // Not awaited on purpose: the change below has to fall between the question and its answer.
  const reading = getRedisShopInfo(5)
  change()
  await reading
  expect(shown()).toBe(result)
  add('bun')
  await saveRedisShopCarInfo(5, 0)
  expect(saved()).toBe(`${result} bun×1`)
})

test('a page that shows a cart sees the lines that are read', async () => {
  saveElsewhere(1, order('tea', line('tea')))
  // The page holds on to this object from before the reading, so the lines must be filled into it.
  // A new object in the store would leave the page with an empty cart.
  const { shopCarInfo } = getShopCarListByCompanyId(shop, '', 0)
  await getRedisShopInfo(5)
  expect(shopCarInfo.cnt).toBe(1)
})

test.each([
  ['a refusal', { body: { code: 500, msg: '忙' } }, { refused: true, message: '忙' }],
  ['a lost network', new Error(), { refused: false }],
])('after %s the cart is as it was, and nothing is written over what could not be read', async (_, failure, expected) => {
  saveElsewhere(1, order('tea', line('tea')))
  const { reply } = fakeServer
  // Only readings fail while writings still get through, so a save that went ahead blindly would
  // show up as a lost tea.
  fakeServer.reply = (address, request) => (address.startsWith('spell/get') ? failure : reply(address, request))
  add('cake')
  expect((await ask(getAsynRedisShopInfo, 0)).failure).toMatchObject(expected)
  await saveRedisShopCarInfo(5, -1)
  saveCartsOnClose()
  expect([shown(), saved()]).toEqual(['cake×1', 'tea×1'])

  fakeServer.reply = reply
  // Once reading works again, an ordinary save joins both sides, and the cake chosen in the
  // meantime is not lost.
  await saveRedisShopCarInfo(5, 0)
  expect(saved()).toBe('cake×1 tea×1')
})

// A bare list without a version, a version without data and text that is no JSON must neither
// throw nor leave a second cart for the same shop.
test.each(['[{"index":0,"shopCarInfo":{"companyId":102,"companyName":"","orderList":[]}}]', '{"_ver":9,"_data":null}', '没有', ''])(
  'a copy like %s is an empty cart',
  async copy => {
    cache[keyOf(5)] = copy
    await getRedisShopInfo(5)
    add('tea')
    expect([shown(), store.sidebar.shopCarList.length]).toEqual(['tea×1', 1])
  },
)

test('nobody sees or saves the carts of another user', async () => {
  saveElsewhere(1, order('tea', line('tea')))
  await getRedisShopInfo(5)
  add('cake')
  // The answer for user 5 arrives when user 6 is already logged in, and must not land in his cart.
  const reading = getRedisShopInfo(5)
  store.tooggleCurUserId(6)
  expect(shown()).toBe('')
  await reading
  // A save in the name of user 5 writes nothing now: his copy stays at tea×1, without the cake.
  await saveRedisShopCarInfo(5, -1)
  await getRedisShopInfo(6)
  saveCartsOnClose()
  await saveRedisShopCarInfo(6, -1)
  expect([shown(), saved(5), saved(6)]).toEqual(['', 'tea×1', ''])
})

test('who logs in again after his session has ended finds what he had chosen, on every page that shows his cart', async () => {
  saveElsewhere(1, order('tea', line('tea')))
  await getRedisShopInfo(5)
  const { shopCarInfo } = getShopCarListByCompanyId(shop, '', 0)
  add('tea')
  // The second tea is not saved yet when the session ends. It has to survive the logout, together
  // with the cake that follows it, until user 5 is back.
  store.tooggleCurUserId(0)
  // The session can end while something is on its way into the cart.
  add('cake')
  expect(saved()).toBe('tea×1')

  store.tooggleCurUserId(5)
  await getRedisShopInfo(5)
  await settled()
  expect([shown(), shopCarInfo.cnt, saved()]).toEqual(['tea×2 cake×1', 3, 'tea×2 cake×1'])
})

test('a page that has its cart from an older list changes no other shop', async () => {
  store.sidebar.shopCarList = []
  // The older cart is second in its list, after shop 101. In the new list shop 103 has that place,
  // so a cart stored by its old position would overwrite the wrong shop.
  const [, older] = [101, shop].map(companyId => getShopCarListByCompanyId(companyId, '', 0))
  store.sidebar.shopCarList = []
  for (const companyId of [shop, 103]) addShopCarInfo(null, companyId, order(`tea of ${companyId}`, line(`of ${companyId}`)), 0)
  // The older cart is empty and replaces that of its own shop, 102. The second call shows that
  // repeating it does no harm to 103 either.
  for (const _ of [1, 2]) computeAndSaveShopCarInfo(null, older, 0)
  expect(shown()).toBe('of 103×1')
})

test('a closing page sends what the server does not have yet, and no more', async () => {
  await getRedisShopInfo(5)
  add('tea')
  await saveRedisShopCarInfo(5, 0)
  fakeServer.requests.length = 0
  saveCartsOnClose()
  expect(fakeServer.requests).toEqual([])

  add('tea')
  // The copy is compared at once, without awaiting anything: a closing page has no time left, so
  // the request must go out within the call itself.
  saveCartsOnClose()
  expect(saved()).toBe('tea×2')

  // The browser has kept the page, and its user comes back to it.
  await getRedisShopInfo(5)
  // What the closing page has sent is known to be saved, so the reading must not add it again and
  // make three.
  expect([shown(), saved()]).toEqual(['tea×2', 'tea×2'])
})

test('a page that is put away asks nothing, unless something is not saved yet', async () => {
  await getRedisShopInfo(5)
  fakeServer.requests.length = 0
  saveUnsavedCarts()
  await settled()
  expect(fakeServer.requests).toEqual([])
  add('tea')
  saveUnsavedCarts()
  await settled()
  expect(saved()).toBe('tea×1')
})

// Both start from 2 teas, and the changes of both sides add up: 2 + 1 + 2 = 5 and 2 + 2 - 1 = 3.
// Where both take out 2 the line disappears instead of falling below zero. The juice is ours, the
// cake theirs.
test.each<[string, [ours: number, theirs: number, together: string]]>([
  ['both want more of it', [1, 2, 'tea×5 juice×1 cake×1']],
  ['one wants more, the other less', [2, -1, 'tea×3 juice×1 cake×1']],
  ['both have taken it out', [-2, -2, 'juice×1 cake×1']],
])('two phones change the same cart: %s', async (_, [ours, theirs, together]) => {
  saveElsewhere(1, order('tea', line('tea', 2)))
  await getRedisShopInfo(5)
  const change = (more: number) =>
    more > 0 ? add('tea', more) : removeShopCarInfo(null, shop, [{ gidMID: 'tea', lines: { tea: -more } }], 0)
  add('juice')
  change(ours)
  const others = 2 + theirs > 0 ? [order('tea', line('tea', 2 + theirs))] : []
  saveElsewhere(9, ...others, order('cake', line('cake')))
  await saveRedisShopCarInfo(5, 0)
  await settled()
  expect([shown(), saved()]).toEqual([together, together])

  // A tab that has slept since then has nothing to say when it closes.
  saveElsewhere(10, order('bun', line('bun')))
  // Everything of ours was saved before, so closing must not put the old cart over the bun.
  saveCartsOnClose()
  expect(saved()).toBe('bun×1')
})

test.each([
  ['has arrived', true, [5]],
  ['was lost on the way', false, [5]],
  ['has arrived before the session ended', true, [0, 5]],
])('what was saved without an answer, and %s, is in the cart once, also when another phone has saved since', async (_, arrives, users) => {
  await getRedisShopInfo(5)
  const { reply } = fakeServer
  // Readings are answered but writings end in an error, so the client can't tell whether its tea
  // has arrived.
  fakeServer.reply = (address, request) => (address.startsWith('spell/get') ? reply(address, request) : new Error())
  add('tea')
  await saveRedisShopCarInfo(5, 0)
  fakeServer.reply = reply
  // The other phone's copy bears no trace of our save but the tea itself. If it is there it must
  // not be counted twice, and if it isn't it must be added again.
  saveElsewhere(9, ...(arrives ? [order('tea', line('tea'))] : []), order('cake', line('cake')))
  users.forEach(userId => store.tooggleCurUserId(userId))
  // The second reading shows that the doubtful tea is settled for good after the first and not
  // added once more.
  for (const _ of [1, 2]) await getRedisShopInfo(5)
  expect([shown(), saved()]).toEqual(['tea×1 cake×1', 'tea×1 cake×1'])
})

test('an answer that comes only after the next login doubles nothing', async () => {
  await getRedisShopInfo(5)
  const { reply } = fakeServer
  let answer = () => {}
  fakeServer.reply = (address, request) => {
    // The server stores the cart right away and only its answer is held back, until the user has
    // logged out and in again.
    const now = reply(address, request)
    return address.startsWith('spell/get') ? now : new Promise(done => (answer = () => done(now)))
  }
  add('tea')
  void saveRedisShopCarInfo(5, 0)
  await settled()
  fakeServer.reply = reply
  for (const userId of [0, 5]) store.tooggleCurUserId(userId)
  add('cake')
  for (const _ of [1, 2]) await getRedisShopInfo(5)
  answer()
  await settled()
  await getRedisShopInfo(5)
  expect([shown(), saved()]).toEqual(['tea×1 cake×1', 'tea×1 cake×1'])
})

test('who taps fast is not written down once for each tap', async () => {
  await getRedisShopInfo(5)
  fakeServer.requests.length = 0
  const saves = [1, 2, 3, 4, 5].map(() => (add('tea'), saveRedisShopCarInfo(5, 0)))
  await Promise.all(saves)
  // Five taps with a save each end in two requests altogether, and the copy still holds all five
  // teas.
  expect([saved(), fakeServer.requests.length]).toEqual(['tea×5', 2])
})

test('what is ordered are the selected lines, with their own sum', () => {
  kept.tableNo.write(`${shop},8,${new Date()}`)
  const orders = [order('tea', line('hot', 3, 0.1), line('cold', 1, 5, false)), order('cake', line('cake', 1, 9, false))]
  // The same orders are on show in the cart, so preparing them for the server must leave them
  // untouched.
  const before = structuredClone(orders)
  const { addOrderList, delSCGidMIDList } = getAddSCarOrderList(orders, shop, true)!
  // The signed text joins linkNo 0, amount 0.3, shop 102, user 5 and the mobile number. The amount
  // is that of the selected hot tea alone, without the 5 for the cold one.
  const sign = encryptByMD5(`00.3${shop}513800138000`)
  expect(addOrderList).toEqual([
    {
      linkNo: 0,
      companyId: shop,
      userId: 5,
      mobile: '13800138000',
      table_num: '8',
      amount: 0.3,
      sign,
      detail: [{ number: 3, price: 0.1, amount: 0.3 }],
    },
  ])
  // Notes how many of each line were ordered, so that later just these can leave the cart. The
  // cake has no selected line and appears in neither list.
  expect(delSCGidMIDList).toEqual([{ gidMID: 'tea', lines: { hot: 3 } }])
  expect(orders).toEqual(before)
})

/** Cake, which another phone has chosen, and tea in two ways are in the cart. The hot one is ordered. */
async function orderTea() {
  saveElsewhere(1000, order('cake', line('cake')))
  await getRedisShopInfo(5)
  addShopCarInfo(null, shop, order('tea', line('hot'), line('cold', 1, 10, false)), 0)
  await saveRedisShopCarInfo(5, 0)
  // The cake was read first, so the tea is the second order. Only its hot line is selected and
  // thus noted under P1.
  const [, tea] = getShopCarListByCompanyId(shop, '', 0).shopCarInfo.orderList
  cacheDelShopCarInfo(shop, 0, 'P1', getAddSCarOrderList([tea], shop, false)!.delSCGidMIDList)
}
const day = 86_400_000
const pay = (payNo = 'P1') => checkDelShopCarInfo(shop, payNo)

// The cart holds one cake, one hot and one cold tea, and P1 covers the hot one. With two more hot
// teas added there are 3, and paying leaves 2. One millisecond past a day the note no longer
// counts, and nothing is taken out.
test.each<[string, () => unknown, string]>([
  ['exactly what was paid leaves the cart', () => pay(), 'cake×1 cold×1'],
  ['not what another order paid for', () => pay('P2'), 'cake×1 hot×1 cold×1'],
  ['nor what was added since', () => (addShopCarInfo(null, shop, order('tea', line('hot', 2)), 0), pay()), 'cake×1 hot×2 cold×1'],
  ['nor what is paid after a day', () => (vi.useFakeTimers({ now: Date.now() + day + 1, toFake: ['Date'] }), pay()), 'cake×1 hot×1 cold×1'],
])('%s', async (_, pays, left) => {
  await orderTea()
  pays()
  await settled()
  expect(shown()).toBe(left)
})

test.each([
  ['the last one first', ['P2', 'P1']],
  ['in their order', ['P1', 'P2']],
])('who orders the rest of his cart before he has paid, and then pays both orders, %s, finds neither there', async (_, payNos) => {
  await orderTea()
  // A second order must not push out the note of the first, for either may be paid first.
  cacheDelShopCarInfo(shop, 0, 'P2', [{ gidMID: 'cake', lines: { cake: 1 } }])
  payNos.forEach(payNo => pay(payNo))
  await settled()
  expect([shown(), saved()]).toEqual(['cold×1', 'cold×1'])
})

test('what was chosen and paid before any cart could be read does not come back with the first reading', async () => {
  saveElsewhere(1, order('cake', line('cake')))
  const { reply } = fakeServer
  fakeServer.reply = (address, request) => (address.startsWith('spell/get') ? new Error() : reply(address, request))
  add('tea')
  await saveRedisShopCarInfo(5, 0)
  // The tea is ordered and paid while the client has only its own unsaved choice. The first
  // reading must not treat that choice as still to be added.
  cacheDelShopCarInfo(shop, 0, 'P1', [{ gidMID: 'tea', lines: { tea: 1 } }])
  pay()
  await settled()
  fakeServer.reply = reply
  await getRedisShopInfo(5)
  expect([shown(), saved()]).toEqual(['cake×1', 'cake×1'])
})

test.each(['get', 'insert'])(
  'the user hears that a cart was not exchanged (%s) where he has chosen something, and not when he comes back',
  async lost => {
    const toast = vi.spyOn(toasts, 'toast').mockImplementation(() => undefined)
    restart()
    await getRedisShopInfo(5)
    const { reply } = fakeServer
    fakeServer.reply = (address, request) => (address.startsWith(`spell/${lost}`) ? { status: 500, body: {} } : reply(address, request))
    add('tea')
    await settled()
    // Forgets what was reported up to here, so that only the silent reading and the explicit save
    // are judged.
    toast.mockClear()
    await getRedisShopInfo(5)
    expect(toast).not.toHaveBeenCalled()
    await saveRedisShopCarInfo(5, 0)
    // One failed save gives exactly one message, whichever of the two requests was lost.
    expect(toast.mock.calls).toEqual([['服务器错误']])
    toast.mockRestore()
  },
)

test('for a guest nothing is asked: the server would send him to the login', async () => {
  store.tooggleCurUserId(0)
  expect((await ask(getAsynRedisShopInfo, 0)).failure).toBeUndefined()
  // The list was emptied before the restart in the preparation, so this covers the logins there as
  // well.
  expect(fakeServer.requests).toEqual([])
})

// The hot tea was ordered but not paid. A new start takes it out nevertheless, but only the one
// piece that was ordered: one chosen again afterwards stays. A day later the note has lapsed and
// the ordered piece is back.
test.each<[string, () => unknown, string]>([
  ['is no longer in the cart', () => saveRedisShopCarInfo(5, 0), 'cake×1 cold×1'],
  ['even if that could not be saved any more', () => undefined, 'cake×1 cold×1'],
  [
    'but what was added since is',
    () => (add('bun'), addShopCarInfo(null, shop, order('tea', line('hot')), 0), saveCartsOnClose()),
    'cake×1 hot×1 cold×1 bun×1',
  ],
  [
    'nor is what was added since lost if it is the same',
    async () => (await saveRedisShopCarInfo(5, 0), addShopCarInfo(null, shop, order('tea', line('hot')), 0), saveCartsOnClose()),
    'cake×1 hot×1 cold×1',
  ],
  ['and a day later it is there again', () => vi.useFakeTimers({ now: Date.now() + day + 1, toFake: ['Date'] }), 'cake×1 hot×1 cold×1'],
])('after a restart what was ordered %s', async (_, end, left) => {
  await orderTea()
  await end()
  restart()
  await getRedisShopInfo(5)
  expect(shown()).toBe(left)

  // The same product chosen anew is no part of that order.
  addShopCarInfo(null, shop, order('tea', line('hot', 3)), 0)
  const chosen = shown()
  // The ordered piece was dealt with at the start, or its note has lapsed, so a late payment must
  // not take one of the three new teas.
  pay()
  await saveRedisShopCarInfo(5, 0)
  expect([shown(), saved()]).toEqual([chosen, chosen])
})

/** The carts are read, but what has changed is lost on its way to the server. */
async function startInVain(pays: () => unknown) {
  const { reply } = fakeServer
  fakeServer.reply = (address, request) => (address.startsWith('spell/get') ? reply(address, request) : new Error())
  restart()
  // Runs before the reading, as on a page that reports the payment while the cart is still empty.
  pays()
  await getRedisShopInfo(5)
  await settled()
  fakeServer.reply = reply
}

test.each<[string, () => unknown]>([
  ['the app is killed at each start', () => undefined],
  ['its page is there before the carts are', () => pay()],
])('what was paid does not come back when %s', async (_, pays) => {
  await orderTea()
  // The first start takes the paid tea out but can't save that, so the server still has it. The
  // second start must take it out again.
  await startInVain(pays)
  restart()
  pays()
  await getRedisShopInfo(5)
  await settled()
  expect([shown(), saved()]).toEqual(['cake×1 cold×1', 'cake×1 cold×1'])
})

// Only the latest order, P2 with the cake, is taken out by the restart itself. The hot tea of P1
// stays until P1 is paid.
test.each<[string, () => unknown, string]>([
  ['lies in the cart until it is paid', () => undefined, 'hot×1 cold×1'],
  ['leaves it once it is, also if its page is there before the carts are', () => pay(), 'cold×1'],
])('after a restart the earlier of two orders %s', async (_, pays, left) => {
  await orderTea()
  cacheDelShopCarInfo(shop, 0, 'P2', [{ gidMID: 'cake', lines: { cake: 1 } }])
  await saveRedisShopCarInfo(5, 0)
  restart()
  pays()
  await getRedisShopInfo(5)
  await settled()
  expect([shown(), saved()]).toEqual([left, left])
})

test('an order from one kind of cart takes nothing from the other', async () => {
  await getRedisShopInfo(5)
  add('tea')
  add('tea', 1, 1)
  // Without a list of lines the order stands for the whole tea, here in the cart of kind 1.
  cacheDelShopCarInfo(shop, 1, 'P1', [{ gidMID: 'tea' }])
  await saveRedisShopCarInfo(5, -1)
  // The saved copy of kind 1 is already without the ordered tea, while the cart on show still has
  // it below, because P1 is not paid.
  expect([saved(5, 0), saved(5, 1)]).toEqual(['tea×1', ''])
  clearShopCarListByCompanyId(null, 5, shop, 0)
  await settled()
  expect([shown(0), shown(1), saved(5, 0)]).toEqual(['', 'tea×1', ''])
})
