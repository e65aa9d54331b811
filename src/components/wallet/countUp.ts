/*
 * Animates a number from 0 to its target over 800 ms, one frame at a time. The watcher is not
 * immediate, so a value that is there from the start is not shown until the target changes.
 */
import { onScopeDispose, ref, watch } from 'vue'

const duration = 800

/** A sum that counts up from nothing once it is known. */
export function useCountUp(target: () => number) {
  const shown = ref(0)
  let frame = 0
  const isStill = () => matchMedia('(prefers-reduced-motion: reduce)').matches
  watch(target, value => {
    // Stops the run for the old value, or both would write to shown in turn.
    cancelAnimationFrame(frame)
    if (value <= 0 || isStill()) return void (shown.value = value)
    const start = performance.now()
    const step = (now: number) => {
      const part = Math.min(1, Math.max(0, now - start) / duration)
      // Fast at first, then slower: after 400 ms part is 0.5, so 100 shows as 87.5. The last step
      // sets the value itself, free of rounding errors.
      shown.value = part < 1 ? value * (1 - (1 - part) ** 3) : value
      if (part < 1) frame = requestAnimationFrame(step)
    }
    frame = requestAnimationFrame(step)
  })
  onScopeDispose(() => cancelAnimationFrame(frame))
  return shown
}
