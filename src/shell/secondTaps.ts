/** What takes taps as one piece, whatever is drawn in it. A wheel stays what was tapped while its rows move. */
const pieces = '.van-picker-column'
const controls = 'a, button, input, label, select, textarea, [role=button], [role=checkbox], [role=link], [role=radio], [role=switch]'

/** So long after a tap something can still come up for it, and so long that takes no tap (ms). */
const awaited = 3000
const settling = 500
/** Whoever tests a page may have set its clock back since. */
const isRecent = (time: number, ms: number) => Math.abs(performance.now() - time) < ms

/** A place on the screen, in the words of the events. */
interface Spot {
  clientX: number
  clientY: number
}
/** Two taps on the same spot lie no further apart (px). */
const reach = 24
const areNear = (one: Spot, other: Spot) => Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) < reach

/**
 * Whoever taps twice means what he has seen. What comes up at the spot of the last tap, be it a pop, another row or the next page, takes no
 * tap there in its first half second, nor does what lies below it. What was tapped itself goes on taking taps. An invisible cover lies over the
 * spot as long: whatever drives a browser by program sees it, and waits.
 */
export function keepSecondTaps() {
  const cover = document.createElement('div')
  cover.style.cssText = `position: fixed; z-index: 2147483647; margin: -${reach}px; padding: ${reach}px; border-radius: 50%`
  cover.hidden = true
  document.documentElement.append(cover)

  let spot: Spot = { clientX: 0, clientY: 0 }
  let tappedAt = -Infinity
  let tapped: Element | undefined
  let seen: Element | undefined
  let seenAt = -Infinity
  let frame = 0

  const below = ({ clientX, clientY }: Spot) => document.elementsFromPoint(clientX, clientY).find(element => element !== cover)
  function atSpot() {
    const top = below(spot)
    return top?.closest(pieces) ?? top?.closest(controls) ?? top
  }
  function look() {
    cancelAnimationFrame(frame)
    const found = atSpot()
    if (found !== seen) seenAt = performance.now()
    seen = found
    const isNew = found !== tapped && isRecent(seenAt, settling)
    cover.hidden = isStray || !isNew
    if (isNew || isRecent(tappedAt, awaited)) frame = requestAnimationFrame(look)
  }
  /** The user scrolls: what lies at the spot from now on he has brought there himself. */
  function end() {
    cancelAnimationFrame(frame)
    tappedAt = -Infinity
    cover.hidden = true
  }

  /** Where the finger, or the button of the mouse, has gone down. */
  let down = spot
  /** It has hit the cover. */
  let isStray = false
  const early = { capture: true, passive: true }
  window.addEventListener(
    'pointerdown',
    event => {
      down = event
      isStray = false
      // A busy phone takes the next tap before it draws what has come up.
      if (isRecent(tappedAt, awaited)) look()
      isStray = !cover.hidden && areNear(down, spot)
    },
    early,
  )
  document.addEventListener(
    'pointerdown',
    event => {
      if (!isStray) return
      // The field that has the focus keeps it, a menu stays open, and the browser scrolls what lies below.
      event.preventDefault()
      event.stopPropagation()
      cover.hidden = true
    },
    true,
  )
  window.addEventListener(
    'click',
    event => {
      // A key, or the client itself, has no spot. What was dragged here wasn't tapped.
      if (!event.detail || !areNear(down, event)) return
      tappedAt = performance.now()
      if (isStray) {
        event.preventDefault()
        event.stopImmediatePropagation()
        return
      }
      spot = event
      tapped = seen = atSpot()
      Object.assign(cover.style, { left: `${event.clientX}px`, top: `${event.clientY}px` })
      look()
    },
    true,
  )
  for (const scrolling of ['pointercancel', 'wheel']) window.addEventListener(scrolling, end, early)
  passSwipes(cover, below)
}

/** Wheels and picture viewers follow the finger themselves: a swipe that begins on the cover is told to what lies below. */
function passSwipes(cover: HTMLElement, below: (spot: Spot) => Element | undefined) {
  let begin: TouchEvent
  let swiped: Element | undefined
  // Not every browser lets a page make touch events.
  const tell = (type: string, { touches, changedTouches }: TouchEvent) =>
    swiped?.dispatchEvent(Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches, changedTouches }))
  function start(event: TouchEvent) {
    begin = event
    swiped = undefined
  }
  function move(event: TouchEvent) {
    event.stopPropagation()
    if (!swiped) {
      swiped = below(begin.touches[0])
      tell('touchstart', begin)
    }
    if (!tell('touchmove', event)) event.preventDefault()
  }
  cover.addEventListener('touchstart', start, { passive: true })
  cover.addEventListener('touchmove', move, { passive: false })
  for (const type of ['touchend', 'touchcancel'] as const) cover.addEventListener(type, event => void tell(type, event))
}
