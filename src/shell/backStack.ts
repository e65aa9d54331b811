import { closeTopPop } from '@/components/pops/pop'
import { setRoutePageList } from '@/core/navigation'
import { push, router } from '@/core/router'

/** Every page that is entered is recorded for the back buttons, and the browser's own back key closes an open pop first. */
export function keepBackStack() {
  let isBack = false
  router.options.history.listen((_to, _from, { direction }) => (isBack = direction === 'back'))
  router.beforeEach(() => {
    const back = isBack
    isBack = false
    return !(back && closeTopPop())
  })
  router.afterEach((to, from, failure) => {
    if (!failure && !to.meta.unrecorded) setRoutePageList(null, from, to)
  })
}

/** The tab bar stands before the client does. Where it, or a link, leads in the meantime is opened once the first page is there. */
export function followEarlyTaps() {
  const start = router.options.history.location
  let address = start
  // The router is about to write the address of its first page over this one.
  const stop = router.beforeResolve(() => {
    address = location.hash.slice(1) || '/'
    stop()
  })
  void router.isReady().then(() => {
    if (address !== start) void push(address)
  })
}
