import { onBeforeUnmount, onMounted } from 'vue'
import { router } from '@/core/router'

/** What stands in a search box that its user is typing in, and his caret. */
let carried: { text: string; from: number | null; to: number | null } | undefined

/**
 * The page changes while the user types: the box of the next one takes over from this one, so that no letter is lost. A word that is just
 * being put together from its sounds is finished first.
 */
export function carryBox(boxOf: () => HTMLInputElement) {
  let composed: Promise<unknown> | undefined
  onMounted(() => {
    const box = boxOf()
    box.addEventListener('compositionstart', () => {
      composed = new Promise(done => box.addEventListener('compositionend', done, { once: true }))
    })
  })
  const stopWaiting = router.beforeResolve(async () => void (await composed))
  onBeforeUnmount(() => {
    stopWaiting()
    const { value: text, selectionStart: from, selectionEnd: to } = boxOf()
    carried = boxOf() === document.activeElement ? { text, from, to } : undefined
  })
}

/** Goes on where the user was typing. Answers what stands there, or nothing if he wasn't. */
export function takeBox(box: HTMLInputElement): string | undefined {
  const left = carried
  carried = undefined
  if (!left) return undefined
  box.value = left.text
  box.focus({ preventScroll: true })
  box.setSelectionRange(left.from, left.to)
  return left.text
}
