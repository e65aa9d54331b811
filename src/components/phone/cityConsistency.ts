import { router } from '@/core/router'
import { kept } from '@/core/storage'
import { mapState } from '@/core/store'
import { appPop, whenNothingIsOpen } from '@/components/pops/pop'

const dialog = appPop(() => import('./CustomCityConsistencyDialog.vue'))

/** Who is found in another city than he browses is asked on the home page, once for each city that he comes to. */
export async function askForCity() {
  await whenNothingIsOpen()
  const isNew = kept.askedCity.read()?.city !== mapState.locationCityInfo.city
  if (isNew && router.currentRoute.value.path === '/') void dialog.showComponentPop()
}
