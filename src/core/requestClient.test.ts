/*
 * Drives the request layer from the declared calls down to what leaves for a fake server, which
 * records each request in `requests` and answers through a `reply` that tests can swap. Assertions
 * read the recorded address and headers, what the page or promise gets back, the toasts, and the
 * session left in `store` and `kept`. Store, router, local storage and fake server are shared by
 * all tests, so `beforeEach` puts them back to three logged-in roles on the home page. Tests of an
 * expired session must also run or clear the login timer that they start.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { clsCall, dataOf, restCall, sent } from './answer'
import { ask } from './ask'
import * as errorLog from './errorLog'
import { HttpFailure } from './http'
import { exchangeCurHost, getWXShareConfigAPI, postCommonClsAPI, postCommonRestAPI } from './requestApi'
import { requestClient, resetIsLoggingOut, type Role } from './requestClient'
import { router } from './router'
import { getMD5Sign } from './signing'
import { kept } from './storage'
import { store } from './store'
import * as toasts from './toast'

/**
 * Stays mocked for all tests here: `beforeEach` uses `mockClear`, which forgets the calls but
 * keeps the silent implementation.
 */
const toast = vi.spyOn(toasts, 'toast').mockImplementation(() => undefined)
// The router starts without routes, so the login pages and the pages to return to have to be added
// before a test navigates.
for (const path of ['/', '/denglu', '/admindl', '/lifeList']) router.addRoute({ path, component: { template: '<i />' } })

beforeEach(async () => {
  // Empties the same array in place, so `requests[0]` is the first request of the running test.
  fakeServer.requests.length = 0
  fakeServer.reply = () => ({ body: { rspCode: 0, data: [{ id: 1 }] } })
  toast.mockClear()
  localStorage.clear()
  store.toggleIsCurToken({ tokenName: 'user', tokenValue: 'u1' })
  store.toggleIsMerchantToken({ merchantTokenName: '', merchantTokenValue: 'm1' })
  store.toggleIsPlatformToken({ platformTokenName: 'plat', platformTokenValue: 'p1' })
  await router.replace('/')
})

/**
 * `before` puts userId ahead of appId and timestamp in the signed text, `signed` puts name behind
 * them. A parameter listed in neither, such as kw, travels without being covered by the signature.
 */
const getThings = clsCall('getThings', {
  cls: 'product_thing',
  action: 'Query',
  label: '东西',
  before: ['userId'],
  signed: ['name'],
  paging: 'pSize',
  answer: dataOf<{ id: number }[]>(),
})
/**
 * Turns the page's callback into a promise of all its arguments. A promise settles once, so a
 * second call of the callback would go unnoticed here.
 */
const told = (call: (page: { dowithGetThings: (...answer: unknown[]) => void }) => void) =>
  new Promise<unknown[]>(resolve => call({ dowithGetThings: (...answer) => resolve(answer) }))

test('the signature covers the plain values, the wire carries them encoded', async () => {
  const answer = await told(page => getThings(page, 5, { userId: 7, name: 'A&B #1 火锅', kw: 'x&y=1' }, { size: 20, index: 2 }))
  // Data, 1 for success, no message, then the caller's own 5 and the page index 2 handed back.
  expect(answer).toEqual([[{ id: 1 }], 1, '', 5, 2])

  const { raw } = fakeServer.requests[0]
  const query = new URLSearchParams(raw.split('?')[1])
  // `query.get` decodes, so this rebuilds the text from plain values, as in `name=A&B #1 火锅`.
  // Signing the encoded form would give another hash.
  const signed = ['cls', 'action', 'userId', 'appId', 'timestamp', 'name'].map(name => `${name}=${query.get(name)}`).join('&')
  expect(raw).toMatch(/^spell\/mall\?cls=/)
  expect(query.get('name')).toBe('A&B #1 火锅')
  expect(query.get('kw')).toBe('x&y=1')
  expect([query.get('pSize'), query.get('pIndex')]).toEqual(['20', '2'])
  expect(query.get('sign')).toBe(getMD5Sign(signed, ''))
})

