/*
 * Turns the list of screens into router records whose code loads on demand. A few entry pages have
 * their own imports, and every other file is looked up through `morePages`, which is itself loaded
 * late.
 */
import type { RouteRecordRaw } from 'vue-router'
import { router } from '@/core/router'
import { routes, type Screen } from '@/core/routes'

/** Most visits begin on one of these pages. The list of all others grows with every screen, so it loads after the first picture. */
const firstPages: Record<string, () => Promise<unknown>> = {
  'pages/home/mysy': () => import('../pages/home/mysy.vue'),
  'pages/groupbuy/spxiangq': () => import('../pages/groupbuy/spxiangq.vue'),
  'pages/shops/lifeList': () => import('../pages/shops/lifeList.vue'),
  'pages/account/denglu': () => import('../pages/account/denglu.vue'),
}
const morePages = () => import('./morePages')
const codeOf = ({ file }: Screen) => firstPages[file] ?? (async () => (await morePages()).pageOf(file))
/**
 * A failure is dropped here because opening a page imports the list again by itself.
 */
export const loadPageListAhead = () => void morePages().catch(() => undefined)

const recordOf = (screen: Screen): RouteRecordRaw =>
  ({
    path: screen.path,
    name: screen.name,
    component: codeOf(screen),
    props: screen.props && (to => ({ ...to.params })),
    redirect: screen.redirect,
    meta: screen.meta ?? {},
    children: screen.children?.map(recordOf),
  }) as RouteRecordRaw

/**
 * The last route catches what no screen matches; the router ranks it lowest by its pattern, not by
 * its place.
 */
export function addScreens() {
  routes.map(recordOf).forEach(record => router.addRoute(record))
  router.addRoute({ path: '/:unknown(.*)*', name: 'unknown', component: () => import('./UnknownPage.vue') })
}
