import { shallowRef } from 'vue'
import {
  createRouter,
  isNavigationFailure,
  loadRouteLocation,
  type LocationQueryRaw,
  type NavigationFailure,
  NavigationFailureType,
  type RouteLocationNormalizedLoaded,
  type RouteLocationRaw,
} from 'vue-router'
import { isTapped } from './onTheWay'
import { closePop, awayUntil, pages } from './pageHistory'
import { holdRefresh } from './refresh'
import { kept } from './storage'
import { store } from './store'
import { toast } from './toast'

/** The shell adds the screens before the application starts. */
export const router = createRouter({
  history: pages,
  routes: [],
  scrollBehavior: to => ({ left: 0, top: (to.meta.keepAlive && placeOfPage.get(to.name)) || 0 }),
})

/** How far each kept page was scrolled when it was left. */
const placeOfPage = new Map<unknown, number>()
/** The next visit of a kept page begins at its top. */
export const forgetPlace = (name: unknown) => void placeOfPage.delete(name)

// ---- Opening pages ----

type Outcome = Promise<RouteLocationNormalizedLoaded | NavigationFailure | Error>

/** Navigation never fails loudly: whoever wants to know reads the outcome. */
function settled(navigation: Promise<NavigationFailure | void | undefined>): Outcome {
  // The client starts afresh on the page that is being opened, not on the one that is left.
  holdRefresh(navigation)
  return navigation.then(
    failure => failure ?? router.currentRoute.value,
    failure => failure as Error,
  )
}

export const push = (location: RouteLocationRaw) => open(() => router.push(location))
export const replace = (location: RouteLocationRaw) => open(() => router.replace(location))
const open = (navigate: () => Promise<NavigationFailure | void | undefined>) => {
  if (isReturn() && isTapped(steppedAt)) giveUpReturn()
  return settled(onPage(async () => navigate()))
}

/** The browser has gone back to leave a pop, and is on its way forward again. */
let returning: Promise<unknown> | undefined
/** What follows from a pop begins on the page on which it was open. */
const onPage = <T>(navigate: () => Promise<T>) => (returning ? returning.then(navigate) : navigate())

/** Fetches the code of the screen that most users open next, while they still look at this one. */
export const fetchScreen = (path: string) => void loadRouteLocation(router.resolve(path)).catch(console.info)

// ---- The browser's history ----

/** How far the navigation under way goes in the history of the browser; 0 when the client opens a page. */
let steps = 0
let steppedAt = 0
let stepping: Outcome | undefined
/** The step before has not arrived yet: the address on screen is that of neither page. */
let isNextStep = false
pages.listen((_to, _from, { delta }) => {
  isNextStep = steps !== 0
  steps = delta
  steppedAt = performance.now()
})

const step = (count: number) =>
  settled(
    new Promise<NavigationFailure | void>((resolve, reject) => {
      const stops = [
        router.afterEach((_to, _from, failure) => end(() => resolve(failure as NavigationFailure | undefined))),
        router.onError(failure => end(() => reject(failure))),
      ]
      function end(answer: () => void) {
        stops.forEach(stop => stop())
        answer()
      }
      router.go(count)
    }),
  )

/** Whether a page of ours lies below the one on screen. What was opened by a link from outside has none. */
export const hasPageBelow = () => Boolean(pages.state.back)

/** Goes so many pages back, or home where there is none. A second tap on the way there leads no further. */
export const goBack = (count = 1): Outcome =>
  (stepping ??= onPage(() => (hasPageBelow() ? step(-count) : replace('/'))).finally(() => (stepping = undefined)))

/** Whether the navigation under way leads back. */
export const isReturn = () => steps < 0
/**
 * While the page below is still loading, the user can tap what he sees: he wants that now. The history stands on the page below already, and
 * goes on from there. What the page that he leaves opens by itself doesn't hold him up.
 */
function giveUpReturn() {
  steps = 0
  stepping = undefined
}
/** Whether the browser's own keys, or its address bar, have begun it. */
export const isUsersStep = () => steps !== 0 && !stepping

/** Where the user has chosen to go on, while that page is on its way. */
let nextPage = ''
/** Where the user is, or will be in a moment: the code of a page can take its time. */
export const pageAhead = () => nextPage || router.currentRoute.value.fullPath
/** Waits until no other page is on its way: it is there, or can't be loaded. */
export async function whenArrived() {
  while (nextPage) await new Promise(done => setTimeout(done, 100))
}

