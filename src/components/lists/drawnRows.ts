import { computed, nextTick, onBeforeUnmount, type Ref, shallowRef, watch } from 'vue'
import { listenOnScreen, whileOnScreen } from '@/components/frame/onScreen'

const aheadOfScreen = 1200

/**
 * Decides which rows of a list are drawn: those on the screen and a little beyond it. Two empty boxes above and below keep the height of
 * the list, so a long list costs no more than a short one. Rows are known by their keys. Where rows differ in height, `guess` gives that
 * of a row that has not been drawn yet.
 */
export function useDrawnRows(column: Ref<HTMLElement | null>, keys: () => readonly unknown[], guess?: (row: number) => number) {
  const count = () => keys().length
  const drawn = shallowRef({ from: 0, to: 4 })
  // Not reactive: a height is only needed once its row is no longer drawn, and then `drawn` has changed.
  let heights: (number | undefined)[] = []
  let firstHeight: number | undefined
  const heightOf = (row: number) => heights[row] ?? guess?.(row) ?? firstHeight ?? 112
  const heightOfAll = (from: number, to: number) => {
    let sum = 0
    for (let row = from; row < to; row++) sum += heightOf(row)
    return sum
  }

  /** The rows that lie between two heights of the list. */
  function between(top: number, bottom: number) {
    let from = 0
    let at = 0
    while (from < count() - 1 && at + heightOf(from) < top) at += heightOf(from++)
    let to = from
    while (to < count() && (at < bottom || to === from)) at += heightOf(to++)
    return { from, to }
  }

  /** Draws the rows on the screen at once, and those beyond it one a frame, so that a quick flick never waits for long. */
  let frame = 0
  function look() {
    frame = 0
    const box = column.value
    // A kept page in the background is out of the document, where nothing can be measured.
    if (!box?.isConnected || !count()) return
    const top = -box.getBoundingClientRect().top
    const seen = between(top, top + innerHeight)
    const wanted = between(top - aheadOfScreen, top + innerHeight + aheadOfScreen)
    const { from, to } = drawn.value
    const isFar = seen.to <= from || seen.from >= to
    const growsDown = to < wanted.to
    const next = isFar
      ? seen
      : {
          from: Math.max(wanted.from, Math.min(seen.from, from - Number(!growsDown))),
          to: Math.min(wanted.to, Math.max(seen.to, to + Number(growsDown))),
        }
    if (next.from !== from || next.to !== to) drawn.value = next
    if (next.from !== wanted.from || next.to !== wanted.to) lookSoon()
  }
  const lookSoon = () => void (frame ||= requestAnimationFrame(look))

  /** Heights move along with their rows. What the user reads stays in place when rows come or go above it. */
  function follow(now: readonly unknown[], before: readonly unknown[]) {
    const places = new Map(now.map((key, row) => [key, row]))
    const former = heights
    heights = []
    before.forEach((key, row) => places.has(key) && (heights[places.get(key)!] = former[row]))

    const box = column.value
    if (!box?.isConnected || box.getBoundingClientRect().top >= 0) return
    const rows = [...box.querySelectorAll<HTMLElement>('[data-row]')]
    const read = rows.find(row => row.getBoundingClientRect().bottom > 0 && places.has(before[placeOf(row)]))
    if (!read) return
    const top = read.getBoundingClientRect().top
    const shift = places.get(before[placeOf(read)])! - placeOf(read)
    drawn.value = { from: Math.max(drawn.value.from + shift, 0), to: drawn.value.to + shift }
    void nextTick(() => {
      const moved = read.getBoundingClientRect().top - top
      if (moved) scrollBy(0, moved)
    })
  }

  const placeOf = (row: HTMLElement) => Number(row.dataset.row)
  const measured = new WeakSet<Element>()
  const sizes = new ResizeObserver(entries => {
    for (const { target, borderBoxSize } of entries) {
      const [{ blockSize }] = borderBoxSize
      firstHeight ||= blockSize
      if (blockSize) heights[placeOf(target as HTMLElement)] = blockSize
      // The row was taken away, or its whole page was left.
      else if (measured.delete(target)) sizes.unobserve(target)
    }
  })
  /** Observes each row once: observing it again would report it again, with every frame of a scroll. */
  function measure() {
    for (const row of column.value?.querySelectorAll('[data-row]') ?? []) {
      if (measured.has(row)) continue
      measured.add(row)
      sizes.observe(row)
    }
  }

  watch(keys, follow)
  watch([drawn, keys], measure, { flush: 'post' })
  watch(keys, lookSoon)
  whileOnScreen(() => {
    measure()
    lookSoon()
    return () => {
      cancelAnimationFrame(frame)
      frame = 0
    }
  })
  // The list can be scrolled by the page or by a box around it.
  listenOnScreen(document, 'scroll', lookSoon, { capture: true, passive: true })
  listenOnScreen(window, 'resize', lookSoon)
  onBeforeUnmount(() => sizes.disconnect())

  return {
    drawnRows: computed(() => {
      const { from, to } = drawn.value
      return Array.from({ length: Math.max(Math.min(to, count()) - from, 0) }, (_, at) => from + at)
    }),
    above: computed(() => heightOfAll(0, Math.min(drawn.value.from, count()))),
    below: computed(() => heightOfAll(drawn.value.to, count())),
    /** How far below the top of the list a row begins, and which one lies there. */
    topOf: (row: number) => heightOfAll(0, row),
    rowAt: (height: number) => between(height, height).from,
  }
}
