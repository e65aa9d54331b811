import { onScopeDispose, watch } from 'vue'
import { ask } from '@/core/ask'
import { hasStartedAfresh } from '@/core/refresh'
import { whenArrived } from '@/core/router'
import { usePageShown } from '@/components/pops/pop'

/**
 * The questions of a screen, which count only while the screen shows what they were about. An answer that comes after the screen was left
 * never arrives, even if the question was begun there since, nor does one from before the screen has gone on to something else (`goOn`).
 * On a kept page it waits until the user is back. Work that must come to its end in any case (`once`, `holdRefresh`) asks by itself and
 * compares `count`.
 */
export function useVisit() {
  let count = 0
  const isShown = usePageShown()
  // A timer or a longer piece of work can go on asking for a page that is gone. NaN equals nothing, so none of its answers counts.
  onScopeDispose(() => (count = NaN))

  function whileShown<Answer>(answer: Promise<Answer>): Promise<Answer> {
    const asked = count
    return new Promise((resolve, reject) => {
      const pass = (arrive: () => void) => {
        // The client is restarting: the page will load again and ask anew.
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
    /** What follows may lead on: so it also waits while the user is on his way to another page. */
    pause: (ms: number) => whileShown(new Promise(done => setTimeout(done, ms)).then(whenArrived)),
    goOn: () => void count++,
    get count() {
      return count
    },
  }
}
export type Visit = ReturnType<typeof useVisit>