test('signed values can stand between the application id and the time stamp', async () => {
  const draw = clsCall('draw', { cls: 'main_x', action: 'Draw', label: '', before: ['a'], between: ['b', 'c'], answer: dataOf() })
  // Not awaited: `waitFor` retries until the request is recorded, and `requests[0]` may be
  // undefined until then.
  void ask(draw, { a: 1, b: 2, c: 3 })
  await waitFor(() => expect(fakeServer.requests[0]?.raw).toMatch(/&a=1&appId=1&b=2&c=3&timestamp=\d+&sign=/))
})

test('what its caller has encoded already goes out as it is', async () => {
  const params = { a: '%E7%81%AB', b: 'x y#1' }
  await requestClient({ url: 'spell/p', params, encoding: true })
  await requestClient({ url: 'spell/p', params: {}, encoding: true })
  // The escapes in `%E7%81%AB` stay, while the space and "#" that would break the address still
  // become `%20` and `%23`. Empty parameters leave no trailing "?".
  expect(fakeServer.requests.map(({ raw }) => raw)).toEqual(['spell/p?a=%E7%81%AB&b=x%20y%231', 'spell/p'])
})

test('a text of parameters can neither cut the address off nor be encoded twice', async () => {
  await postCommonClsAPI('', 'w', [['cls', 'main_x']], '&a=火#锅&b=%E7%81%AB&c=50%')
  // Raw characters are encoded and finished escapes kept; the lone percent sign of `50%` begins no
  // escape and becomes `50%25`.
  expect(fakeServer.requests[0].raw).toContain('&a=%E7%81%AB%23%E9%94%85&b=%E7%81%AB&c=50%25&sign=')
})

test('what WeChat signs for names the page behind the signature', async () => {
  await getWXShareConfigAPI('https://a.b/?x=1#/c')
  expect(fakeServer.requests[0].raw).toMatch(/&timestamp=\d+&sign=\w{32}&url=https%3A/)
})

// The second value tells the cases apart: -1 when the server refused and gave a reason, 0 when no
// usable answer came. The last two are the caller's own 0 and page index 1.
test.each([
  ['a refusal', { body: { rspCode: '5', rspMsg: '库存不足' } }, [null, -1, '库存不足', 0, 1]],
  ['a text that is no JSON', { body: '<html>' }, [null, 0, '', 0, 1]],
  ['no body', { body: null }, [null, 0, '', 0, 1]],
  ['a lost network', new HttpFailure('network'), [null, 0, '', 0, 1]],
])('%s reaches the page once, without the request', async (_, reply, expected) => {
  fakeServer.reply = () => reply
  expect(await told(page => getThings(page, 0, { userId: 7, name: '' }, { size: 20, index: 1 }))).toEqual(expected)
})

test('a page that throws is told once and its fault is seen', async () => {
  const seen = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const dowithGetThings = vi.fn(() => {
    throw new Error('mine')
  })
  getThings({ dowithGetThings }, 0, { userId: 7, name: '' }, { size: 20, index: 1 })
  await waitFor(() => expect(seen).toHaveBeenCalled())
  // The page's own exception must not be taken for a failed request, which would call the page a
  // second time.
  expect(dowithGetThings).toHaveBeenCalledTimes(1)
  seen.mockRestore()
})

test('REST agrees by 0 or 200', async () => {
  const getPlace = restCall('getPlace', { path: 'place', label: '地点', answer: dataOf<string>() })
  // The other tests agree by `rspCode: 0`; here `code: 200` has to count as success too.
  fakeServer.reply = () => ({ body: { code: 200, data: 'here' } })
  expect([await ask(getPlace, { id: 3 }), fakeServer.requests[0].raw]).toEqual([{ data: 'here' }, 'spell/place?id=3'])
})

test('the page of a list stands behind the parameters, and can be missing', async () => {
  // The question mark lets a caller leave the paging out. The index parameter is named to match
  // the size: `pageSize` goes with `pageIndex`, as `pSize` does with `pIndex`.
  const getPlaces = restCall('getPlaces', { path: 'places', label: '', paging: 'pageSize?', answer: dataOf() })
  await ask(getPlaces, { id: 3 })
  await ask(getPlaces, { id: 3 }, { size: 20, index: 2 })
  expect(fakeServer.requests.map(({ raw }) => raw)).toEqual(['spell/places?id=3', 'spell/places?id=3&pageSize=20&pageIndex=2'])
})

