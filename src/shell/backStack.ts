import { isUsersStep, replace, router } from '@/core/router'
import { toast } from '@/core/toast'

/** So many times the client opens the same page of its own accord. */
const mostVisits = 12

/** No two pages send the user back and forth: if he has touched nothing meanwhile, he is led home. */
export function endLoops() {
  const visits = new Map<string, number>()
  const forget = () => visits.clear()
  for (const touch of ['pointerdown', 'keydown', 'click']) window.addEventListener(touch, forget, true)
  router.beforeEach(({ path }) => {
    if (isUsersStep()) forget()
    const count = (visits.get(path) ?? 0) + 1
    visits.set(path, count)
    if (count <= mostVisits || path === '/') return true
    if (count === mostVisits + 1) toast('页面暂时无法打开，已返回首页')
    return { path: '/', replace: true }
  })
}

/** The tab bar stands before the client does. Where it, or a link, leads in the meantime is opened once the first page is there. */
export function followEarlyTaps() {
  let address: string | undefined
  const note = () => (address = location.hash.slice(1))
  window.addEventListener('popstate', note)
  const end = () => {
    window.removeEventListener('popstate', note)
    // The router has written the address of its first page over this one.
    if (address) void replace(address)
  }
  router.isReady().then(end, end)
}
