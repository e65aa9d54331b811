import * as AppCommon from '@/services/AppCommon'
import { PayKind } from '@/services/terms'

/**
 * Asks the server whether something is paid, because a payment app may never tell. All functions here stop asking once nobody waits any
 * more.
 */
interface Watched {
  kind: PayKind
  number: string
  isAwaited(): boolean
}

/** How often a recharge is looked for, a second apart. */
export const mostTries = 30
/** So often, before the user may think that he hasn't paid: the news can take a second or two. */
const fewTries = 6

const passed = (ms: number) => new Promise<void>(done => setTimeout(done, ms))

const userIsBack = () =>
  new Promise<void>(resolve => {
    const listening = new AbortController()
    const look = () => {
      if (document.visibilityState !== 'visible') return
      listening.abort()
      resolve()
    }
    document.addEventListener('visibilitychange', look, listening)
    window.addEventListener('pageshow', look, listening)
  })

const never = new Promise<never>(() => {})

/** Asks while the payment app lies over this one. */
export async function paidMeanwhile({ kind, number, isAwaited }: Watched): Promise<true> {
  await passed(1000)
  while (isAwaited()) {
    await passed(2500)
    if (isAwaited() && (await AppCommon.isPaid(kind, number))) return true
  }
  return never
}

/** Asks each time the user comes back from another app or page, where he may have paid or not. A recharge can take longer to arrive. */
export async function paidOutside(watched: Watched, unpaid: () => void): Promise<true> {
  while (watched.isAwaited()) {
    await userIsBack()
    if (watched.isAwaited() && (await paidWithin(fewTries, watched))) return true
    if (watched.isAwaited()) unpaid()
    if (watched.isAwaited() && watched.kind !== PayKind.order && (await paidWithin(mostTries - fewTries, watched))) return true
  }
  return never
}

/** Asks up to `tries` times, a second apart. Undefined when the last question got no answer. */
export async function paidWithin(tries: number, { kind, number, isAwaited }: Watched): Promise<boolean | undefined> {
  for (;;) {
    const answer = await AppCommon.isPaid(kind, number)
    if (answer || --tries <= 0 || !isAwaited()) return answer
    await passed(1000)
  }
}
