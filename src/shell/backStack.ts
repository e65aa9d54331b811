import { isUsersStep, replace, router } from '@/core/router'
import { toast } from '@/core/toast'

/** The client may open the same page so many times without a touch of the user. */
const mostVisits = 12

/** Ends loops in which pages lead to one another: when the user has touched nothing meanwhile, he is led home. */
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

/** The tab bar works before the client does. The address that a tap on it has opened meanwhile is entered once the first page is there. */
export function followEarlyTaps() {
  let address: string | undefined
  const note = () => (address = location.hash.slice(1))
  window.addEventListener('popstate', note)
  const end = () => {
    window.removeEventListener('popstate', note)
    // The router has replaced the address by that of its first page.
    if (address) void replace(address)
  }
  router.isReady().then(end, end)
}
