/** Runs at the first call of a burst. The burst ends when `ms` have passed without a call. */
export function debounceStart<A extends unknown[]>(action: (...args: A) => void, ms: number) {
  let quiet: ReturnType<typeof setTimeout> | undefined
  return (...args: A) => {
    const first = quiet === undefined
    clearTimeout(quiet)
    quiet = setTimeout(() => (quiet = undefined), ms)
    if (first) action(...args)
  }
}

/** Runs once a burst of calls is over, with what the last one brought. */
export function debounceTail<A extends unknown[]>(action: (...args: A) => void, ms: number) {
  let quiet: ReturnType<typeof setTimeout> | undefined
  return (...args: A) => {
    clearTimeout(quiet)
    quiet = setTimeout(() => action(...args), ms)
  }
}

/** Runs at most once in `ms`; calls in between are dropped. */
export function throttle<A extends unknown[]>(action: (...args: A) => void, ms: number) {
  let ready = true
  return (...args: A) => {
    if (!ready) return
    ready = false
    setTimeout(() => (ready = true), ms)
    action(...args)
  }
}

/** While it is at work, a second call joins the first one and starts nothing. */
export function once<A extends unknown[], Result>(work: (...args: A) => Promise<Result>) {
  let atWork: Promise<Result> | undefined
  return (...args: A) => (atWork ??= work(...args).finally(() => (atWork = undefined)))
}

/** What can wait until the first screen has long been there. The page may have loaded before anybody asked. */
export function afterLoad(work: () => unknown, ms: number) {
  const wait = () => setTimeout(work, ms)
  if (document.readyState === 'complete') wait()
  else window.addEventListener('load', wait)
}
