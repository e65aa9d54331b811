import { ref, watch } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { getClientLoction, isValidLocationInfo, type LocatedPlace, setCurLocationInfo } from '@/core/location'
import { mapState } from '@/core/store'
import { useConsent } from './consent'
import { openLocationPermission } from './location'

/**
 * Finds the user, and calls `found` with his place, or with nothing. `relocate` is for a button, `locate` for a page that may do so by
 * itself.
 */
export function useLocating(found: (place: Partial<LocatedPlace>) => unknown, tellsFailure = false) {
  const { whileShown } = useVisit()
  const { PrivacyPop, withConsent } = useConsent()
  const state = ref<'' | 'locating' | 'failed'>('')

  async function locate() {
    // Another tap after a failure is meant to mend it, so it leads to the permission.
    if (state.value === 'failed' && !mapState.positionPerssion) return openLocationPermission()
    state.value = 'locating'
    const place = await whileShown(getClientLoction(null, tellsFailure))
    state.value = isValidLocationInfo(place) ? '' : 'failed'
    await found(place)
  }
  watch(
    () => mapState.positionPerssion,
    isAllowed => isAllowed && state.value === 'failed' && locate(),
  )
  return { PrivacyPop, withConsent, state, locate, relocate: () => withConsent(locate) }
}

/** Finds the user anew: where he is now counts for the whole app. */
export const useRelocation = (found: (place: Partial<LocatedPlace>) => unknown) =>
  useLocating(place => {
    setCurLocationInfo(place)
    return found(place)
  }, true)
