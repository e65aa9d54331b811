import { ref, watch } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { getClientLoction, isValidLocationInfo, type LocatedPlace, setCurLocationInfo } from '@/core/location'
import { mapState } from '@/core/store'
import { useConsent } from './consent'
import { openLocationPermission } from './location'

/**
 * Finds the user anew: where he is now counts for the whole app, and `found` goes on with it, or with nothing. `relocate` is for his button,
 * `locate` for a page that may do so by itself.
 */
export function useRelocation(found: (place: Partial<LocatedPlace>) => unknown) {
  const { whileShown } = useVisit()
  const { PrivacyPop, withConsent } = useConsent()
  const state = ref<'' | 'locating' | 'failed'>('')

  async function locate() {
    // Who asks again after a failure wants to have it mended.
    if (state.value === 'failed' && !mapState.positionPerssion) return openLocationPermission()
    state.value = 'locating'
    const place = await whileShown(getClientLoction(null, true))
    state.value = isValidLocationInfo(place) ? '' : 'failed'
    setCurLocationInfo(place)
    await found(place)
  }
  watch(
    () => mapState.positionPerssion,
    isAllowed => isAllowed && state.value === 'failed' && locate(),
  )
  return { PrivacyPop, state, locate, relocate: () => withConsent(locate) }
}
