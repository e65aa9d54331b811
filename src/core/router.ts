import { shallowRef } from 'vue'
import {
  createRouter,
  createWebHashHistory,
  loadRouteLocation,
  type LocationQueryRaw,
  type NavigationFailure,
  type RouteLocationNormalizedLoaded,
  type RouteLocationRaw,
} from 'vue-router'
import { holdRefresh } from './refresh'
import { kept } from './storage'
import { store } from './store'
import { toast } from './toast'

/** The shell adds the screens before the application starts. */
export const router = createRouter({
  history: createWebHashHistory(),
  routes: [],
  scrollBehavior: to => ({ left: 0, top: (to.meta.keepAlive && placeOfPage.get(to.name)) || 0 }),
})

/** How far each kept page was scrolled when it was left. */
const placeOfPage = new Map<unknown, number>()
/** The next visit of a kept page begins at its top. */
export const forgetPlace = (name: unknown) => void placeOfPage.delete(name)

type Outcome = Promise<RouteLocationNormalizedLoaded | NavigationFailure | Error>

/** Navigation never fails loudly: whoever wants to know reads the outcome. */
async function settled(navigate: () => Promise<NavigationFailure | void | undefined>): Outcome {
  try {
    const navigation = navigate()
    // The client starts afresh on the page that is being opened, not on the one that is left.
    holdRefresh(navigation)
    return (await navigation) ?? router.currentRoute.value
  } catch (failure) {
    // The code of the page could not be loaded.
    console.warn(failure)
    toast('网络异常，请检查网络')
    return failure as Error
  }
}
export const push = (location: RouteLocationRaw) => settled(() => router.push(location))
export const replace = (location: RouteLocationRaw) => settled(() => router.replace(location))

/** Fetches the code of the screen that most users open next, while they still look at this one. */
export const fetchScreen = (path: string) => void loadRouteLocation(router.resolve(path)).catch(console.info)

/** The address by which the page on screen was entered. */
export const enteredAt = shallowRef('')
let isSamePage = false
router.afterEach(({ fullPath }) => isSamePage || (enteredAt.value = fullPath))

/** The page on screen shows something else now. It stays, and so does the way back from it. */
export async function readdress(query: LocationQueryRaw) {
  const { lastPage } = store.sidebar
  isSamePage = true
  await replace({ path: router.currentRoute.value.path, query })
  isSamePage = false
  store.toggleLastPage(lastPage)
}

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
  store.toggleLastPage(from.matched.length ? from.fullPath : '')
  if (!firstEntrySinceUpdate(String(to.name ?? '').trim())) return true
  // A fresh parameter takes the page past whatever a web view has cached of the old version.
  return { path: to.path, query: { ...to.query, prtag: Math.floor(Date.now() / 1000) }, replace: !from.matched.length }
})
