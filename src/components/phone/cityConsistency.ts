import { router } from '@/core/router'
import { kept } from '@/core/storage'
import { mapState } from '@/core/store'
import { appPop, whenNothingIsOpen } from '@/components/pops/pop'

const dialog = appPop(() => import('./CustomCityConsistencyDialog.vue'))

/** When the user is in another city than the one he browses in, the home page asks whether to change, once for each city. */
export async function askForCity() {
  await whenNothingIsOpen()
  const isNew = kept.askedCity.read()?.city !== mapState.locationCityInfo.city
  if (isNew && router.currentRoute.value.path === '/') void dialog.showComponentPop()
}