test.each<[Role, string, Record<string, string>]>([
  ['personal', 'APP', { user: 'u1' }],
  ['merchant', 'MERCHANT', { user: 'm1' }],
  ['platform', 'ADMIN_APP', { plat: 'p1' }],
])('%s requests carry their own channel and token', async (role, channel, token) => {
  await requestClient({ url: 'spell/x', role })
  expect(fakeServer.requests[0].headers).toMatchObject({ 'Request-Channel': channel, ...token })
})

const ofMerchant = { cls: 'main_x', action: 'X', label: '', role: 'merchant', answer: dataOf() } as const
// Each way of sending has to hand the role on by itself. Where it got lost, `requestClient` would
// fall back to personal, and the channel would read APP.
test.each([
  ['a query', () => ask(clsCall('x', ofMerchant))],
  ['a record in a form', () => ask(clsCall('x', { ...ofMerchant, record: sent<object>() }), {})],
  ['a record behind the signature', () => ask(clsCall('x', { ...ofMerchant, record: sent<object>('params') }), {})],
  ['REST', () => ask(restCall('x', { path: 'x', label: '', role: 'merchant', answer: dataOf() }))],
])('%s goes out in the session that its operation names', async (_, question) => {
  await question()
  expect(fakeServer.requests[0].headers).toMatchObject({ 'Request-Channel': 'MERCHANT', user: 'm1' })
})

// 403 and 500 have fixed texts that win over the body. 418 has none, so the body's `msg` is shown,
// and the general network text where that is missing.
test.each([
  [403, {}, '没有权限访问该接口'],
  [500, {}, '服务器错误'],
  [418, { msg: '茶壶' }, '茶壶'],
  [418, {}, '网络错误'],
])('status %i says why', async (status, body, message) => {
  fakeServer.reply = () => ({ status, body })
  await expect(requestClient({ url: 'x' })).rejects.toMatchObject({ status })
  expect(toast).toHaveBeenCalledWith(message)
})

test('a session that has expired is told once, ends for its role alone and leads back after the login', async () => {
  vi.useFakeTimers()
  await router.push('/lifeList?id=5')
  fakeServer.reply = () => ({ body: { code: '401' } })
  // Both requests note the token p1 before either answer arrives. The first answer logs the
  // platform out, so for the second the noted token is no longer current and `expire` isn't called
  // again; both still reject.
  const both = await Promise.allSettled([requestClient({ url: 'x', role: 'platform' }), requestClient({ url: 'y', role: 'platform' })])
  expect(both.map(one => one.status === 'rejected' && one.reason.message)).toEqual(['登录已过期', '登录已过期'])
  expect(toast.mock.calls).toEqual([['登录已过期，请重新登录']])
  expect([store.sidebar.platformTokenValue, store.sidebar.tokenValue]).toEqual(['', 'u1'])

  // Matches the 1500 ms that `expire` waits before it opens the login page.
  await vi.advanceTimersByTimeAsync(1500)
  vi.useRealTimers()
  await waitFor(() => expect(router.currentRoute.value.fullPath).toBe('/admindl?lt=1'))
  expect([kept.goBackLastPage.read(), kept.goBackFromInterceptor.read()]).toEqual(['/lifeList?id=5', 'true'])
})

test('the page that was being opened when the session ended is opened after the login', async () => {
  vi.useFakeTimers()
  router.addRoute({ path: '/slow', component: () => new Promise<never>(() => undefined) })
  // The component never loads, so awaiting this would hang. The current route stays "/", which
  // `openLogin` wouldn't store; the address kept can only come from `pageAhead`.
  void router.push('/slow?id=5')
  fakeServer.reply = () => ({ status: 401, body: {} })
  await requestClient({ url: 'x' }).catch(() => undefined)
  await vi.advanceTimersByTimeAsync(1500)
  vi.useRealTimers()
  await waitFor(() => expect(router.currentRoute.value.fullPath).toBe('/denglu'))
  expect(kept.goBackLastPage.read()).toBe('/slow?id=5')
})

