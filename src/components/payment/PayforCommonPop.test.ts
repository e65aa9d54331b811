/*
 * Drives the mounted payment pop as a user would, by taps on its rows and buttons, and checks what
 * its opener hears and what the server is asked. `beforeEach` builds a fresh pop and a fake server
 * that answers from `server`, so a test steers a payment by changing that object or by wrapping
 * `fakeServer.reply`. `choose`, `tap` and `pay` do the tapping, and `heard`, `asked` and `sent`
 * give the results. A payment goes on after the tap that starts it, so results are awaited with
 * `waitFor` or by moving fake timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { askThrough } from '@/core/question'
import { getMD5Sign } from '@/core/signing'
import { kept } from '@/core/storage'
import { createSidebar } from '@/core/store/state'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { leaveTo } from '@/platform/outside'
import { settings } from '@/settings'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { coinRecharge, orderPayment, type OrderPayParams, type PayWay, shopRecharge } from './payment'
import PayforCommonPop from './PayforCommonPop.vue'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
// Only `leaveTo` is replaced, so that a test can read where the user would be sent while the page
// stays. The rest of the module is the real one.
vi.mock('@/platform/outside', async original => ({ ...(await original<object>()), leaveTo: vi.fn() }))

/** The events that the opener gets, in their order, and whether the pop was still open then. */
let heard: string[]
let unmount = () => {}
let pop: InstanceType<typeof PayforCommonPop>
/**
 * The opener's last word before a payment: true lets it go on, false stops it before anything is
 * sent.
 */
const check = vi.fn(async () => true)
/**
 * Stands in for the dialog and confirms whatever it is asked. Its first argument is the text, its
 * second the title.
 */
const notice = vi.fn(async (..._words: unknown[]) => true)
/**
 * What the fake server knows. An undefined `isPaid` or `coins` makes the request for it fail,
 * which is not the same as "not paid" or "no coins". `answer` gets the body of a payment request,
 * and an Error from it means that the reply was lost.
 */
let server: { isPaid?: boolean; coins?: number; lock: string; answer: (body: { payTag: number }) => object | Error }

beforeEach(() => {
  // This forgets the calls but keeps the implementations, so `check` and `notice` still answer
  // true.
  vi.clearAllMocks()
  heard = []
  askThrough(notice)
  // The fields are written into the same sidebar object, because the pop and the store hold on to
  // that one. User 99 is the one for whom the signatures further down are made.
  Object.assign(store.sidebar, createSidebar(), { curUserId: 99, payMainObjId: 5 })
  Object.assign(settings, { hand: 'app' })
  server = { isPaid: false, coins: 60, lock: '', answer: () => ({ code: 0, data: null }) }
  // Emptied in place, so that the fake server and the tests go on sharing one array.
  fakeServer.requests.length = 0
  // The first branch that fits answers. The two that report a loss must therefore stand before
  // those that build a body from the same field.
  fakeServer.reply = (address, request) => {
    if (address.includes('getPayPreInfo')) {
      const answer = server.answer(JSON.parse(String(request.data)))
      return answer instanceof Error ? answer : { body: answer }
    }
    if (address.includes('QueryOrdersNew') && server.isPaid === undefined) return new Error('lost')
    if (address.includes('QueryOrdersNew')) return { body: { rspCode: 0, list: [{ status: Number(server.isPaid) }] } }
    if (address.includes('myBalanceNew') && server.coins === undefined) return new Error('lost')
    // Cash is 80 and coins are 60 by default, the latter sent as text. An order of 100 thus lacks
    // 40 coins.
    if (address.includes('myBalanceNew')) return { body: { rspCode: 0, data: [{ balance: 80, bi_balance: `${server.coins}` }] } }
    if (address.includes('memberList'))
      return {
        body: {
          rspCode: 0,
          data: {
            payRankList: [
              { id: 7, price: 50 },
              { id: 8, freely: 1 },
            ],
          },
        },
      }
    // A recharge counts as arrived once this list has an entry, so `server.isPaid` settles both
    // the order and the purchase of coins.
    if (address.includes('getChongZhiList')) return { body: { rspCode: 0, data: server.isPaid ? [{ id: 1 }] : [] } }
    // Everything else succeeds with an empty message. The lookup of a payment lock gets the text
    // of `server.lock` in its place.
    return { body: { code: 0, msg: address.includes('spell/get?') ? server.lock : '' } }
  }
  // An event that comes while the pop is still shown gets "(open)" added. The expected words lack
  // it, so they also prove that the pop was hidden first.
  const hear = (words: string) => heard.push(`${words}${pop.isShowAll ? ' (open)' : ''}`)
  const app = createApp(PayforCommonPop, {
    onSetValidPayAmount: check,
    // Parts are compared with the empty text, not tested for truth, because the tag 0 has to stay:
    // it is what a cancelled payment reports.
    onToPayforCompleted: ({ tag, message }: { tag: number; message: string }) => hear([tag, message].filter(part => part !== '').join(' ')),
    onToCancelPayfor: () => hear('released'),
  })
  unmount = () => app.unmount()
  pop = app.mount(document.createElement('div')) as typeof pop
})
// The SDK objects are deleted because some tests depend on their absence, and real timers come
// back so that a later `waitFor` doesn't hang on a stopped clock.
afterEach(() => {
  unmount()
  document.body.replaceChildren()
  for (const sdk of ['Wechat', 'Alipay', 'WeixinJSBridge']) delete (window as unknown as Record<string, unknown>)[sdk]
  vi.useRealTimers()
})

