import { onMounted, onScopeDispose } from 'vue'

/**
 * Does the same work again and again, so many ms after it has come to its end, as long as the page is seen: at once when it opens, and when
 * the user is back after a while.
 */
export function useWhileSeen(work: () => Promise<unknown>, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isAtWork = false
  let isOver = false
  let done = -Infinity

  async function next() {
    clearTimeout(timer)
    if (isAtWork || isOver || document.visibilityState !== 'visible') return
    const left = done + ms - performance.now()
    if (left > 0) return void (timer = setTimeout(next, left))
    isAtWork = true
    await work()
    isAtWork = false
    done = performance.now()
    void next()
  }
  onMounted(next)
  document.addEventListener('visibilitychange', next)
  onScopeDispose(() => {
    isOver = true
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', next)
  })
}
