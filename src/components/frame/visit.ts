import { onScopeDispose, watch } from 'vue'
import { ask } from '@/core/ask'
import { hasStartedAfresh } from '@/core/refresh'
import { usePageShown } from '@/components/pops/pop'

/**
 * What a screen asks, as long as it shows what the question was about. An answer that comes after the screen was left never arrives,
 * nor one from before it has gone on to something else (`goOn`). That of a kept page waits until the user is back on it.
 * Whatever has to come to its end all the same (`once`, `holdRefresh`) asks by itself and looks at `count`.
 */
export function useVisit() {
  let count = 0
  const isShown = usePageShown()
  onScopeDispose(() => count++)

  function whileShown<Answer>(answer: Promise<Answer>): Promise<Answer> {
    const asked = count
    return new Promise((resolve, reject) => {
      const pass = (arrive: () => void) => {
        // What the page would do now, it does for the next one: once it is loaded.
        if (hasStartedAfresh()) return
        if (isShown()) return void (count === asked && arrive())
        watch(isShown, () => count === asked && arrive(), { once: true })
      }
      answer.then(
        value => pass(() => resolve(value)),
        failure => pass(() => reject(failure)),
      )
    })
  }
  const askWhileShown: typeof ask = (operation, ...given) => whileShown(ask(operation, ...given))

  return {
    ask: askWhileShown,
    whileShown,
    /** Waits so many milliseconds. */
    pause: (ms: number) => whileShown(new Promise<void>(done => setTimeout(done, ms))),
    goOn: () => void count++,
    get count() {
      return count
    },
  }
}
export type Visit = ReturnType<typeof useVisit>
