/** Work that must come to its end before the client starts afresh. */
const unfinished = new Set<Promise<unknown>>()

/**
 * A change of user refreshes the whole client. This puts it off until `work` has ended, well or badly:
 * what follows a login, or the purchase that waited for it.
 */
export function holdRefresh(work: Promise<unknown>) {
  const ended: Promise<unknown> = Promise.allSettled([work]).then(() => unfinished.delete(ended))
  unfinished.add(ended)
}

/** Resolves once nothing holds the refresh any more. */
export async function refreshAllowed() {
  do {
    await Promise.all(unfinished)
    // What follows a piece of work is held only once that has ended.
    await new Promise(done => setTimeout(done))
  } while (unfinished.size)
}

let isOver = false
/** Loads the client anew. Until the browser has done so the old pages still run: `hasStartedAfresh` keeps them from going on. */
export function startAfresh() {
  isOver = true
  location.reload()
}
export const hasStartedAfresh = () => isOver
