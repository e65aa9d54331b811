/*
 * Checks the helpers that read, write and judge addresses: queries, routes, signed texts, picture
 * paths and IP patterns. They work on the text they are given, except those that ask where the
 * page runs or whether an address is its own. These read globals, which one test replaces.
 */
import { afterEach, expect, test, vi } from 'vitest'
import * as urls from './urls'

// Without this the replaced `navigator` would stay for the tests that follow.
afterEach(() => void vi.unstubAllGlobals())

test('queries are read as they stand', () => {
  // The second "=" ends b, so "=y" is lost; "=3" has no name and is dropped; c has no "=" and
  // becomes empty.
  expect(urls.getJsonFromUrlParam('https://a.cn/x?a=1&b=x=y&=3&c')).toEqual({ a: '1', b: 'x', c: '' })
  expect(urls.getToJson('?a=%20&b=x=y')).toEqual({ a: '%20', b: 'x=y' })
  expect(urls.existUrlParam('/a?goods=1', 'good')).toBe(false)
  expect(urls.existUrlParam(`/a?b=1&${encodeURIComponent('名')}=2`, '名')).toBe(true)
})

test('queries are written so that no value can end them', () => {
  const fields = { name: '王&芳', id: 0, '=': '#', none: undefined }
  expect(urls.getUrlParamFromJson(fields)).toBe('name=%E7%8E%8B%26%E8%8A%B3&id=0&%3D=%23')
  // Sorting goes by the plain name, before encoding: "=" comes before "id" and "name".
  expect(urls.jsonToUrlQueryString(fields)).toBe('%3D=%23&id=0&name=%E7%8E%8B%26%E8%8A%B3')
  expect(urls.getURLSearchParamsFromJson(fields).get('name')).toBe('王&芳')
  expect(urls.getUrlParamFromJson(null)).toBe('')
})

// A query before the "#" doesn't belong to the route. "100%" can't be decoded and comes back
// unchanged.
test.each([
  ['https://a.cn/?x=1#/shop?id=5&t=%E7%8E%8B', { path: '/shop', query: { id: '5', t: '王' } }],
  ['#/shop?t=100%', { path: '/shop', query: { t: '100%' } }],
  ['/shop', { path: '/shop', query: {} }],
])('route in %s', (url, route) => expect(urls.getPathQuerybyHashUrl(url)).toEqual(route))

test('the signed text leaves out what is empty', () => {
  // The blank b and the 0 of d drop out, while 0.3 is above 0 and false is neither text nor
  // number.
  expect(urls.getSignUrl({ c: 3, b: ' ', a: '王', d: 0, e: 0.3, f: false }, false)).toBe('c=3&a=王&e=0.3&f=false')
  expect(urls.getSignUrl('c=3&a=1', true)).toBe('a=1&c=3')
})

// A path that names its own upload folder replaces the root's /lmv_upload; 2024/a.png names none
// and goes below it.
test.each([
  ['gw_upload/a.png', 'https://a.cn/gw_upload/a.png'],
  ['/images/a.png', 'https://a.cn/images/a.png'],
  ['2024/a.png', 'https://a.cn/lmv_upload/2024/a.png'],
  ['HTTPS://b.cn/a.png', 'HTTPS://b.cn/a.png'],
  ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
  [null, ''],
])('picture %s', (path, address) => expect(urls.getSysImgSrc('https://a.cn/lmv_upload', path)).toBe(address))

test('where the page runs', () => {
  expect(urls.isWXMinProm()).toBe(false)
  vi.stubGlobal('__wxjs_environment', 'miniProgram')
  // The text names three browsers, and Chrome wins because it stands before Safari and Edge in the
  // list.
  vi.stubGlobal('navigator', { userAgent: 'Chrome/120 Safari/537 Edge/120' })
  expect([urls.isWXMinProm(), urls.getBrowserName()]).toEqual([true, 'Google Chrome'])
  expect([urls.getDomain('https://a.cn:8080/x'), urls.getDomain('a.cn')]).toEqual(['a.cn', ''])
})

test('IP addresses', () => {
  const good = [
    '192.168.001.10',
    '::',
    '::1',
    'fe80::1%eth0',
    '1:2:3:4:5:6:7:8',
    '1::8',
    '1:2:3:4:5:6:7::',
    '::ffff:10.0.0.1',
    '64:ff9b::10.0.0.1',
  ]
  const bad = ['256.1.1.1', '1.2.3', '1:2:3:4:5:6:7', '1::2::3', '12345::', '10:20:30', ':::']
  // Filtering leaves the wrongly judged texts, so a failing test names them.
  expect(good.filter(text => !urls.isIP(text))).toEqual([])
  expect(bad.filter(urls.isIP)).toEqual([])
  expect(['http://192.168.1.10:8080/', 'http://[fe80::1]/', 'http://a.cn/1.2.3'].map(urls.containsIP)).toEqual([true, true, false])
})

// The name must match whole, so myuuid doesn't count. Only "&" ends a value: "#c" and a further
// "=" belong to it.
test.each([
  ['https://a.b/?a=1&uuid=x9&b=2', 'x9'],
  ['?uuid=1&uuid=2', '2'],
  ['?a=1&uuid=&b=2', ''],
  ['?myuuid=1', ''],
  ['#/p?uuid=a%20b#c', 'a%20b#c'],
  ['?uuid=a=b', 'a=b'],
])('the uuid of %s', (link, value) => expect(urls.getUrlParamValue(link, 'uuid')).toBe(value))

// Hosts are compared whole. What stands before an "@" is a user name, and what follows "?" is
// query, so neither makes the address ours.
test.each([
  [`${location.origin}/preview/help.html`, true],
  ['/preview/help.html', true],
  [`https://${location.host}.evil.example/`, false],
  [`https://${location.host}@evil.example/`, false],
  [`https://evil.example/?${location.host}`, false],
  ['https://', false],
  ['javascript:alert(1)', false],
])('%s as an address of our own: %s', (address, isOurs) => expect(urls.isOurAddress(address)).toBe(isOurs))
