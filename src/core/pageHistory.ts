import { createWebHashHistory } from 'vue-router'

/** Pops belong to the components, which the core does not know: the shell says how the uppermost is closed, and whether there was one. */
export let closePop = () => false
export const closePopThrough = (close: typeof closePop) => void (closePop = close)

/** The router hears of a step in the history only after this one. */
window.addEventListener('popstate', event => {
  if (event.state?.isFloor) rise()
  else if (isRising) arrive()
  else if (!event.state) adopt()
  else if (isTwinLeft) isTwinLeft = false
  else return
  event.stopImmediatePropagation()
})

// A user who comes back to the site by the lower entry stands on the page itself.
if (history.state?.isFloor) history.replaceState({ ...history.state, isFloor: false }, '')

/** The browser's history, as far as it is ours. */
export const pages = createWebHashHistory()

/**
 * For an address that was typed, and for a plain link, the browser makes an entry of its own. It is made like ours, which know
 * what lies below them: without that nobody could tell where back leads.
 */
function adopt() {
  const { current: back, position } = pages.state
  const current = location.hash.replace(/^#?\/?/, '/')
  if (current === back) return isTwin ? leaveTwin() : history.replaceState(pages.state, '')
  const state = { back, current, forward: null, replaced: false, position: Number(position) + 1, scroll: null }
  history.replaceState(state, '')
  window.dispatchEvent(new PopStateEvent('popstate', { state }))
}

/** Who follows a link in another app to the page on screen gets a second entry for it. Back would seem to do nothing there. */
let isTwin = false
// Older browsers don't tell.
window.navigation?.addEventListener('currententrychange', ({ navigationType }) => (isTwin = navigationType !== 'replace'))
let isTwinLeft = false
function leaveTwin() {
  isTwinLeft = true
  history.back()
}

// ---- The back key on a page that has nothing of ours below it ----

/** To leave a pop the browser has gone back, and is on its way forward again. What opens now belongs to the page that it comes back to. */
let away: Promise<unknown> | undefined
export const awayUntil = (back: typeof away) => (away = back)

/** For its pops such a page gets a second entry in the history. Going back to the first leaves the pop, and the site only without one. */
export function layFloor() {
  if (away) return void away.then(layFloor)
  const { back, isRaised, current, position } = pages.state
  if (back || isRaised) return
  history.replaceState({ ...history.state, isFloor: true }, '')
  pages.push(String(current), { back: null, isRaised: true, position })
}

let isRising = false
function rise() {
  isRising = true
  history.forward()
}
/** What follows from a pop, or from leaving the site, begins on the page's own entry. */
function arrive() {
  isRising = false
  if (!isComeBack && !closePop()) history.go(-2)
  isComeBack = false
}

/** A user who has left the site and comes forward again meets the lower entry first. */
let isComeBack = false
window.addEventListener('pageshow', ({ persisted }) => (isComeBack = persisted && Boolean(history.state?.isFloor)))
