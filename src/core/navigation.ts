import { type LocationQuery, type LocationQueryRaw, parseQuery, type RouteLocationNormalizedGeneric, stringifyQuery } from 'vue-router'
import { leaveTo, openBeside, urlOf } from '@/platform/outside'
import { settings } from '@/settings'
import { checkISIOSBrowser } from './browser'
import { findLast } from './lists'
import { exchangeCurHost } from './requestApi'
import { pages } from './pageHistory'
import { goBack, hasPageBelow, instead, isReturn, isUsersStep, push, replace, router, whenArrived, whenEntered } from './router'
import { kept, productSource, setCommonCacheValue } from './storage'
import { type RoutePage, store } from './store'

// ---- The back stack: the page on screen, last, and those of the browser's history below it ----

const stack = () => store.sidebar.routePageList
const commit = (list: RoutePage[]) => store.toggleRoutePageList(list)

const addressOf = (path: string, query: LocationQueryRaw | null) => {
  const encoded = stringifyQuery(query ?? {})
  return encoded ? `${path}?${encoded}` : path
}
type Visit = Pick<RouteLocationNormalizedGeneric, 'path' | 'query'> & Partial<Pick<RouteLocationNormalizedGeneric, 'params' | 'meta'>>

const placeInHistory = () => Number(pages.state.position)

function entryOf({ path, query: given, params }: Visit): RoutePage {
  // Both are meant for one visit only.
  const { mutag: _mutag, prtag: _prtag, ...query } = given
  return { path, query, params: { ...params }, urlStr: addressOf(path, query), position: placeInHistory() }
}

/** Records the page that was entered. It happens by itself. */
export function setRoutePageList(_page: unknown, _from: unknown, to: Visit) {
  const entry = entryOf(to)
  const below = to.meta?.tarber || !hasPageBelow() ? [] : stack().filter(({ position }) => position < entry.position)
  commit([...below, entry])
}
whenEntered((to, from) => setRoutePageList(null, from, to))

const isOne = (value: unknown) => Number.parseInt(String(value), 10) === 1

/** Pages that take the place of the one they were opened from, by the path they are entered at. */
function takesPlace(to: Visit, from: Visit): boolean {
  if (isOne(to.query.isRouteReplace)) return true
  if (['/kuaipinqu', '/headCommission', '/myspelling'].includes(to.path)) return isOne(to.query.isghtag) && isOne(from.query.isghtag)
  if (to.path === '/denglu') return from.path === '/myService'
  return to.path === '/pintuan' && from.path === '/toddxq'
}
/** These pages answer the one that has asked for an address or for a code, and are no step on the way. */
const answeringPages = ['/recaddrmanage', '/myAddrList', '/myAddrEdit', '/scanerpage', '/writeoffManual']
/** Where in the stack the page lies that has asked, -1 for none. */
function askerBelow(to: Visit, from: Visit): number {
  if (!answeringPages.includes(from.path)) return -1
  const below = stack().slice(0, -1)
  const nearest = below.map(({ path }) => path === to.path || !answeringPages.includes(path)).lastIndexOf(true)
  return below[nearest]?.path === to.path ? nearest : -1
}

router.beforeEach((to, from) => {
  if (to.redirectedFrom) return true
  if (isReturn()) {
    // What the stack says of a page by now counts when the user comes back to it.
    const entry = stack().find(({ position }) => position === placeInHistory())
    return !entry || entry.urlStr === entryOf(to).urlStr || instead({ path: entry.path, query: entry.query ?? {} })
  }
  // A typed address and a plain link are no answer, and have a place of their own in the history already.
  if (isUsersStep()) return true
  const asker = askerBelow(to, from)
  if (asker >= 0) {
    reSetPageParam(null, to.query, asker)
    const count = placeInHistory() - stack()[asker].position
    // The user had gone back there already when he tapped the answer.
    if (!count) return { path: to.path, query: to.query, replace: true }
    // Only now: the end of this navigation would be taken for the end of that one.
    setTimeout(() => void goBack(count))
    return false
  }
  return !takesPlace(to, from) || { path: to.path, query: to.query, replace: true }
})

