import { ref } from 'vue'
import type { Outcome, WantedPage } from '@/core/outcome'

/**
 * For lists that end where the server refuses to go on: it has nothing more, or nothing at all. `empty` is said then, in the server's own words
 * if it has some.
 */
export function useListEnd(words: string) {
  const empty = ref(words)
  function ended<Row>(outcome: Outcome<Row[]>, { index }: WantedPage): Outcome<Row[]> {
    if (!outcome.failure?.refused) return outcome
    if (index === 1) empty.value = outcome.failure.message || words
    return { data: [] }
  }
  return { empty, ended }
}
