import { computed, nextTick, onScopeDispose, type Ref, ref } from 'vue'

/** The row that is out of its place: where it comes from, and over which place it is. Heights are those in the box. */
interface Held {
  key: unknown
  from: number
  to: number
  height: number
  top: number
  /** Where the others make room for it. */
  gap: number
  /** Until it is put down. */
  isFree: boolean
}

const holdTime = 400
const slideTime = 240

/**
 * Rows of a `PagedList` that are put in order. A row is held until it comes off and then drawn to its place, or moved by the arrow keys. `save`
 * is told once it was put down: until it has come to its end the list keeps its order, and the rows between the two places only look moved.
 * `box` surrounds the list, `card` is the row that is held, and `keyAt` tells the rows apart.
 */
export function useSorting(
  box: Readonly<Ref<HTMLElement | null>>,
  card: Readonly<Ref<HTMLElement | null>>,
  keyAt: (place: number) => unknown,
  save: (from: number, to: number) => Promise<unknown>,
) {
  const held = ref<Held>()
  /** As soon as the list has its new order nothing is out of place any more. One moment later the page would have jumped. */
  const shown = computed(() => (held.value && keyAt(held.value.from) === held.value.key ? held.value : undefined))

  const drawnRows = () => [...box.value!.querySelectorAll<HTMLElement>('[data-row]')]
  const rowAt = (place: number) => box.value!.querySelector<HTMLElement>(`[data-row="${place}"]`)
  const topOfBox = () => box.value!.getBoundingClientRect().top
  /** Where a row has its place, wherever it looks to be. */
  const topOf = (row: HTMLElement) => row.offsetParent!.getBoundingClientRect().top + row.offsetTop - topOfBox()

  function lift(place: number) {
    const row = rowAt(place)
    if (!row) return
    const top = topOf(row)
    held.value = { key: keyAt(place), from: place, to: place, height: row.offsetHeight, top, gap: top, isFree: true }
  }
  /** The others make room at a place: above the row that has it, or below when the held one comes from above. */
  function aim(place: number, row = rowAt(place)) {
    if (!row || !held.value) return
    held.value.to = place
    held.value.gap = topOf(row) + (place > held.value.from ? row.offsetHeight - held.value.height : 0)
  }
  function layOver(place: number) {
    aim(place)
    if (held.value) held.value.top = held.value.gap
  }
  async function putDown() {
    if (!held.value?.isFree) return
    const { from, to } = held.value
    held.value.isFree = false
    layOver(to)
    const isByKeys = card.value === document.activeElement
    if (from === to) await slideBack()
    else await save(from, to)
    held.value = undefined
    await nextTick()
    if (isByKeys) rowAt(to)?.querySelector('button')?.focus()
  }
  function slideBack() {
    if (held.value) {
      held.value.isFree = false
      layOver(held.value.from)
    }
    return new Promise(done => setTimeout(done, slideTime))
  }
  async function giveUp() {
    if (!held.value?.isFree) return
    await slideBack()
    held.value = undefined
  }

  /** How a row of the list stands aside. What is held is drawn apart from it, since the list draws no rows far from the screen. */
  function styleOf(place: number) {
    if (!shown.value) return undefined
    const { from, to, height } = shown.value
    if (place === from) return { visibility: 'hidden', transform: 'translateY(-200vh)' } as const
    const by = Number(place >= to && place < from) - Number(place <= to && place > from)
    return { transform: `translateY(${by * height}px)`, transition: 'transform 0.16s' }
  }

  // ---- By finger or mouse ----

  let gesture: AbortController | undefined
  onScopeDispose(() => gesture?.abort())

  /** A row is held for a moment, or the finger scrolls. Its handle is there for nothing else. */
  function press(event: PointerEvent, place: number) {
    if (held.value || event.button || !event.isPrimary) return
    const isHandle = Boolean((event.target as HTMLElement).closest('button'))
    const touched = event.target as HTMLElement
    let [at, grip, frame] = [event.clientY, 0, 0]
    gesture?.abort()
    gesture = new AbortController()
    const { signal } = gesture

    function take() {
      lift(place)
      if (!held.value) return
      grip = at - topOfBox() - held.value.top
      follow()
    }
    /** Near the edges of the screen the list comes towards the finger. */
    function follow() {
      if (!held.value) return
      const [below, above] = [Math.max(0, at - innerHeight + 120), Math.max(0, 180 - at)]
      if (below || above) scrollBy(0, (below ** 2 - above ** 2) / 200)
      // Held beyond the last row it would make the page longer, which would scroll for ever.
      const lowest = box.value!.offsetHeight - held.value.height
      const top = Math.max(0, Math.min(lowest, at - grip - topOfBox()))
      const middle = top + held.value.height / 2
      const rows = drawnRows()
      const over = rows.find(row => topOf(row) + row.offsetHeight > middle) ?? rows.at(-1)!
      held.value.top = top
      aim(Number(over.dataset.row), over)
      frame = requestAnimationFrame(follow)
    }
    const timer = setTimeout(take, isHandle ? 0 : holdTime)
    signal.addEventListener('abort', () => {
      clearTimeout(timer)
      cancelAnimationFrame(frame)
    })
    function end(finish: () => unknown) {
      gesture?.abort()
      finish()
    }
    addEventListener(
      'pointermove',
      ({ clientY }) => {
        if (!held.value && !isHandle && Math.abs(clientY - event.clientY) > 10) return gesture?.abort()
        at = clientY
      },
      { signal },
    )
    addEventListener('pointerup', () => end(putDown), { signal })
    addEventListener('pointercancel', () => end(giveUp), { signal })
    // The row can be far away by then, and out of the page: its touches still go to it alone.
    touched.addEventListener('touchmove', move => held.value && move.preventDefault(), { signal, passive: false })
  }

  // ---- By keys ----

  async function liftByKeys(place: number) {
    if (held.value) return
    lift(place)
    await nextTick()
    card.value?.focus({ preventScroll: true })
  }
  async function step(by: 1 | -1) {
    if (!held.value?.isFree) return
    layOver(held.value.to + by)
    await nextTick()
    card.value?.scrollIntoView({ block: 'nearest' })
  }
  const keys: Record<string, () => unknown> = {
    ArrowUp: () => step(-1),
    ArrowDown: () => step(1),
    Enter: putDown,
    ' ': putDown,
    Escape: giveUp,
  }
  function onKey(event: KeyboardEvent) {
    if (!keys[event.key]) return
    event.preventDefault()
    event.stopPropagation()
    keys[event.key]()
  }

  return { held: shown, styleOf, press, liftByKeys, onKey, giveUp, slideBack }
}