const order: OrderPayParams = { ...orderPayment('P1'), payAmount: 50 }
/**
 * Found by the start of its label, so this is undefined whenever the button says something else or
 * is gone.
 */
const payButton = () => [...document.querySelectorAll('button')].find(({ textContent }) => /^立即/.test(textContent!.trim()))
/**
 * The promise of the pop settles after the balance has been read, and one more tick lets the rows
 * be drawn before the tap.
 */
async function choose(way: PayWay, params = order) {
  await pop.showComponentPop(params)
  await nextTick()
  await tap(way)
}
/**
 * Rows are found by the name the user reads. A way that isn't offered makes the click throw, which
 * fails the test at once.
 */
async function tap(way: PayWay) {
  const names = { wx: '微信支付', zfb: '支付宝支付', balance: '余额支付', coin: '购物币支付', mbr: '会员储值' }
  const row = [...document.querySelectorAll<HTMLElement>('[role=radio]')].find(({ textContent }) => textContent!.includes(names[way]))
  row!.click()
  await nextTick()
}
/**
 * Returns right after the click, without waiting for the payment.
 */
async function pay(way: PayWay, params = order) {
  await choose(way, params)
  payButton()!.click()
}
/**
 * The bodies of the payment requests in the order in which they were sent. Polling and balance
 * lookups are left out, so `sent` counts attempts to pay.
 */
const asked = () =>
  fakeServer.requests.filter(({ address }) => address.includes('getPayPreInfo')).map(({ body }) => JSON.parse(String(body)))
const sent = () => asked().length

test('a payment is taken by the server: the pop is hidden first, then its opener is told', async () => {
  await pay('balance')
  await waitFor(() => expect(heard).toEqual(['released', '1']))
  // `balanceAmount` stays 0 although cash pays it all: the part is filled in when cash is combined
  // with another way.
  expect(check).toHaveBeenCalledExactlyOnceWith({ payType: 'balance', payAmount: 50, balanceAmount: 0, coinAmount: 0 })
})

test('system parameters that were lost at the start are there before the ways to pay are, which have their names', async () => {
  const { reply } = fakeServer
  // The second entry has no name, so its row must fall back to the usual one. The rows keep the
  // order of this list.
  const data = [{ param: 'payforTypeList', remarks: '[{"way":"coin","enabled":1,"name":"金币支付"},{"way":"zfb","enabled":1}]' }]
  fakeServer.reply = (address, request) => (address.includes('QuerySysInfo') ? { body: { rspCode: 0, data } } : reply(address, request))
  await pop.showComponentPop(order)
  await nextTick()
  expect([...document.querySelectorAll('[role=radio] b')].map(({ textContent }) => textContent)).toEqual(['金币支付', '支付宝支付'])
})

