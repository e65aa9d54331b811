/*
 * Leads the app's router through bare test pages and compares two records of where the user is:
 * the back stack in the store and the address on screen. Tests of the stack begin with `walk`,
 * which enters addresses one after another, then call navigation functions and read `stack()` and
 * `here()`. Router, store and browser history are shared and outlive a test, so `beforeEach` and
 * `walk` set a fresh start. Steps that go on after a call has returned are waited for with
 * `settled` or `waitFor`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as navigation from './navigation'
import { push, readdress, replace, router } from './router'
import { kept } from './storage'
import { store } from './store'
import { waitFor } from '@/testing/waitFor'

const page = { template: '<i />' }
const paths =
  '/ /lifeList /spxiangq /toddxq /pintuan /recaddrmanage /kuaipinqu /myspelling /denglu /shoplist /writeoff /writeoffManual /scanerpage'.split(
    ' ',
  )
// `tarber` marks the tab pages. Entering one records it with nothing below, so the '/' in
// `beforeEach` also drops the stack of an earlier test.
for (const path of paths) router.addRoute({ path, name: path, component: page, meta: { tarber: ['/', '/shoplist'].includes(path) } })

/** A link from outside opens the first address in a new window, the user goes on from there. */
async function walk([first, ...others]: string[]) {
  // vue-router keeps the address of the entry below in `back`, and `replace` carries it over. With
  // null there the first address has no page below it, whatever earlier tests left in the history.
  Object.assign(router.options.history.state, { back: null })
  // Without `force`, a walk that starts at '/' would be dropped as a duplicate, since `beforeEach`
  // has already led there.
  await router.replace({ ...router.resolve(first), force: true })
  for (const address of others) await push(address)
}
const stack = () => store.sidebar.routePageList.map(({ urlStr }) => urlStr)
const here = () => router.currentRoute.value.fullPath
const settled = () => new Promise(done => setTimeout(done, 20))

beforeEach(async () => {
  localStorage.clear()
  await router.replace('/')
})

test.each([
  ['a page entered again lies above its first visit', ['/lifeList?id=1', '/spxiangq', '/lifeList?id=1']],
  ['a tab page stands alone', ['/lifeList', '/spxiangq', '/shoplist'], ['/shoplist']],
  ['the paid order takes the place of the checkout', ['/lifeList', '/toddxq', '/pintuan'], ['/lifeList', '/pintuan']],
  [
    'the address book is no step on the way to the checkout',
    ['/lifeList', '/toddxq', '/recaddrmanage', '/toddxq?addrid=3'],
    ['/lifeList', '/toddxq?addrid=3'],
  ],
  ['nor on the way to a paid order', ['/lifeList', '/pintuan', '/recaddrmanage', '/pintuan?addrid=3'], ['/lifeList', '/pintuan?addrid=3']],
  [
    'nor is a scanner that was opened while a code was typed',
    ['/lifeList', '/writeoff', '/writeoffManual', '/scanerpage', '/writeoff?oid=7'],
    ['/lifeList', '/writeoff?oid=7'],
  ],
  ['a page that replaces the one it came from', ['/', '/lifeList', '/spxiangq?isRouteReplace=1'], ['/', '/spxiangq?isRouteReplace=1']],
  ['two lists of one entry', ['/kuaipinqu?isghtag=1', '/myspelling?isghtag=1'], ['/myspelling?isghtag=1']],
  ['a module tag is followed once', ['/spxiangq?mutag=10&gid=3'], ['/spxiangq?gid=3']],
])('back stack: %s', async (_, road, expected = road) => {
  await walk(road)
  // An answering page has its push refused and goes back from a timer, so the stack is right only
  // some time after `walk` has ended. In the scanner row that is a step of 2 entries, from
  // '/scanerpage' down to '/writeoff', whose query is oid=7 by then.
  await waitFor(() => expect(stack()).toEqual(expected))
})

