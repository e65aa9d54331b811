import { router } from '@/core/router'

/** A tap is answered at once: while the code of the next page is on its way, a bar runs along the upper edge of this one. */
export function showWhatIsOnTheWay() {
  const { classList } = document.documentElement
  let patience: ReturnType<typeof setTimeout>
  const end = () => {
    clearTimeout(patience)
    classList.remove('on-the-way')
  }
  router.beforeEach(() => {
    clearTimeout(patience)
    // Most pages are there sooner.
    patience = setTimeout(() => classList.add('on-the-way'), 80)
  })
  router.afterEach(end)
  router.onError(end)
}