test('one way is refused by the server: the others are still open', async () => {
  server.answer = ({ payTag }) => (payTag === 2 ? { code: 500, msg: '支付宝支付暂时无法使用' } : { code: 0, data: null })
  await pay('zfb')
  await waitFor(() => expect(notice.mock.lastCall?.[0]).toBe('支付宝支付暂时无法使用'))
  // The opener hears nothing of a refusal, not even a release, because the order is still held for
  // the next attempt.
  expect(heard).toEqual([])
  await tap('balance')
  payButton()!.click()
  await waitFor(() => expect(heard).toEqual(['released', '1']))
})

test('what the user has is -- until it is known, and a tap asks again', async () => {
  const { reply } = fakeServer
  fakeServer.reply = (address, request) => (address.includes('myBalanceNew') ? new Error('lost') : reply(address, request))
  await choose('balance')
  expect(document.body.textContent).toContain('红包余额: --')
  fakeServer.reply = reply
  // The row is chosen already, so this second tap can't change the choice. What it does is read
  // the balance anew.
  await tap('balance')
  await waitFor(() => expect(document.body.textContent).toContain('红包余额: ￥80'))
})

test.each<[string, PayWay[], PayWay]>([
  ['stays', ['zfb'], 'zfb'],
  ['stays, although he has thought of his balance before', ['balance', 'zfb'], 'zfb'],
  ['is his balance', ['zfb', 'balance'], 'balance'],
])('what the user chooses before his money is counted %s', async (_, taps, paid) => {
  let count = () => {}
  const { reply } = fakeServer
  // Holds back the balance until `count()` is called, so the taps surely happen before the money
  // is known.
  const counted = new Promise<void>(done => (count = done))
  fakeServer.reply = (address, request) =>
    address.includes('myBalanceNew') ? counted.then(() => reply(address, request)) : reply(address, request)
  // Not awaited here: the promise can't settle before `count()`, and the test would stand still.
  const opened = pop.showComponentPop(order)
  await waitFor(() => expect(document.querySelector('[role=radio]')).not.toBeNull())
  for (const way of taps) await tap(way)
  // Alipay needs no balance and can be paid at once. Cash can't be until it is counted, so after
  // 'zfb', 'balance' the button is disabled.
  expect(payButton()!.disabled).toBe(!taps.includes('zfb') || taps.at(-1) !== 'zfb')
  count()
  await opened
  await waitFor(() => expect(payButton()!.disabled).toBe(false))
  payButton()!.click()
  await waitFor(() => expect(check).toHaveBeenCalledWith({ payType: paid, payAmount: 50, balanceAmount: 0, coinAmount: 0 }))
})

test('who turns back frees the order; who is refused by the checkout can choose another way', async () => {
  // One refusal only; after it `check` agrees again.
  check.mockResolvedValueOnce(false)
  await pay('balance')
  await waitFor(() => expect(payButton()?.textContent).toContain('立即支付'))
  expect([heard, sent()]).toEqual([[], 0])
  pop.closeComponentPop()
  // The tag -9 tells the opener that the user closed the pop without paying.
  expect(heard).toEqual(['released', '-9'])
})

interface Sdk {
  sendPaymentRequest?: (order: object, done: () => void, failed: (reason: string) => void) => void
}
// A success reported by the app is believed although `server.isPaid` is still false. Cancelling
// gives tag 0 and no dialog, which is why the first two rows have no title. A real failure gives
// -1 with its reason.
test.each<[string, Sdk | undefined, string[], title?: string]>([
  ['takes it', { sendPaymentRequest: (_, done) => done() }, ['released', '1']],
  ['is left', { sendPaymentRequest: (_, _done, failed) => failed('用户点击取消并返回') }, ['released', '0']],
  ['fails', { sendPaymentRequest: (_, _done, failed) => failed('签名错误') }, ['released', '-1 签名错误'], '微信'],
  ['is not there', undefined, ['released', '-1 当前环境无法使用微信支付，请选择其他支付方式'], '微信'],
])('WeChat %s', async (_, sdk, words, title) => {
  Object.assign(window, { Wechat: sdk })
  await pay('wx')
  await waitFor(() => expect(heard).toEqual(words))
  expect(notice.mock.lastCall?.[1]).toBe(title)
})