/** The browser's own back key leaves an open pop, not the page. */
router.beforeEach((to, from) => {
  // While a pop closes the page stays, and takes what was open out of its address.
  nextPage = ''
  const stays = isReturn() && isUsersStep() && !isNextStep && leavePop()
  if (!stays && to.path !== from.path) nextPage = to.fullPath
  return !stays
})
function leavePop(): boolean {
  let arrive = () => {}
  // Already what the closing pop sets off waits for it.
  returning = awayUntil(new Promise<void>(done => (arrive = done)).then(() => (returning = awayUntil(undefined))))
  const isClosed = closePop()
  if (isClosed) window.addEventListener('popstate', () => setTimeout(arrive), { once: true })
  else returning = awayUntil(undefined)
  return isClosed
}

/** The page to which the one on screen leads, if that is a login. */
let wantedHere: unknown
/**
 * For a guard that sends the user elsewhere: what the history leads to gives its place to that page, or he would come by it again. Where he
 * stands there already he stays.
 */
export function instead(location: RouteLocationRaw & object) {
  if (!steps) return location
  const isSame = router.resolve(location).fullPath === router.currentRoute.value.fullPath
  const isHere = isSame && (!location.state || location.state.wanted === wantedHere)
  return !(isHere && steps > 0) && { ...location, replace: true }
}

/** Calls back for each page that is entered, and not for a navigation that was given up on the way. */
export const whenEntered = (work: (to: RouteLocationNormalizedLoaded, from: RouteLocationNormalizedLoaded) => unknown) =>
  router.afterEach((to, from, failure) => void (failure || work(to, from)))

/** The address by which the page on screen was entered. */
export const enteredAt = shallowRef('')
let isSamePage = false
/** Whether the navigation under way only gives the page on screen another address. */
export const isReaddress = () => isSamePage
whenEntered((to, from) => {
  wantedHere = pages.state.wanted
  if (isSamePage) return
  enteredAt.value = to.fullPath
  // A user who comes back to a page, or loads it again, has not come to it from the one that he leaves.
  const isCome = steps >= 0 && from.matched.length > 0
  store.toggleLastPage(isCome ? from.fullPath : String(pages.state.back ?? ''))
})
router.afterEach((_to, _from, failure) => {
  if (isNavigationFailure(failure, NavigationFailureType.cancelled)) return
  steps = 0
  nextPage = ''
})
router.onError(failure => {
  steps = 0
  nextPage = ''
  // The code of the page could not be loaded.
  console.warn(failure)
  toast('网络异常，请检查网络')
})

/** The page on screen shows something else now. It stays, and so does the way back from it. */
export async function readdress(query: LocationQueryRaw) {
  if (nextPage) return
  isSamePage = true
  await replace({ path: router.currentRoute.value.path, query })
  isSamePage = false
}

// ---- After a new version ----

/** Marks the route as seen at the current version and tells whether this was its first entry since the version changed. */
function firstEntrySinceUpdate(name: string): boolean {
  const { isApplyClearRouterCache, isClearRouterCache, routerVersionList, version } = store.sidebar
  if (isApplyClearRouterCache !== 1 || !isClearRouterCache) return false
  const behind = routerVersionList.filter(entry => entry.lastVersion !== entry.newVersion)
  const entered = behind.filter(entry => entry.name === name)
  if (!entered.length) return false

  entered.forEach(entry => (entry.lastVersion = version))
  store.togglerOuterVersionList(routerVersionList)
  if (routerVersionList.every(entry => entry.lastVersion === entry.newVersion)) {
    store.toggleIsClearRouterCache(false)
    kept.lastVersion.write(version)
  }
  return true
}

router.beforeEach((to, from) => {
  if (from.meta.keepAlive) placeOfPage.set(from.name, window.scrollY)
  if (!firstEntrySinceUpdate(String(to.name ?? '').trim())) return true
  // A fresh parameter takes the page past whatever a web view has cached of the old version.
  return instead({ path: to.path, query: { ...to.query, prtag: Math.floor(Date.now() / 1000) } })
})
