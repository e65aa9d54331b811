// @vitest-environment node
import { createHash } from 'node:crypto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createLocalServer } from './localServer'
import { draw } from './pictures'
import { createState, issueToken, type State } from './state'

let state: State
let root: string
let close: () => unknown
beforeEach(async () => {
  state = createState()
  const handle = createLocalServer({ VITE_SIGN_KEY: 'key' }, state)
  const server = createServer((req, res) => void handle(req, res, () => res.writeHead(418).end()))
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  root = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
  close = () => server.close()
})
afterEach(() => {
  close()
  vi.useRealTimers()
})

const signatureOf = (text: string) => createHash('md5').update(`${text}&key=key`).digest('hex')
type Pair = [name: string, value: string]
/** Signs the plain text and sends encoded values, as the client does. */
const signed = (pairs: Pair[]) =>
  `${new URLSearchParams(pairs)}&sign=${signatureOf(pairs.map(([name, value]) => `${name}=${value}`).join('&'))}`
const query = (cls: string, action: string, ...own: Pair[]) =>
  signed([['cls', cls], ['action', action], ...own, ['appId', '1'], ['timestamp', '1700000000']])

const ask = async (path: string, options?: RequestInit) => (await fetch(root + path, options)).json()
const post = (path: string, options?: RequestInit) => ask(path, { method: 'POST', ...options })
const shops = query('product_shopapply', 'QueryCompany')

test('a signature covers the plain text of any value, and what was uploaded can be seen', async () => {
  const body = new FormData()
  body.append('file', new File(['bytes'], 'a.png', { type: 'image/png' }))
  const upload = query('main_UploadImg', 'uploadPicture', ['companyId', '7#1&x=100% 深圳+1'])
  const { data } = await post(`spell/webAPI?${upload}`, { body })
  const picture = await fetch(`${root}preview/${data.fileName}`)
  expect([picture.headers.get('content-type'), await picture.text()]).toEqual(['image/png', 'bytes'])
})

test.each([
  ['a changed value', `spell/mall?${shops.replace('appId=1', 'appId=2')}`, '签名错误'],
  ['no signature', `spell/mall?${shops.replace(/&sign=.*/, '')}`, '签名错误'],
  ['the other endpoint', `spell/webAPI?${shops}`, '没有接口'],
  ['an unknown operation', `spell/mall?${query('product_shopapply', 'Nothing')}`, '没有接口'],
])('%s is refused', async (_, path, message) => {
  expect(await post(path)).toMatchObject({ rspCode: -1, rspMsg: expect.stringContaining(message) })
})

test('an operation of a role wants a session of that role', async () => {
  const follow = (token?: { tokenName: string; tokenValue: string }) =>
    fetch(`${root}spell/webAPI?${query('stone_UserGCompanyMsg', 'attention')}&GCompanyMsgId=102`, {
      method: 'POST',
      headers: token && { [token.tokenName]: token.tokenValue },
    })
  expect((await follow()).status).toBe(401)
  expect((await follow(issueToken(state, 'merchant', 7001))).status).toBe(401)

  expect((await follow(issueToken(state, 'personal', 5))).status).toBe(200)
  const { data } = await post(`spell/mall?${shops}&Id=102&attentionUserId=5`)
  expect(data).toMatchObject([{ companyName: '半山茶铺', ifAttention: 1 }])
})

test('a value in the cache lives as long as its writer said', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  await post('spell/insert', {
    body: JSON.stringify({ key: 'cart', time: 3, value: '[]' }),
    headers: { 'content-type': 'application/json' },
  })
  const read = () => ask('spell/get?key=cart')
  expect(await read()).toMatchObject({ code: 0, msg: '[]' })
  vi.setSystemTime(Date.now() + 3000)
  expect(await read()).toMatchObject({ code: 0, msg: '' })
})

test('shops come nearest first, page by page', async () => {
  const page = async (index: number) => {
    const { data } = await ask(`spell/companyMsg/queryCompany?city=深圳市&sort=1&lat=22.5228&lon=113.9305&pSize=2&pIndex=${index}`)
    return data.map((shop: { companyName: string }) => shop.companyName)
  }
  expect(await page(1)).toEqual(['巷口老火锅（海岸城店）', '半山茶铺'])
  expect(await page(2)).toEqual(['阿婆手工水饺馆（南山书城地铁口店）', '麦田面包房'])
})

test.each([
  ['refuse', 200, { rspCode: -1, rspMsg: expect.stringMatching(/./) }],
  ['fail', 500, {}],
  ['expire', 401, { code: '401' }],
])('told to %s, it does', async (wish, status, body) => {
  const answer = await fetch(`${root}spell/mall?${shops}`, { method: 'POST', headers: { 'x-local': wish } })
  expect([answer.status, await answer.json()]).toMatchObject([status, body])
})

test('it can be slow, talk nonsense, hang up and have long lists', async () => {
  const told = (wish: string) => fetch(`${root}spell/mall?${shops}&pSize=20&pIndex=500`, { method: 'POST', headers: { 'x-local': wish } })
  const start = performance.now()
  await expect((await told('slow=80; nojson')).json()).rejects.toThrow()
  expect(performance.now() - start).toBeGreaterThan(75)
  await expect(told('drop')).rejects.toThrow()
  const { data } = await (await told('rows=10000')).json()
  expect(new Set(data.map((shop: { id: number }) => shop.id)).size).toBe(20)
})

test('every picture of the sample data can be drawn', () => {
  const pictures = JSON.stringify(state).matchAll(/lmv_upload\/sample\/(\w+)\/([^,"]+)\.png/g)
  for (const [, kind, parts] of pictures) expect(draw(kind, parts.split('~'))).toContain('</svg>')
})
