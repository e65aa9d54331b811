import { useRoute } from 'vue-router'
import { dowithGobackLastPageCache, goback, setLastPageCache, wantedPage } from '@/core/navigation'
import { holdRefresh } from '@/core/refresh'
import { pageAhead, whenEntered } from '@/core/router'
import { openAppDownload } from '@/core/startUp'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getUrlNoParam } from '@/core/urls'

/** Pages that nobody wants to come back to after a login. */
const passedThrough = ['/', '/denglu', '/wxlogin', '/wxCallback']

/** Remembers where a login interrupts the user. Answers true when his session has ended: then the place is noted already. */
export function rememberLastPage(): boolean {
  const hasExpired = kept.goBackFromInterceptor.read() === 'true'
  kept.goBackFromInterceptor.remove()
  const { lastPage } = store.sidebar
  const wanted = wantedPage()
  if (wanted) setLastPageCache(wanted)
  else if (!hasExpired && !passedThrough.includes(getUrlNoParam(lastPage))) setLastPageCache(lastPage)
  return hasExpired
}

/**
 * Tells whether the user has left the page by himself, or is about to. What was under way there may end, but leads him nowhere any more.
 */
export function useLeft() {
  const { path } = useRoute()
  return () => getUrlNoParam(pageAhead()) !== path
}

/** After a login or a binding: on to where the user was interrupted. */
export function goOn() {
  if (!dowithGobackLastPageCache()) void goback()
}

/** Leads the user back when he has bound nothing. */
export function giveUp() {
  kept.goBackLastPage.remove()
  void goback()
}

const nextPage = () =>
  new Promise<void>(done => {
    const stop = whenEntered(() => {
      stop()
      done()
    })
  })

/**
 * A user who has come for the app gets it as he leaves. It is offered above the page where he asked for it: if the login lay there, it would
 * send him off again each time he comes back.
 */
export async function leaveForApp(leave: () => unknown) {
  const entered = nextPage()
  void leave()
  await entered
  // The refresh after a login would break off the way to the download.
  holdRefresh(nextPage())
  openAppDownload()
}
