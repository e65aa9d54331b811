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

/** Where the user is, if he allows that. `late` is called when the position comes after the list has stopped waiting for it. */
export function useUserPosition(late: (place: LocatedPlace) => unknown, question?: LocationQuestion) {
  const userPosition = shallowRef<LocatedPlace>()

  /** Once the position was found it is used until the app is closed, unless it is wanted `anew`. */
  async function getUserLoction(anew = false): Promise<LocatedPlace | undefined> {
    if ((userPosition.value && !anew) || !mayLocateUser()) return userPosition.value
    let isLate = false
    const located = locate(question).then(place => {
      userPosition.value = place ?? userPosition.value
      if (place && isLate) late(place)
    })
    await Promise.race([located, new Promise(resolve => setTimeout(resolve, patience))])
    isLate = true
    return userPosition.value
  }

  return getUserLoction
}