interface MiniProgram {
  userName: string
  path: string
}
// The column `asked` tells whether the server had to prepare the payment. For the first two paths
// the client builds everything itself, so it is 0. The recharge has the same settings as the first
// row and yet asks once, then passes on the `businessData` it was given.
test.each<[string, system: object, OrderPayParams, asked: number, path: RegExp]>([
  [
    'the whole request',
    { payforTypeList: [{ way: 'wx', enabled: 1, payChannel: 1 }] },
    order,
    0,
    /^pages\/index\/index\?suid=99&hd=app&pay=%7B%22payTag%22%3A1/,
  ],
  ['amount and attach', { wxPayMode: 2 }, order, 0, /^pages\/index\/index.html\?suid=99&pf=50&at=71_0_5_33,P1&hd=app&pt=33&api=2&iwt=0$/],
  [
    'what the provider has made of it',
    { payforTypeList: [{ way: 'wx', enabled: 1, payChannel: 1 }] },
    coinRecharge({ id: 7, name: '', price: 50 }, 99),
    1,
    /pay=%7B%22from%22%3A%22provider%22%7D$/,
  ],
])('the payment mini program gets %s, and the order is looked at when the user is back', async (_, system, params, asked, path) => {
  // Calling `done` means that the mini program has opened, not that anything was paid.
  const openMiniProgram = vi.fn((_program: MiniProgram, done: () => void) => done())
  Object.assign(window, { Wechat: { isInstalled: (answer: (is: boolean) => void) => answer(true), openMiniProgram } })
  Object.assign(store.sidebar, system)
  // The blank after the channel's name belongs to the test: the name must be recognised all the
  // same.
  server.answer = () => ({ code: 0, data: { payChannel: 'YIN_SHEN_PAY ', businessData: { from: 'provider' } } })
  await pay('wx', params)
  await waitFor(() => expect(openMiniProgram).toHaveBeenCalledOnce())
  expect([sent(), openMiniProgram.mock.lastCall![0].path]).toEqual([asked, expect.stringMatching(path)])
  // Opening it releases the order but brings no result yet.
  await waitFor(() => expect(heard).toEqual(['released']))

  server.isPaid = true
  // The browser sends `pageshow` when a page is shown again, which stands for the user's return.
  // Now the server's word decides, and no second release is heard.
  window.dispatchEvent(new Event('pageshow'))
  await waitFor(() => expect(heard).toEqual(['released', '1']))
})

test('a shop is charged in cents, and never through the provider', async () => {
  server.answer = () => ({ code: 0, data: { payChannel: 'YIN_SHEN_PAY' } })
  // In cents 19.99 has to arrive as the whole number 1999, though the plain product 19.99 * 100
  // falls just short of it.
  await pay('zfb', shopRecharge(19.99))
  await waitFor(() => expect(toast).toHaveBeenLastCalledWith('暂不支持该支付渠道'))
  expect(JSON.parse(String(fakeServer.requests.at(-1)!.body))).toMatchObject({ payAmount: 1999, openId: '', attach: 'recharge_0,,99' })
  // The button must work again after the refusal, so a second request goes out while the opener
  // still hears nothing.
  payButton()!.click()
  await waitFor(() => expect(sent()).toBe(2))
  expect(heard).toEqual([])
})

test('a payment app that never answers is not waited for once the server has the money', async () => {
  const given = vi.fn()
  // `pay` takes the order and calls nobody back, so the result can come only from asking the
  // server.
  Object.assign(window, { Alipay: { pay: given } })
  server.answer = () => ({ code: 0, data: { body: 'out_trade_no=1' } })
  // Set before the payment starts, so that its polling runs on the fake clock from the beginning.
  vi.useFakeTimers()
  await pay('zfb')
  await vi.advanceTimersByTimeAsync(4000)
  expect([given.mock.lastCall?.[0], heard]).toEqual(['out_trade_no=1', ['released']])
  server.isPaid = true
  await vi.advanceTimersByTimeAsync(4000)
  expect(heard).toEqual(['released', '1'])
  // From here the count must stand still for 20 seconds. A poll that outlived the payment would
  // raise it.
  const asked = fakeServer.requests.length
  await vi.advanceTimersByTimeAsync(20_000)
  expect(fakeServer.requests).toHaveLength(asked)
})

