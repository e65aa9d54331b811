// @vitest-environment node
import { createHash } from 'node:crypto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Role } from '@/core/requestClient'
import { createLocalServer } from './localServer'
import { keep } from './order/orders'
import { offers } from './groupbuy/offers'
import { reserve } from './groupbuy/periods'
import { draw } from './system/pictures'
import { joined } from './protocols'
import { issueToken } from './sessions'
import type { State } from './state'
import { createState } from './history'

/**
 * Set anew before each test. `root` ends with a slash, so the tests give paths without a leading
 * one.
 */
let state: State
let root: string
let close: () => unknown
// Port 0 lets the system choose a free one. The test keeps hold of the same `state` as the server,
// so it can prepare data and see what a request has changed.
beforeEach(async () => {
  state = createState()
  const handle = createLocalServer({ VITE_SIGN_KEY: 'key' }, state)
  // An address that the server passes on gets status 418, which no expectation here mistakes for
  // an answer.
  const server = createServer((req, res) => void handle(req, res, () => res.writeHead(418).end()))
  // `address()` has no port to give before the server listens.
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  root = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
  close = () => server.close()
})
// The clock is restored here rather than in the test that fakes it, so a failed expectation there
// does not leave it stopped for the next.
afterEach(() => {
  close()
  vi.useRealTimers()
})

/**
 * The key is the one given to `createLocalServer` above; with another one these requests would be
 * refused.
 */
const signatureOf = (text: string) => createHash('md5').update(`${text}&key=key`).digest('hex')
type Pair = [name: string, value: string]
/** Signs the plain text and sends encoded values, as the client does. */
const signed = (pairs: Pair[]) =>
  `${new URLSearchParams(pairs)}&sign=${signatureOf(pairs.map(([name, value]) => `${name}=${value}`).join('&'))}`
const secondsAgo = (seconds: number): Pair => ['timestamp', String(Math.floor(Date.now() / 1000) - seconds)]
/**
 * Only these pairs are signed. What a test appends behind `sign`, such as `&Id=102`, is sent
 * without being covered by the signature.
 */
const query = (cls: string, action: string, ...own: Pair[]) =>
  signed([['cls', cls], ['action', action], ...own, ['appId', '1'], secondsAgo(0)])

const ask = async (path: string, options?: RequestInit) => (await fetch(root + path, options)).json()
/**
 * Options are spread last, so they could even replace the method.
 */
const post = (path: string, options?: RequestInit) => ask(path, { method: 'POST', ...options })
/**
 * Signed once, when the file loads, so its timestamp ages while the tests run. That works as long
 * as they take no longer than the delay which the server allows.
 */
const shops = query('product_shopapply', 'QueryCompany')
const shopsAskedBefore = (seconds: number) =>
  signed([['cls', 'product_shopapply'], ['action', 'QueryCompany'], ['appId', '1'], secondsAgo(seconds)])
const [me, somebody] = [1028846, 1020017]
/**
 * Puts a session straight into `state` without a login. It has to be called inside a test, since
 * `state` does not exist yet when the tables of `test.each` are built; they hold ids or functions
 * instead.
 */
const as = (userId: number, role: Role = 'personal') => {
  const { tokenName, tokenValue } = issueToken(state, role, userId)
  return { [tokenName]: tokenValue }
}

test('a signature covers the plain text of any value, and what was uploaded can be seen', async () => {
  const body = new FormData()
  body.append('file', new File(['bytes'], 'a.png', { type: 'image/png' }))
  // The value is full of characters that encoding changes. A server that checked the signature
  // against the encoded text would refuse it.
  const upload = query('main_UploadImg', 'uploadPicture', ['companyId', '7#1&x=100% 深圳+1'])
  const { data } = await post(`spell/webAPI?${upload}`, { body })
  const picture = await fetch(`${root}preview/${data.fileName}`)
  expect([picture.headers.get('content-type'), await picture.text()]).toEqual(['image/png', 'bytes'])
})

// The changed value keeps its old signature: `appId=1` was signed, `appId=2` is sent. The pattern
// of the second row cuts off everything from `&sign=` on.
test.each([
  ['a changed value', `spell/mall?${shops.replace('appId=1', 'appId=2')}`, '签名错误'],
  ['no signature', `spell/mall?${shops.replace(/&sign=.*/, '')}`, '签名错误'],
  ['the other endpoint', `spell/webAPI?${shops}`, '没有接口'],
  ['an unknown operation', `spell/mall?${query('product_shopapply', 'Nothing')}`, '没有接口'],
  ['what was signed a day ago', `spell/mall?${shopsAskedBefore(86400)}`, '请校准手机时间'],
])('%s is refused', async (_, path, message) => {
  expect(await post(path)).toMatchObject({ rspCode: -1, rspMsg: expect.stringContaining(message) })
})

