import { pages } from '@/core/pageHistory'
import { refreshAllowed, startAfresh } from '@/core/refresh'
import { isReturn, pageAhead, router } from '@/core/router'
import { keepsNothing, kept } from '@/core/storage'

const isReachable = (file: string) =>
  fetch(file, { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )
const hasTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>('textarea, input:not([type=radio], [type=checkbox])')].some(({ value }) => value)

/**
 * Older browsers never ask again for a file of the client that was lost on its way: what it holds would stay closed. Where it is missed a
 * second time although the network is back, the client starts afresh, on the page that the user has asked for.
 */
export function findLostFiles() {
  const lost = new Set<string>()
  window.addEventListener('vite:preloadError', async ({ payload }) => {
    const file = /https?:\S+$/.exec(payload.message)?.[0]
    if (!file || keepsNothing()) return
    if (!lost.has(file)) return void lost.add(file)
    const here = router.currentRoute.value.fullPath
    const wanted = isReturn() ? here : pageAhead()
    // Once is enough: a browser that refuses the file would start for ever.
    if (hasTyped() || kept.lostFile.read() === file || !(await isReachable(file))) return
    kept.lostFile.write(file)
    await refreshAllowed()
    if (wanted !== here && here === router.currentRoute.value.fullPath) pages.push(wanted)
    startAfresh()
  })
}