// None of the rows expects 'released' or -9, although the pop is told to close: an order that may
// have been paid can't be given free. The last row warns against paying twice, since nothing is
// known.
test.each<[string, isPaid: boolean | undefined, string[]]>([
  ['went through all the same', true, ['1']],
  ['never arrived', false, []],
  ['can’t be told', undefined, ['-1 支付结果暂时无法确认，请稍后在订单中查看，不要重复支付']],
])('of a payment whose answer was lost is asked whether it %s, before anything is sent again', async (_, isPaid, words) => {
  server.answer = () => {
    // The state changes when the payment request arrives, so an earlier look at the order can't
    // give the result away.
    server.isPaid = isPaid
    return new Error('lost')
  }
  vi.useFakeTimers()
  await choose('balance')
  // Three clicks in one go, before the page can disable the button. One request is expected in the
  // end.
  for (let taps = 0; taps < 3; taps++) payButton()!.click()
  await vi.advanceTimersByTimeAsync(100)
  pop.closeComponentPop()
  await vi.advanceTimersByTimeAsync(5000)
  expect([heard, sent()]).toEqual([words, 1])
})

test('the bill of a table is not paid while somebody else pays it, and a plan not below its price', async () => {
  // The text doesn't carry the user's own id 99, so the lock is somebody else's. It is looked at
  // because of `isCheckLock`.
  server.lock = '…:95:1'
  await pay('balance', { ...order, isCheckLock: true })
  await waitFor(() => expect(toast).toHaveBeenLastCalledWith('支付进行中......'))
  pop.closeDowithInfo()
  // Plan 7 costs 50 in the server's list, so an offer of 30 for it is refused before any payment
  // request.
  await pay('wx', coinRecharge({ id: 7, name: '', price: 30 }))
  await waitFor(() => expect(toast).toHaveBeenLastCalledWith('充值金额验证失败！'))
  expect(sent()).toBe(0)
})

test('in WeChat’s browser a payment waits until its user is back from the authorisation, and only he goes on with it', async () => {
  const sendRequest = vi.fn((_call, _order, answer) => answer({ err_msg: 'get_brand_wcpay_request:ok' }))
  Object.assign(settings, { hand: 'h5', wxAuthorizeUrl: 'https://open.weixin.example/connect' })
  Object.assign(window, { WeixinJSBridge: { invoke: sendRequest } })
  store.tooggCurBrowserType(1)
  await pay('wx')
  await waitFor(() => expect(leaveTo).toHaveBeenCalledOnce())
  expect([heard, sent()]).toEqual([['released'], 0])

  // The timestamp is read when the signature is made, which has to be after the user was sent
  // away, because it must match the one stored for that trip.
  const sign = (userId: number) => getMD5Sign(`userId=${userId}&timestamp=${kept.wxpTimeStamp.read()}`, settings.signKey)
  // Signed for user 98, so the identity is dropped and the store stays empty.
  pop.getPagePrePayInfo({ openid: 'somebody', sign: sign(98), oid: 'P1' })
  expect(store.sidebar.wxPublicOpenId).toBe('')
  pop.getPagePrePayInfo({ openid: 'me', sign: sign(99), oid: 'P1' })
  // The order is released twice: once on leaving for the authorisation, and once more when the
  // payment itself goes out.
  await waitFor(() => expect(heard).toEqual(['released', 'released', '1']))
  expect(JSON.parse(String(fakeServer.requests.at(-1)!.body))).toMatchObject({ openId: 'me', payNo: 'P1', payAmount: 50 })
})

