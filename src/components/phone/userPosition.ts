import { shallowRef } from 'vue'
import type { LocatedPlace } from '@/core/location'
import { mayLocateUser } from '@/core/startUp'
import type { LocationQuestion } from './location'

/** Milliseconds that a list waits for the position. */
const patience = 500

async function locate(question?: LocationQuestion): Promise<LocatedPlace | undefined> {
  const { getClientLocation } = await import('./location')
  return new Promise(resolve => void getClientLocation(resolve, () => resolve(undefined), patience, question))
}

/** Where the user is, if he wants that to be known. `late` hears of a position for which nobody has waited any longer. */
export function useUserPosition(late: () => unknown, question?: LocationQuestion) {
  const userPosition = shallowRef<LocatedPlace>()

  /** Once found the position serves for the whole run. */
  async function getUserLoction(): Promise<LocatedPlace | undefined> {
    if (userPosition.value || !mayLocateUser()) return userPosition.value
    let isLate = false
    const located = locate(question).then(place => {
      userPosition.value ??= place
      if (place && isLate) late()
    })
    await Promise.race([located, new Promise(resolve => setTimeout(resolve, patience))])
    isLate = true
    return userPosition.value
  }

  return getUserLoction
}
