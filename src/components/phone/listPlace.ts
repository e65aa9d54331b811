import { computed, shallowRef } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { whenNothingIsOpen } from '@/components/pops/pop'
import { isValidLocationInfo, type LocatedPlace, setCurLocationInfo } from '@/core/location'
import { mayLocateUser } from '@/core/startUp'
import { store } from '@/core/store'
import { useConsent } from './consent'
import { openLocationPermission } from './location'
import { useUserPosition } from './userPosition'

/** A user who has refused is not asked again on every list. */
let wasAsked = false

/**
 * The place around which shops are listed: the user's chosen delivery address, or else where he is. `found` is called when the place
 * comes late. With `isPassing` the place that is found counts for this list alone, and before the address: that stays chosen for the others.
 */
export function useListPlace(found: () => unknown, isPassing = false) {
  const { whileShown } = useVisit()
  const { PrivacyPop, withConsent } = useConsent()
  const passing = shallowRef<Partial<LocatedPlace>>()
  const take = (place: Partial<LocatedPlace>) => (isPassing ? void (passing.value = place) : setCurLocationInfo(place))
  const positionOfUser = useUserPosition(place => {
    take(place)
    found()
  })

  const place = computed(() => {
    const { curSelDeliveryInfo, curLocationInfo } = store.sidebar
    const { lng, lat } = [passing.value, curSelDeliveryInfo].find(isValidLocationInfo) ?? curLocationInfo
    return lng && lat ? { lng, lat } : undefined
  })
  async function findPlace(anew = false) {
    if (anew || !place.value) take((await positionOfUser(anew)) ?? {})
    return place.value
  }

  async function askOnce() {
    await whileShown(whenNothingIsOpen())
    wasAsked = true
    withConsent(found)
  }
  if (!place.value && !mayLocateUser() && !wasAsked) void askOnce()
  return { PrivacyPop, place, findPlace, askForPlace: () => withConsent(openLocationPermission) }
}
