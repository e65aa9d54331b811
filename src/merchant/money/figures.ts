import { shallowRef, watch } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import type { Outcome } from '@/core/outcome'

/**
 * Sums that belong to what the user has chosen (`asks`): a period, an account, a shop. Once he has chosen something else they are unknown until the
 * new ones are there, and what comes late is dropped. Pages ask for a `refresh` when they read the rows below anew; if it fails, the sums stay
 * as they are. As long as nothing is chosen nothing is asked.
 */
export function useFigures<Asked, Data>(asks: () => Asked | undefined, load: (asked: Asked) => Promise<Outcome<Data>>, failed: string) {
  const figures = shallowRef<Data>()
  const { whileShown } = useVisit()
  let question = 0
  let isAsking = false

  async function begin() {
    const [asked, by] = [++question, asks()]
    isAsking = by !== undefined
    if (by === undefined) return
    const { data, failure } = await whileShown(load(by))
    if (asked !== question) return
    isAsking = false
    if (failure) toastFailure(failure, failed)
    else figures.value = data
  }
  watch(
    asks,
    () => {
      figures.value = undefined
      void begin()
    },
    { deep: true, immediate: true },
  )
  return { figures, refresh: () => void (isAsking || begin()) }
}
