import { computed, type ComputedRef, type MaybeRefOrGetter, ref, toValue } from 'vue'
import { whileOnScreen } from './onScreen'

/** Whole seconds until `end` (ms since 1970), 0 once it has passed. */
export function useSecondsLeft(end: MaybeRefOrGetter<number>): ComputedRef<number> {
  const ticks = ref(0)
  const tick = () => void ticks.value++
  whileOnScreen(() => {
    tick()
    const timer = setInterval(tick, 1000)
    return () => clearInterval(timer)
  })
  return computed(() => {
    void ticks.value
    // Reads the clock instead of counting ticks: a phone in a pocket skips some.
    return Math.max(0, Math.ceil((toValue(end) - Date.now()) / 1000))
  })
}