test('while WeChat’s browser is asked who pays, a second tap pays nothing', async () => {
  Object.assign(settings, { hand: 'h5', wxAuthorizeUrl: '' })
  store.tooggCurBrowserType(1)
  const { reply } = fakeServer
  let answer = () => {}
  // Keeps the question for the user's `openId` open, so the second tap falls into the gap before
  // the payment request exists.
  const answered = new Promise<void>(done => (answer = done))
  fakeServer.reply = async (address, request) => {
    if (!address.includes('getUserOpenId')) return reply(address, request)
    await answered
    return { body: { code: 0, data: { openId: 'me' } } }
  }
  await pay('wx')
  await waitFor(() => expect(fakeServer.requests.at(-1)!.address).toContain('getUserOpenId'))
  // The button may have gone by now, which is as good as ignoring the tap.
  payButton()?.click()
  await nextTick()
  answer()
  await waitFor(() => expect(sent()).toBeGreaterThan(0))
  expect([check.mock.calls.length, sent()]).toEqual([1, 1])
})

// ---- An order whose missing coins are bought on the way ----

const dear = { ...order, payAmount: 100 }
/** Undefined while nothing can be bought. */
const buyButton = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.includes('并完成支付'))
/**
 * With 60 coins against an order of 100, the button offers to buy the missing 40 and pay in one
 * step.
 */
async function buyCoins() {
  await choose('coin', dear)
  await waitFor(() => expect(buyButton()).toBeDefined())
  buyButton()!.click()
}
const inWechat = (wxAuthorizeUrl: string) => {
  Object.assign(settings, { hand: 'h5', wxAuthorizeUrl })
  store.tooggCurBrowserType(1)
}

// With 60 coins the return buys 40 and then pays the order. With 100 the purchase is skipped, so
// the balance has to be read again after the authorisation.
test.each<[string, coins: number, paid: object[]]>([
  [
    'the order that waits for them',
    60,
    [
      { orderType: 16, payAmount: 40 },
      { orderType: 71, payNo: 'P1', payTag: 8, payAmount: 100 },
    ],
  ],
  ['an order that needs none any more', 100, [{ orderType: 71, payTag: 8, payAmount: 100 }]],
])('in WeChat’s browser the authorisation for missing coins leads back to %s', async (_, coins, paid) => {
  inWechat('https://open.weixin.example/connect')
  store.sidebar.APIGetWXPublicOpenIdStr = 'https://open.weixin.example/connect?state={0}'
  Object.assign(window, {
    WeixinJSBridge: {
      invoke: (_: string, __: object, answer: (said: object) => void) => answer({ err_msg: 'get_brand_wcpay_request:ok' }),
    },
  })
  await buyCoins()
  await waitFor(() => expect(leaveTo).toHaveBeenCalledOnce())
  // The user and the order travel in the address itself, because the page is left and has to find
  // both again on return.
  expect(decodeURIComponent(String(vi.mocked(leaveTo).mock.lastCall![0]))).toContain('|99|P1|11')

  // `isPaid` lets the recharge show up in its list, without which the order would go on waiting.
  Object.assign(server, { isPaid: true, coins })
  const sign = getMD5Sign(`userId=99&timestamp=${kept.wxpTimeStamp.read()}`, settings.signKey)
  void pop.getPagePrePayInfo({ openid: 'me', sign, oid: 'P1' })
  await waitFor(() => expect(heard.at(-1)).toBe('1'))
  expect(asked()).toMatchObject(paid)
})

