import { computed, type ComputedRef, type MaybeRefOrGetter, onScopeDispose, ref, toValue } from 'vue'

/** Whole seconds until `end` (ms since 1970), 0 once it has passed. */
export function useSecondsLeft(end: MaybeRefOrGetter<number>): ComputedRef<number> {
  const ticks = ref(0)
  const timer = setInterval(() => ticks.value++, 1000)
  onScopeDispose(() => clearInterval(timer))
  return computed(() => {
    void ticks.value
    // The clock counts, not the ticks: a phone in a pocket skips them.
    return Math.max(0, Math.ceil((toValue(end) - Date.now()) / 1000))
  })
}