test('the back button leads over each page that the user has come by, then home', async () => {
  const road = ['/lifeList?id=5', '/spxiangq?gid=3', '/lifeList?id=5', '/toddxq']
  await walk(road)
  // '/lifeList?id=5' is met twice because entries are told apart by position, not by address.
  // After three steps nothing lies below: the next leads home, and one more stays there.
  for (const address of [...road.slice(0, -1).reverse(), '/', '/']) {
    // A second tap before the page is there does not skip one.
    await Promise.all([navigation.goBackRoutePageList(), navigation.goback()])
    expect(here()).toBe(address)
  }
})

test('a one-time value is not replayed when the user comes back', async () => {
  await walk(['/lifeList', '/pintuan?pno=77'])
  navigation.clearCurPageParams()
  expect(store.sidebar.routePageList.at(-1)).toMatchObject({ path: '/pintuan', query: null, urlStr: '/pintuan' })
  await push('/spxiangq')
  // The browser's history still holds '/pintuan?pno=77'. The guard finds '/pintuan' in the stack
  // for this position and leads there instead, in the same place, so the next step back reaches
  // '/lifeList'.
  await navigation.goback()
  expect(here()).toBe('/pintuan')
  await navigation.goback()
  expect(here()).toBe('/lifeList')
})

test('who is led back to a page that he has come by does not meet it twice', async () => {
  await walk(['/', '/lifeList?id=5', '/spxiangq', '/denglu'])
  // The number 5 matches the '5' of the walked address because encoded addresses are compared.
  // That page lies two entries down, so this goes back by 2 and opens nothing new.
  await navigation.gobackTo('/lifeList', { id: 5 })
  expect(stack()).toEqual(['/', '/lifeList?id=5'])
  await navigation.gobackTo('/toddxq')
  expect(stack()).toEqual(['/', '/toddxq'])
})

test('the login that he has passed on his way is no step back', async () => {
  await walk(['/', '/lifeList', '/denglu', '/toddxq'])
  navigation.delLastLoginRoutePageList()
  navigation.delLastLoginRoutePageList()
  expect(stack()).toEqual(['/', '/lifeList', '/toddxq'])
  // The login has left the stack but not the browser's history. The distance is taken from the
  // positions, 2 here, and so passes over it.
  await navigation.goBackRoutePageList()
  expect(here()).toBe('/lifeList')
})

test.each([
  ['home, by one of its names', '/mysyold', '/'],
  ['a shop', '/lifeList?id=5', '/lifeList?id=5'],
  ['a list that needs no query', '/shoplist?kw=a', '/shoplist'],
  ['a paid order', '/pintuan', '/pintuan?pno=7%268'],
  ['a page that is not known', '/toddxq', '/kuaipinqu'],
])('a product leads back to where it was opened: %s', async (_, source, expected) => {
  await walk(['/', '/kuaipinqu', '/myspelling'])
  // The product takes the place of '/myspelling'. On the way back '/' is found in the stack, while
  // a shop or an order is not and replaces the product. The number 7&8 has to be encoded, or the &
  // would end `pno`.
  await navigation.gotoGWProductDetailPage2({ payNo: '7&8' }, source, { gid: 3 })
  expect(stack()).toEqual(['/', '/kuaipinqu', '/spxiangq?gid=3'])
  await navigation.rebackGWProductDetailPage()
  expect(here()).toBe(expected)
})

test('after a login the user is back on his page, with a query that holds what he typed', async () => {
  const { fullPath } = router.resolve({ path: '/lifeList', query: { id: '5', kw: '火锅&茶=#1==' } })
  navigation.setLastPageCache(fullPath)
  expect(navigation.dowithGobackLastPageCache()).toBe(true)
  await settled()
  expect(router.currentRoute.value).toMatchObject({ path: '/lifeList', query: { id: '5', kw: '火锅&茶=#1==' } })
  expect(navigation.dowithGobackLastPageCache()).toBe(false)
})

test('a guest is sent to the login page', async () => {
  await navigation.goTo('/toddxq', null, true)
  expect(router.currentRoute.value.path).toBe('/denglu')
})

