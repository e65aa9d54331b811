/** The steps of a show. Once the show has ended, those that were still waiting don't come any more. */
export function newRun() {
  const timers = new Set<ReturnType<typeof setTimeout>>()
  return {
    after: (ms: number) =>
      new Promise<void>(done => {
        const timer = setTimeout(() => {
          timers.delete(timer)
          done()
        }, ms)
        timers.add(timer)
      }),
    end() {
      timers.forEach(clearTimeout)
      timers.clear()
    },
  }
}
export type Run = ReturnType<typeof newRun>

/** A user who wants no motion sees the result at once. */
export const isStill = () => matchMedia('(prefers-reduced-motion: reduce)').matches