test('a phone may be some minutes late', async () => {
  // 240 seconds are four minutes, against the full day that is refused above.
  expect(await post(`spell/mall?${shopsAskedBefore(240)}`)).toMatchObject({ rspCode: 0 })
})

// No session and a session of the wrong role are refused alike. After the right one, the shop list
// of the same user shows what the first operation has stored.
test('an operation of a role wants a session of that role', async () => {
  const follow = (headers = {}) =>
    fetch(`${root}spell/webAPI?${query('stone_UserGCompanyMsg', 'attention')}&GCompanyMsgId=102`, { method: 'POST', headers })
  expect((await follow()).status).toBe(401)
  expect((await follow(as(7001, 'merchant'))).status).toBe(401)

  expect((await follow(as(me))).status).toBe(200)
  const { data } = await post(`spell/mall?${shops}&Id=102`, { headers: as(me) })
  expect(data).toMatchObject([{ companyName: '半山茶铺', ifAttention: 1 }])
})

// The owner is named differently from row to row: `id`, `userId`, `uId`, or the end of a cache
// key. Addresses are functions, so that a signed one gets a fresh timestamp for each request.
test.each<[string, () => string]>([
  ['profile', () => `webAPI?${signed([['cls', 'main_user'], ['action', 'userDetail'], ['id', `${me}`], ['appId', '1'], secondsAgo(0)])}`],
  ['orders', () => `mall?${query('product_order', 'QueryOrdersNew')}&userId=${me}`],
  ['places in group buys', () => `mall?${query('product_goodtype', 'QuerySpellOrder')}&userId=${me}`],
  ['favourites', () => `mall?${query('product_custservice', 'QuerySpellfast')}&uId=${me}`],
  ['coupons', () => `mall?${query('product_coupons', 'QueryUserSpellCoupons')}&userId=${me}`],
  ['cart', () => `get?key=qzv-shopcarlist1-${me}`],
])('the %s of a user are his alone', async (_, address) => {
  const method = address().startsWith('get') ? 'GET' : 'POST'
  const seenBy = async (headers = {}) => (await fetch(`${root}spell/${address()}`, { method, headers })).json()
  // Without a session the code is the text '401', in either protocol.
  expect(await seenBy()).toMatchObject({ code: '401' })
  const [refused, answered] = [await seenBy(as(somebody)), await seenBy(as(me))]
  // He has no cart yet, which the cache says by another code than 0.
  expect([refused.rspCode ?? refused.code, answered.rspCode ?? answered.code]).toEqual(method === 'GET' ? [500, 404] : [-1, 0])
})

// Shop 101 answers to merchant 7001 and not to 7002. In the last row the body names shop 102, but
// the address still decides which shop is meant.
test.each<[string, number, number[], number, object?]>([
  ['its own merchant', 101, [7001], 0],
  ['another one', 101, [7002], -1],
  ['a customer', 101, [], -1],
  ['who names it a second time in the body', 101, [7002], -1, { companyId: 102 }],
])('the back office of a shop answers to %s as it should', async (_, companyId, merchants, code, body = {}) => {
  // The customer's session goes along in every row, so a merchant's has to count beside it.
  const headers = Object.assign({ 'content-type': 'application/json' }, as(me), ...merchants.map(id => as(id, 'merchant')))
  const answer = await post(`spell/app/product/selectList?companyId=${companyId}&takeOut=0&status=0`, {
    headers,
    body: JSON.stringify(body),
  })
  // A refusal is known by its message and empty data, a success by code 0.
  expect(answer).toMatchObject(code ? { msg: '无权管理该店铺', data: null } : { code })
})

// `:id` and `:name` match the same addresses, so the first entry would take them all. The error
// names the second.
test('of two answers to one question the second would never be given', () => {
  const answer = () => null
  expect(() => joined([{ 'GET a/:id': { answer } }, { 'GET a/:name': { answer } }])).toThrow('GET a/:name')
})

