/** What takes taps as one piece, whatever is drawn in it. A wheel stays what was tapped while its rows move. */
const pieces = '.van-picker-column'
const controls = 'a, button, input, label, select, textarea, [role=button], [role=checkbox], [role=link], [role=radio], [role=switch]'

/** So long after a tap something can still come up for it, and so long that takes no tap (ms). */
const awaited = 3000
const settling = 500
/** Two taps on the same spot lie no further apart (px). */
const reach = 24

/**
 * Whoever taps twice means what he has seen. What comes up at the spot of the last tap, be it a pop, another row or the next page, takes no
 * tap there in its first half second, nor does what lies below it. What was tapped itself goes on taking taps. An invisible cover lies over the
 * spot as long: whatever drives a browser by program sees it, and waits.
 */
export function keepSecondTaps() {
  const cover = document.createElement('div')
  cover.style.cssText = `position: fixed; z-index: 2147483647; margin: -${reach}px; padding: ${reach}px`
  cover.hidden = true
  // A swipe that begins on the cover moves what lies below. The kit would hold it up where a pop is open: the cover is no part of the pop.
  cover.addEventListener('touchmove', event => event.stopPropagation(), { passive: true })
  document.documentElement.append(cover)

  let spot = { x: 0, y: 0 }
  let tappedAt = -Infinity
  let tapped: Element | undefined
  let seen: Element | undefined
  let seenAt = -Infinity
  let frame = 0
  /** The finger that is down now has hit the cover. */
  let isStray = false

  function atSpot() {
    const top = document.elementsFromPoint(spot.x, spot.y).find(element => element !== cover)
    return top?.closest(pieces) ?? top?.closest(controls) ?? top
  }
  function look() {
    cancelAnimationFrame(frame)
    const now = performance.now()
    const found = atSpot()
    if (found !== seen) seenAt = now
    seen = found
    const isNew = found !== tapped && now - seenAt < settling
    cover.hidden = isStray || !isNew
    if (isNew || now - tappedAt < awaited) frame = requestAnimationFrame(look)
  }

  // A busy phone takes the next tap before it draws what has come up: so this looks once more.
  const first = { capture: true, passive: true }
  window.addEventListener(
    'pointerdown',
    ({ clientX, clientY }) => {
      isStray = false
      if (performance.now() - tappedAt < awaited) look()
      isStray = !cover.hidden && Math.max(Math.abs(clientX - spot.x), Math.abs(clientY - spot.y)) < reach
    },
    first,
  )
  document.addEventListener(
    'pointerdown',
    event => {
      if (!isStray) return
      // The field that has the focus keeps it, and a menu stays open.
      event.preventDefault()
      event.stopPropagation()
      cover.hidden = true
    },
    true,
  )
  window.addEventListener(
    'click',
    event => {
      // A key, or the client itself, has no spot.
      if (!event.detail) return
      tappedAt = performance.now()
      if (isStray) {
        event.preventDefault()
        event.stopImmediatePropagation()
        return
      }
      spot = { x: event.clientX, y: event.clientY }
      tapped = seen = atSpot()
      Object.assign(cover.style, { left: `${spot.x}px`, top: `${spot.y}px` })
      look()
    },
    true,
  )

  /** The user scrolls: what lies at the spot from now on he has brought there himself. */
  function end() {
    cancelAnimationFrame(frame)
    tappedAt = -Infinity
    cover.hidden = true
  }
  for (const scrolling of ['pointercancel', 'wheel']) window.addEventListener(scrolling, end, first)
}
