/** So long an app may take to open, and to say what came of it once the user is back. */
const [toOpen, toAnswer] = [60_000, 5000]

/**
 * What another app answers, which the user is handed over to. Some never do when he turns back there, or when they don't open at all: then
 * `unanswered` counts. While they lie over this one, nothing is hurried.
 */
export function fromOtherApp<Answer>(handOver: (answer: (given: Answer) => void) => void, unanswered: Answer): Promise<Answer> {
  const listening = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  return new Promise<Answer>(resolve => {
    const wait = (ms: number) => (timer = setTimeout(() => resolve(unanswered), ms))
    wait(toOpen)
    const look = () => {
      clearTimeout(timer)
      if (!document.hidden) wait(toAnswer)
    }
    document.addEventListener('visibilitychange', look, listening)
    handOver(resolve)
  }).finally(() => {
    clearTimeout(timer)
    listening.abort()
  })
}
