/** The steps of a show. Once it has ended none comes any more that was still waiting. */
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

/** Whether the user wants no motion: he sees how it ends. */
export const isStill = () => matchMedia('(prefers-reduced-motion: reduce)').matches
