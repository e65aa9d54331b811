import { showOnTheWay } from '@/core/onTheWay'
import { router } from '@/core/router'

/** Says so while the code of the next page is on its way. */
export function showNextPageOnTheWay() {
  let arrive: (() => void) | undefined
  const end = () => arrive?.()
  router.beforeEach(() => {
    end()
    arrive = showOnTheWay()
  })
  router.afterEach(end)
  router.onError(end)
}
