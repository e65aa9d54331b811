/** The kit's ticks, switches, tabs and menus take the focus, but hear only a tap. With this they are pressed by key, as a real button is. */
export function pressByKey(event: KeyboardEvent) {
  const { target, key, defaultPrevented } = event
  const isOurs =
    target instanceof Element &&
    target.matches('div:is([role=checkbox], [role=radio], [role=switch], [role=tab], [role=button], [role=menuitem])')
  if (!isOurs || defaultPrevented || ![' ', 'Enter'].includes(key)) return
  event.preventDefault()
  ;(target as HTMLElement).click()
}
