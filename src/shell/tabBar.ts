import { push, router, whenEntered } from '@/core/router'

/** The three main pages. A route belongs to the first whose path it contains. */
const tabs = ['/', '/shoplist', '/mymine']
const tabOf = (path: string) => {
  const found = tabs.findIndex(tab => tab.length > 1 && path.includes(tab.slice(1)))
  return Math.max(found, 0)
}

/**
 * The tab bar is part of index.html, so that it stands before any script has run.
 * From here on it follows the route and opens its pages.
 */
export function keepTabBar(bar: HTMLElement) {
  const entries = [...bar.querySelectorAll('a')]
  const show = (index: number) =>
    entries.forEach((entry, at) => (at === index ? entry.setAttribute('aria-current', 'page') : entry.removeAttribute('aria-current')))

  function gotoTarBarPage(index: number) {
    show(index)
    // Without a network the page may not open: the bar then names the one that stayed.
    void push(tabs[index]).then(() => show(tabOf(router.currentRoute.value.path)))
  }
  entries.forEach((entry, index) =>
    entry.addEventListener('click', event => {
      event.preventDefault()
      gotoTarBarPage(index)
    }),
  )
  whenEntered(({ path, meta }) => {
    const tab = tabOf(path)
    show(tab)
    document.documentElement.dataset.tab = meta.tarber ? String(tab) : 'none'
  })
}