let followsAnswer = false
/** Runs what follows an answer. Where it leads on at once, it calls back nobody who is on his way to another page. */
export function afterAnswer<Result>(follow: () => Result): Result {
  followsAnswer = true
  try {
    return follow()
  } finally {
    followsAnswer = false
  }
}
/** If the other page can't be loaded the user is still here, and is led on after all. */
async function lead(go: () => ReturnType<typeof goBack>) {
  const here = router.currentRoute.value
  if (followsAnswer) await whenArrived()
  return router.currentRoute.value === here ? go() : here
}

/** The back buttons lead where the browser's own back key does. What was opened by a link from outside leads home. */
export const goback = () => lead(goBack)
/** The same by the back stack: it passes over pages that were taken out of it. */
export function goBackRoutePageList(_page?: unknown) {
  const below = stack().filter(({ position }) => position < placeInHistory())
  return goBack(below.length ? placeInHistory() - below.at(-1)!.position : 1)
}

/** Leads back to a page that the user has come by. Where there is none at this address, it is opened in place of the page on screen. */
export function gobackTo(path: string, query: LocationQueryRaw | null = null) {
  const { urlStr } = entryOf(router.resolve(locationOf(path, query)))
  const below = findLast(stack().slice(0, -1), entry => entry.urlStr === urlStr)
  return lead(() => (below ? goBack(placeInHistory() - below.position) : replace(locationOf(path, query))))
}

export const delLastRoutePageList = () => commit(stack().slice(0, -1))
export const clearRoutePageList = () => commit([])

/** Who has logged in on his way to a page does not come by the login again. */
export function delLastLoginRoutePageList(_page?: unknown) {
  const below = stack().at(-2)
  if (below && /\/(denglu|wxlogin)/.test(below.path)) commit(stack().filter(entry => entry !== below))
}

/** Changes the query that a page will have when the user comes back to it. */
export function reSetPageParam(_page: unknown, query: LocationQuery | null, index: number) {
  commit(stack().map((entry, at) => (at === index ? { ...entry, query, urlStr: addressOf(entry.path, query) } : entry)))
}

/** Forgets one-time values (a paid order number), so that coming back does not replay them. */
export const clearCurPageParams = (_page?: unknown) => reSetPageParam(null, null, stack().length - 1)

// ---- Opening pages ----

const locationOf = (path: string, query?: LocationQueryRaw | null) => (query && Object.keys(query).length ? { path, query } : path)

/**
 * Opens a page above the one on screen. The table of routes knows which pages are for users only; what leads to another one from where it makes
 * sense for users alone says so, and a guest logs in first.
 */
export function goTo(path: string, query?: LocationQueryRaw | null, isForUsers = false) {
  const location = locationOf(path, query)
  return push(isForUsers && store.sidebar.curUserId <= 0 ? loginFor(router.resolve(location).fullPath) : location)
}
/** Opens a page in the place of the one on screen. */
export const goInstead = (path: string, query?: LocationQueryRaw | null) => lead(() => replace(locationOf(path, query)))

// The same for callers that hand over their page. Mode 1 takes its place, unless a guest has to log in first.
export const gotoCommonPage = (_page: unknown, ...way: Parameters<typeof goTo>) => goTo(...way)
export const gotoSysCommonPage = (_page: unknown, path: string, query: LocationQueryRaw | null, mode: 0 | 1, isForUsers = false) =>
  mode === 0 || (isForUsers && store.sidebar.curUserId <= 0) ? goTo(path, query, isForUsers) : goInstead(path, query)

/** The login, which leads to a certain page afterwards: that lies in the history with it, so a reload doesn't lose it. */
const loginFor = (wanted: string) => ({ path: '/denglu', state: { wanted } })
export const wantedPage = () => (history.state as { wanted?: string } | null)?.wanted

/** An address that begins so names a page of this app. */
const sitePrefix = () => `${settings.serverRoot}#/`

/** The path and query that an address of this app names. */
function routeOf(address: string): { path: string; query: LocationQuery } {
  const [before, ...after] = address.split('?')
  const path = before.toLowerCase().startsWith(sitePrefix().toLowerCase()) ? `/${before.slice(sitePrefix().length)}` : before
  return { path, query: parseQuery(after.join('?')) }
}

