/** How long another app may take to open, and to answer once the user is back, in ms. */
const [toOpen, toAnswer] = [60_000, 5000]

/**
 * The answer of another app that the user is handed over to. Some apps never answer when he turns back there, or when they don't open at
 * all: then `unanswered` counts. As long as the other app covers this one, nothing times out.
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