// An undefined `open` selects WeChat's browser, where the `openId` is missing from the reply. The
// other two rows use the mini program.
test.each<[string, open: boolean | undefined, told: string]>([
  ['WeChat does not say who the user is', undefined, '获取用户openId失败'],
  ['the payment mini program can not be opened', false, '调起支付失败！'],
  ['the user comes back from it without having paid', true, '充值未到账，如已付款请稍候，不要重复支付'],
])('missing coins can be bought again when %s', async (_, isOpened, told) => {
  if (isOpened === undefined) inWechat('')
  const openMiniProgram = (_: object, done: () => void, failed: () => void) => (isOpened ? done() : failed())
  Object.assign(window, { Wechat: { isInstalled: (answer: (is: boolean) => void) => answer(true), openMiniProgram } })
  store.sidebar.wxPayMode = isOpened === undefined ? 0 : 2
  await buyCoins()
  await nextTick()
  // While a purchase is under way the button is gone, so a second one can't be started.
  expect(buyButton()).toBeUndefined()
  if (isOpened) {
    await waitFor(() => expect(pop.isAway).toBe(true))
    vi.useFakeTimers()
    window.dispatchEvent(new Event('pageshow'))
    // Long enough for the pop to stop waiting for the coins and to offer them again.
    await vi.advanceTimersByTimeAsync(7000)
    vi.useRealTimers()
  }
  await waitFor(() => expect(buyButton()).toBeDefined())
  // The opener may hear releases but no result, since the order can still be paid. The user is
  // told once, in a single toast.
  expect([heard.filter(words => words !== 'released'), vi.mocked(toast).mock.calls]).toEqual([[], [[told]]])
})

test('coins that arrive while the user is about to buy them again are bought once', async () => {
  const openMiniProgram = vi.fn((_: object, done: () => void) => done())
  Object.assign(window, { Wechat: { isInstalled: (answer: (is: boolean) => void) => answer(true), openMiniProgram } })
  store.sidebar.wxPayMode = 2
  await buyCoins()
  await waitFor(() => expect(pop.isAway).toBe(true))
  vi.useFakeTimers()
  window.dispatchEvent(new Event('pageshow'))
  // By now the button is back, but the look-out for the first purchase hasn't ended.
  await vi.advanceTimersByTimeAsync(5500)

  // He asks first, and hears last that they are not there.
  const { reply } = fakeServer
  let answer = (_: { body: object }) => {}
  let isFirst = true
  // Holds back the first lookup after this point, the one that the tap asks for. Later ones are
  // answered at once.
  fakeServer.reply = (address, request) => {
    if (!address.includes('getChongZhiList') || !isFirst) return reply(address, request)
    isFirst = false
    return new Promise(done => (answer = done))
  }
  buyButton()!.click()
  server.isPaid = true
  await vi.advanceTimersByTimeAsync(1100)
  // The stale reply says that there are no coins, after another lookup has already seen them.
  // Acting on it would open the mini program a second time.
  answer({ body: { rspCode: 0, data: [] } })
  await vi.advanceTimersByTimeAsync(3000)
  expect(heard.at(-1)).toBe('1')
  expect(openMiniProgram).toHaveBeenCalledOnce()
})

// For coins the sum is 40 while the opener knows an order of 100. Comparing the two would refuse a
// proper purchase, hence no check.
test.each<[string, buy: () => Promise<unknown>, amount: number, checked: number]>([
  ['an order is', () => choose('wx', dear), 100, 1],
  ['its missing coins is not', buyCoins, 40, 0],
])('what the mini program takes for %s compared with the amount of the order', async (_, buy, amount, checked) => {
  inWechat('')
  store.sidebar.wxPayMode = 2
  await buy()
  // `expect.fail()` throws, which makes `waitFor` try again until the tag is there. The `&` after
  // the amount keeps 40 from matching 400.
  const button = await waitFor(() => document.querySelector(`wx-open-launch-weapp[path*="pf=${amount}&"]`) ?? expect.fail())
  // WeChat's tag reports with `launch` that it has opened the mini program; no click of the pop's
  // own button is involved.
  button.dispatchEvent(new Event('launch'))
  expect([pop.isAway, check.mock.calls.length]).toEqual([true, checked])
})

test.each<[string, coins: number | undefined, paid: object[]]>([
  ['the order is paid with the coins that are there by now', 100, [{ orderType: 71, payTag: 8, payAmount: 100 }]],
  ['nothing is bought while nobody knows how many there are', undefined, []],
])('coins can have come since the user has read that some are missing: %s', async (_, coins, paid) => {
  await choose('coin', dear)
  await waitFor(() => expect(buyButton()).toBeDefined())
  // Changed after the button was drawn, so what the user read is out of date. The tap must read
  // the coins again before it buys.
  server.coins = coins
  buyButton()!.click()
  await nextTick()
  expect(buyButton()).toBeUndefined()
  // Either the order is paid or the button comes back, and both end the wait.
  await waitFor(() => expect(heard.at(-1) === '1' || buyButton()).toBeTruthy())
  expect(asked()).toMatchObject(paid)
})

