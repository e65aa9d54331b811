import { showOnTheWay } from '@/core/onTheWay'
import { router } from '@/core/router'

/** Shows a bar while the code of the next page is loading. */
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