/** Follows the link of a banner or a pop: a page of this app, or another site. */
export function gotoPageByUrl(url: string) {
  if (!url) return
  const isOurs = url.startsWith('/') || url.toLowerCase().startsWith(sitePrefix().toLowerCase())
  if (!isOurs) return leaveTo(url)
  const { path, query } = routeOf(url)
  void goTo(path, query)
}

/** Banner links say where they lead: status 0 to another site, 1 to a page of this app. */
export function gotoPageByUrl2(url: string, urlStatus: number) {
  if (!url) return
  if (urlStatus === 0) openBeside(url.includes('http') ? url : `http://${url}`)
  if (urlStatus === 1) {
    const { path, query } = routeOf(url)
    void goTo(path, query)
  }
}

/** Opens an address with what the system has for it. */
export const plusOpenUrl = openBeside

/** Whether an address names the site itself or a page of it. */
export function checkUrlType(url: string): '首页链接' | '页面链接' | '无效的 URL' {
  const address = urlOf(url, location.origin)
  if (!address) return '无效的 URL'
  return ['/', '/index.html'].includes(address.pathname) ? '首页链接' : '页面链接'
}

// ---- To a product and back, for pages that name themselves as the way back ----

/** With `replace` the product takes the place of the page, which is opened anew afterwards: a paid order by its number. */
export function gotoGWProductDetailPage(
  page: { payNo?: string } | null,
  source: string,
  query: LocationQueryRaw | null = null,
  replace = false,
) {
  const payNo = replace && source.includes('pintuan') && page?.payNo?.trim()
  productSource.write(payNo ? `/pintuan?pno=${encodeURIComponent(payNo)}` : source)
  return gotoSysCommonPage(page, '/spxiangq', query, replace ? 1 : 0)
}
export const gotoGWProductDetailPage2 = (page: { payNo?: string } | null, source: string, query?: LocationQueryRaw | null) =>
  gotoGWProductDetailPage(page, source, query, true)

/** Where a product leads back to: the first of these names that the source holds counts. The latter pages are told again what they show. */
const plainSources = ['mysy', 'bendishuo', 'shoppinggive', 'dpshopmall', 'shoplist']
const toldSources = ['kuaipinqu', 'lifeList', 'lotteryList', 'pintuan']

export function rebackGWProductDetailPage(_page?: unknown) {
  const source = productSource.read() ?? ''
  const { query } = routeOf(source)
  const name = [...plainSources, ...toldSources].find(name => source.includes(name))
  if (!name || (name === 'pintuan' && !query.pno)) return goBack()
  return gobackTo(name === 'mysy' ? '/' : `/${name}`, toldSources.includes(name) ? query : null)
}

// ---- The return after a login ----

export function setLastPageCache(path: string) {
  if (!['', '/'].includes(path.trim())) kept.goBackLastPage.write(path)
}

/** Sends the user back to where the login interrupted him, or answers false. */
export function dowithGobackLastPageCache(_page?: unknown): boolean {
  const address = kept.goBackLastPage.read()
  kept.goBackLastPage.remove()
  kept.forceGoBackPath.remove()
  if (!address?.trim()) return false
  const { path, query } = routeOf(address)
  void gobackTo(path, query)
  return true
}

// ---- WeChat's web authorisation ----

/** Kind 0 asks for a consumer, any other for a merchant. The answer comes back as `openid` in the page's query. */
export function gotoWXOperationUrl(kind: number, state: string, cacheKey: string) {
  const { otherJsp, APIGetWXPublicOpenIdStr, APIGetStoreWXPublicOpenIdStr } = store.sidebar
  const receiver = encodeURIComponent(exchangeCurHost(`${settings.serverRoot}spell/${otherJsp.replace('?', '')}`))
  const template = kind === 0 ? APIGetWXPublicOpenIdStr : APIGetStoreWXPublicOpenIdStr
  const address = template.replace('{0}', () => encodeURIComponent(state)).replace('{1}', () => receiver)
  if (checkISIOSBrowser()) setCommonCacheValue(cacheKey, address)
  leaveTo(address)
}
