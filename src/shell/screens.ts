import type { RouteRecordRaw } from 'vue-router'
import { router } from '@/core/router'
import { routes, type Screen } from '@/core/routes'

/** A screen's file begins with a small letter; components beside it with a capital one. */
const pages = import.meta.glob(['../pages/*/[a-z]*.vue', '../merchant/*/[a-z]*.vue', '../merchant/settings/WithdrawalComponent.vue'])

/** Each screen loads its own code when it is first opened. Those still to come share a page that says so. */
const codeOf = ({ file }: Screen) => pages[`../${file}.vue`] ?? (() => import('./ComingPage.vue'))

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

export function addScreens() {
  routes.map(recordOf).forEach(record => router.addRoute(record))
  router.addRoute({
    path: '/:unknown(.*)*',
    name: 'unknown',
    component: () => import('./ComingPage.vue'),
    props: { unknown: true },
  })
}