test('behind a counter the answer can name the other session', async () => {
  fakeServer.reply = () => ({ body: { code: '401', role: 'merchant' } })
  await requestClient({ url: 'x' }).catch(() => undefined)
  // Clears the pending timer, which could otherwise open the login page during a later test, and
  // the entry that makes `expire` return early for this role.
  resetIsLoggingOut('merchant')
  expect([store.sidebar.merchantTokenValue, store.sidebar.tokenValue]).toEqual(['', 'u1'])
})

test('who was never logged in has no session that could have expired', async () => {
  // Without a token value `expire` is told that nobody was logged in, and asks for a login instead
  // of reporting an expired one.
  store.togglePlatformOutLogin()
  fakeServer.reply = () => ({ body: { code: '401' } })
  await requestClient({ url: 'x', role: 'platform' }).catch(() => undefined)
  resetIsLoggingOut('platform')
  expect(toast.mock.calls).toEqual([['请先登录']])
})

// The first login changes the store, so the session noted at sending differs. The second changes
// only what is kept in storage, so the store still says u1 and the comparison with `kept` has to
// notice it.
test.each([
  ['here', () => store.toggleIsCurToken({ tokenName: 'user', tokenValue: 'u2' }), 'u2'],
  ['in another window', () => kept.userToken.write({ tokenName: 'user', tokenValue: 'u2' }), 'u1'],
])('the end of a session is no news after a login %s', async (_, logIn, left) => {
  fakeServer.reply = () => ({ status: 401, body: {} })
  // The session is noted synchronously during this call. It must come before `logIn()`, or the new
  // login would itself be the session that ended.
  const late = requestClient({ url: 'x' })
  logIn()
  await expect(late).rejects.toMatchObject({ status: 401 })
  expect([store.sidebar.tokenValue, kept.userToken.read()?.tokenValue, toast.mock.calls]).toEqual([left, 'u2', []])
})

test('a login within the moment of grace is not undone', async () => {
  vi.useFakeTimers()
  fakeServer.reply = () => ({ status: 401, body: {} })
  await requestClient({ url: 'x' }).catch(() => undefined)
  resetIsLoggingOut()
  // Goes past the 1500 ms at which the cleared timer would have opened the login page.
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  expect(router.currentRoute.value.path).toBe('/')
})

test('a request that has failed is logged without what lets somebody in', async () => {
  const logged = vi.spyOn(errorLog, 'setErrorLogMsg')
  fakeServer.reply = () => new HttpFailure('network')
  await postCommonRestAPI('退款', 'refund?validCode=1234&id=3', { orderId: 7, verifyCode: '1234', login: { password: 'a' } }).catch(
    () => undefined,
  )
  // In the address the secret's name stays and its value goes; in the body the whole entry is
  // dropped, in nested objects too. Harmless values such as id and orderId remain for finding the
  // fault.
  expect(logged.mock.lastCall?.[1]).toBe('spell/refund?validCode=&id=3 {"orderId":7,"login":{}}')
})

/** The compiler is the test: each of these lines is a mistake that must not build. */
export function mistakes() {
  // @ts-expect-error a page owes the method that is told the answer
  getThings({}, 7, '', '', 0, 20, 1)
  // @ts-expect-error a paged operation needs size and index
  getThings(null, 7, '', '', 0)
  // @ts-expect-error the store takes no value of another type
  store.tooggleCurUserId('7')
}

// A named host replaces that of the server, while a numeric IPv4 or IPv6 address leaves the
// server's own. `cafe.de` consists of hexadecimal digits and a dot, so a loose check for addresses
// would mistake it for one.
test.each([
  ['cafe.de', 'cafe.de'],
  ['192.168.1.10', location.hostname],
  ['[::1]', location.hostname],
])('a page of %s is led back to %s', (host, expected) => {
  // Built from the real location, before the stub replaces it with an object that has only `host`
  // and `hostname`.
  const server = `${location.origin}/spell/`
  vi.stubGlobal('location', { host, hostname: host })
  const address = exchangeCurHost(server)
  vi.unstubAllGlobals()
  expect(new URL(address).hostname).toBe(expected)
})