test('links from outside open pages of the app and web sites, nothing else', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  navigation.gotoPageByUrl(`${location.origin}/#/spxiangq?gid=7`)
  await settled()
  expect(router.currentRoute.value.fullPath).toBe('/spxiangq?gid=7')

  const here = location.href
  navigation.gotoPageByUrl('javascript:document.title="http"')
  navigation.gotoPageByUrl2('javascript:alert("http")', 0)
  expect(location.href).toBe(here)
  expect(opened).not.toHaveBeenCalled()
  navigation.gotoPageByUrl2('example.com/a', 0)
  expect(opened.mock.lastCall?.[0]).toBe('http://example.com/a')
})

test('after a new version each route is entered once with a fresh address', async () => {
  store.toggleVersion('2')
  store.togglerOuterVersionList(['/lifeList', '/spxiangq'].map(name => ({ name, lastVersion: '1', newVersion: '2' })))
  store.toggleIsClearRouterCache(true)
  store.toggleIsApplyClearRouterCache(1)
  await walk(['/', '/denglu'])
  await replace('/lifeList?id=5')
  expect(router.currentRoute.value.query).toEqual({ id: '5', prtag: expect.stringMatching(/^\d{10}$/) })
  // `prtag` is meant for one visit, so the stack holds the address without it.
  expect(stack()).toEqual(['/', '/lifeList?id=5'])
  await router.push('/spxiangq')
  expect(store.sidebar.isClearRouterCache).toBe(false)
  expect(kept.lastVersion.read()).toBe('2')
  await router.push('/lifeList?id=5')
  expect(router.currentRoute.value.query).toEqual({ id: '5' })
})

test.each([
  ['what the user taps while the page below is still loading', true, '/spxiangq', ['/', '/lifeList?id=5', '/spxiangq']],
  ['an address that he taps for the page below', true, '/lifeList?id=6', ['/', '/lifeList?id=6']],
  ['not what the page that he leaves opens by itself', false, '/spxiangq', ['/', '/lifeList?id=5']],
])('opened is %s', async (_, isTapped, address, expected) => {
  for (const goBack of [navigation.goback, () => router.back()]) {
    await walk(['/', '/lifeList?id=5', '/recaddrmanage'])
    let arrive = () => {}
    const loading = new Promise<void>(done => (arrive = done))
    const stop = router.beforeResolve(({ fullPath }) => (fullPath === '/lifeList?id=5' ? loading : undefined))
    // Not awaited, because the page below cannot arrive before `arrive()` is called further down.
    void goBack()
    await settled()
    if (isTapped) document.body.click()
    // The browser already stands at the position of '/lifeList?id=5'. For the tapped
    // '/lifeList?id=6' the distance to the asking page is therefore 0, and the address replaces
    // that entry instead of going back once more.
    void push(address)
    await settled()
    arrive()
    await settled()
    stop()
    expect(stack()).toEqual(expected)
    expect(here()).toBe(expected.at(-1))
    await navigation.goback()
    expect(here()).toBe(expected.at(-2))
    // Nor does the tap count for what follows later.
    await new Promise(done => setTimeout(done, 100))
  }
})

test('what the page that is left still does to its address does not call off the page that the user has chosen', async () => {
  let arrive = (_: typeof page) => {}
  router.addRoute({ path: '/slow', component: () => new Promise<typeof page>(done => (arrive = done)) })
  await walk(['/', '/shoplist'])
  const chosen = push('/slow')
  // Gives the router time to call the loader, which sets `arrive`; until then calling it does
  // nothing.
  await settled()
  // An ordinary navigation begun here would make vue-router cancel the pending one to '/slow'.
  await readdress({ keyWord: '茶' })
  arrive(page)
  await chosen
  expect(here()).toBe('/slow')
  await readdress({ keyWord: '茶' })
  expect(router.currentRoute.value.query).toEqual({ keyWord: '茶' })
})

// The path name alone decides: '/#/lifeList' has its route in the hash, which leaves '/' as the
// path, so it counts as the home page.
test.each([
  ['', '首页链接'],
  ['/#/lifeList', '首页链接'],
  ['https://a.cn/index.html?b', '首页链接'],
  ['https://a.cn/help', '页面链接'],
  ['http://', '无效的 URL'],
])('the address %j is a %s', (url, kind) => expect(navigation.checkUrlType(url)).toBe(kind))
