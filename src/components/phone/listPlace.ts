import { computed } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { whenNothingIsOpen } from '@/components/pops/pop'
import { isValidLocationInfo, setCurLocationInfo } from '@/core/location'
import { mayLocateUser } from '@/core/startUp'
import { store } from '@/core/store'
import { useConsent } from './consent'
import { openLocationPermission } from './location'
import { useUserPosition } from './userPosition'

/** A user who has refused is not asked again on every list. */
let wasAsked = false

/**
 * The place around which shops are listed: the user's chosen delivery address, or else where he is. `found` is called when the place
 * comes late.
 */
export function useListPlace(found: () => unknown) {
  const { whileShown } = useVisit()
  const { PrivacyPop, withConsent } = useConsent()
  const positionOfUser = useUserPosition(place => {
    setCurLocationInfo(place)
    found()
  })

  const place = computed(() => {
    const { curSelDeliveryInfo, curLocationInfo } = store.sidebar
    const { lng, lat } = isValidLocationInfo(curSelDeliveryInfo) ? curSelDeliveryInfo : curLocationInfo
    return lng && lat ? { lng, lat } : undefined
  })
  async function findPlace(anew = false) {
    if (anew || !place.value) setCurLocationInfo((await positionOfUser(anew)) ?? {})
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
