import { ref, watch } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { getClientLoction, isValidLocationInfo, type LocatedPlace, setCurLocationInfo } from '@/core/location'
import { kept } from '@/core/storage'
import { mapState } from '@/core/store'
import { useConsent } from './consent'
import { openLocationPermission } from './location'

/** For the button that finds the user anew: where he is now counts for the whole app, and `found` goes on with it, or with nothing. */
export function useRelocation(found: (place: Partial<LocatedPlace>) => unknown) {
  const { whileShown } = useVisit()
  const { PrivacyPop, withConsent } = useConsent()
  const state = ref<'' | 'locating' | 'failed'>('')

  async function locate(isWished: boolean) {
    // Who asks again after a failure wants to have it mended.
    if (state.value === 'failed' && !mapState.positionPerssion) return openLocationPermission()
    state.value = 'locating'
    // A page that begins with it says nothing over the question whether the user may be located at all.
    const place = await whileShown(getClientLoction(null, isWished || kept.locationDialog.read() !== null))
    state.value = isValidLocationInfo(place) ? '' : 'failed'
    setCurLocationInfo(place)
    await found(place)
  }
  watch(
    () => mapState.positionPerssion,
    isAllowed => isAllowed && state.value === 'failed' && locate(true),
  )
  return { PrivacyPop, state, relocate: (isWished = true) => withConsent(() => locate(isWished)) }
}