// `fetch` in Node keeps no cookies, so the test does the browser's part: it takes name and value
// from before the first semicolon and sends them back. The last message comes from the operation
// itself, which means that the session was recognised.
test('a login without a token in its answer is kept by the browser', async () => {
  const body = JSON.stringify({ bId: 1, companyId: -7 })
  const login = await fetch(`${root}spell/wx`, { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  const { data: userId } = await login.json()
  const cookie = login.headers.get('set-cookie')!.split(';')[0]
  expect(await ask(`spell/member/selectByUserId?userId=${userId}`, { headers: { cookie } })).toMatchObject({ msg: '会员不存在' })
})

// The body asks for shop 102 with 半山 in its name and finds it. With `name=火锅` in the address that
// name replaces the one of the body while `Id` stays, and no shop meets both.
test('filters count in the body too, and the address has the last word', async () => {
  const filtered = async (more = '') => {
    const body = JSON.stringify({ params: { Id: 102, name: '半山' } })
    const { data } = await post(`spell/mall?${shops}${more}`, { body, headers: { 'content-type': 'application/json' } })
    return data.map((shop: { id: number }) => shop.id)
  }
  expect(await filtered()).toEqual([102])
  expect(await filtered('&name=火锅')).toEqual([])
})

test('of a shop some numbers are texts, so that no screen relies on them', async () => {
  // `toMatchObject` tells '0' from 0, so a number in place of the text would fail.
  expect((await post(`spell/mall?${shops}&Id=102`)).data).toMatchObject([{ id: 102, business: '0', minPrice: '20.00' }])
})

test('a place that nobody pays is free again, for whoever looks', async () => {
  const [product] = offers(state)
  const { cnt } = product
  // The order is dated eleven minutes back, past the time in which it could be paid.
  const order = keep({ userId: me }, state, new Date(Date.now() - 11 * 60_000))
  reserve(product, order, state)
  // Read straight from the state: no request has come yet, so nothing that is due has been done
  // and the place is still taken.
  expect(offers(state)[0].cnt).toBe(cnt + 1)
  // Sent without a session. The server does what is due before it answers, so the count is back at
  // its old value.
  const { data } = await post(`spell/mall?${query('product_custservice', 'QuerySpellfast')}&gid=${product.gid}`)
  expect(data).toMatchObject([{ cnt }])
})

test('a value in the cache lives as long as its writer said', async () => {
  // Only the date is faked; `fetch` and the server still need real timers. The date stands still
  // until it is set.
  vi.useFakeTimers({ toFake: ['Date'] })
  await post('spell/insert', {
    body: JSON.stringify({ key: 'cart', time: 3, value: '[]' }),
    headers: { 'content-type': 'application/json' },
  })
  const read = () => ask('spell/get?key=cart')
  expect(await read()).toMatchObject({ code: 0, msg: '[]' })
  // `time: 3` means three seconds, and at exactly 3000 milliseconds the value is already gone.
  vi.setSystemTime(Date.now() + 3000)
  expect(await read()).toMatchObject({ code: 404, msg: '' })
})

test('shops come nearest first, page by page', async () => {
  // Pages count from 1. With two shops a page, the second goes on where the first ended.
  const page = async (index: number) => {
    const { data } = await ask(`spell/companyMsg/queryCompany?city=深圳市&sort=1&lat=22.5228&lon=113.9305&pSize=2&pIndex=${index}`)
    return data.map((shop: { companyName: string }) => shop.companyName)
  }
  expect(await page(1)).toEqual(['巷口老火锅（海岸城店）', '半山茶铺'])
  expect(await page(2)).toEqual(['阿婆手工水饺馆（南山书城地铁口店）', '麦田面包房'])
})

// The `x-local` header asks for the failure, on a request that would otherwise succeed.
test.each([
  ['refuse', 200, { rspCode: -1, rspMsg: expect.stringMatching(/./) }],
  ['fail', 500, {}],
  ['expire', 401, { code: '401' }],
])('told to %s, it does', async (wish, status, body) => {
  const answer = await fetch(`${root}spell/mall?${shops}`, { method: 'POST', headers: { 'x-local': wish } })
  expect([answer.status, await answer.json()]).toMatchObject([status, body])
})

test('it can be slow, talk nonsense and have long lists', async () => {
  // Page 500 of 20 rows ends at row 10000, so it is full only if the list really was made that
  // long. The set shows that its ids differ.
  const told = (wish: string) => fetch(`${root}spell/mall?${shops}&pSize=20&pIndex=500`, { method: 'POST', headers: { 'x-local': wish } })
  const start = performance.now()
  await expect((await told('slow=80; nojson')).json()).rejects.toThrow()
  // A little under the 80 that were asked for, since a timer may fire slightly early.
  expect(performance.now() - start).toBeGreaterThan(75)
  const { data } = await (await told('rows=10000')).json()
  expect(new Set(data.map((shop: { id: number }) => shop.id)).size).toBe(20)
})

// `drop` names the actions whose answers get lost. The second request carries the same header, but
// its action is not among them, so it is answered and shows the stored change.
test('the answer of one operation is lost, its work is not', async () => {
  const follow = `spell/webAPI?${query('stone_UserGCompanyMsg', 'attention')}&GCompanyMsgId=102`
  const headers = { ...as(me), 'x-local': 'drop=attention,SaveOrders' }
  await expect(post(follow, { headers })).rejects.toThrow()
  const { data } = await post(`spell/mall?${shops}&Id=102`, { headers })
  expect(data).toMatchObject([{ ifAttention: 1 }])
})

test('every picture of the sample data can be drawn', () => {
  // The whole state is searched as text, so a picture is found wherever it is mentioned. The name
  // is split at `~`: `a~b.png` is drawn from the parts `a` and `b`.
  const pictures = JSON.stringify(state).matchAll(/lmv_upload\/sample\/(\w+)\/([^,"]+)\.png/g)
  for (const [, kind, parts] of pictures) expect(draw(kind, parts.split('~'))).toContain('</svg>')
})