test('where the plans for coins were lost, the next tap reads them, and buys nothing if the user has closed the pop meanwhile', async () => {
  const { reply } = fakeServer
  let answer = () => {}
  const answered = new Promise<void>(done => (answer = done))
  // No payment request is made while this reply is in place, so a request without data will do.
  fakeServer.reply = address => (address.includes('memberList') ? new Error('lost') : reply(address, { url: address }))
  await choose('coin', dear)
  await waitFor(() => expect(buyButton()).toBeDefined())
  buyButton()!.click()
  await waitFor(() => expect(toast).toHaveBeenCalledWith('充值选项验证失败！'))

  // The plans now arrive only after `answer()`, which leaves time to close the pop in between.
  fakeServer.reply = async (address, request) => (address.includes('memberList') && (await answered), reply(address, request))
  buyButton()!.click()
  await nextTick()
  ;[...document.querySelectorAll<HTMLElement>('[aria-label=关闭]')].at(-1)!.click()
  answer()
  await waitFor(() => expect(heard.at(-1)).toBe('-9'))
  expect(sent()).toBe(0)

  fakeServer.reply = address => (address.includes('memberList') ? new Error('lost') : reply(address, { url: address }))
  await choose('coin', dear)
  await waitFor(() => expect(buyButton()).toBeDefined())
  fakeServer.reply = reply
  buyButton()!.click()
  // 40 coins are missing and plan 7 costs 50, so the purchase goes through plan 8, the one marked
  // `freely`.
  await waitFor(() => expect(asked()).toMatchObject([{ orderType: 16, businessId: 8 }]))
})

test('an order that costs something else by the time its coins are there is not shown as being paid', async () => {
  let isClosed = false
  // The pop's waiting state is put away while the opener is still checking, and then the answer is
  // no. Whatever runs after that must not set `isPaying` again.
  check.mockImplementationOnce(async () => {
    await nextTick()
    pop.closeDowithInfo()
    isClosed = true
    return false
  })
  await choose('coin', dear)
  await waitFor(() => expect(buyButton()).toBeDefined())
  // Enough coins now, so the tap goes straight to the order and its check, without a purchase.
  server.coins = 100
  buyButton()!.click()
  await waitFor(() => expect(isClosed).toBe(true))
  expect([pop.isPaying, sent()]).toEqual([false, 0])
})

test('cash that covers a part is combined with another way, where that is allowed', async () => {
  // Cash covers 80, which leaves 20.1. Plain subtraction gives 20.099999999999994, so the rest has
  // to be rounded before it is shown or sent.
  const dear = { ...order, payAmount: 100.1 }
  await choose('balance', dear)
  expect(document.body.textContent).not.toContain('组合付款')
  store.sidebar.isOpenUnionPay = true
  // Opened again, so that the pop is built with the switch on.
  await choose('balance', dear)
  expect(document.body.textContent).toContain('支付剩余￥20.1元')
  // WeChat is listed twice now: first for the whole amount, then for the rest after cash. The
  // second is wanted, and a tap on it starts the payment without the button.
  const [, wechat] = [...document.querySelectorAll<HTMLElement>('[role=radio]')].filter(({ textContent }) => textContent!.includes('微信'))
  wechat.click()
  await waitFor(() => expect(check).toHaveBeenCalledWith({ payType: 'wx', payAmount: 20.1, balanceAmount: 80, coinAmount: 0 }))
})

test('an order that costs nothing is paid without a question', async () => {
  // No row is tapped. The server is still asked, with an amount of 0, so that the order is marked
  // as paid there.
  await pop.showComponentPop({ ...order, payAmount: 0 })
  await waitFor(() => expect(heard).toEqual(['released', '1']))
  expect(JSON.parse(String(fakeServer.requests.at(-1)!.body))).toMatchObject({ payTag: 5, payAmount: 0, attach: '71_0_5_4,P1' })
})
