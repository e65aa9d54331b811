import { onBeforeUnmount, onMounted } from 'vue'
import { router } from '@/core/router'

/** The text and the caret of a search box in which the user is typing. */
let carried: { text: string; from: number | null; to: number | null } | undefined

/**
 * For a page that changes while the user types: the search box of the next page takes over from this one, so that no letter is lost. A
 * Chinese word that is being composed is finished first.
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

/** Takes over what the user was typing on the page before. Answers the text, or nothing if he wasn't typing. */
export function takeBox(box: HTMLInputElement): string | undefined {
  const left = carried
  carried = undefined
  if (!left) return undefined
  box.value = left.text
  box.focus({ preventScroll: true })
  box.setSelectionRange(left.from, left.to)
  return left.text
}
