/**
 * The kit's ticks, switches, tabs and menus take the focus, but react only to a tap. This lets keys press them, as they press a real
 * button.
 */
export function pressByKey(event: KeyboardEvent) {
  const { target, key, defaultPrevented } = event
  const isOurs =
    target instanceof Element &&
    target.matches('div:is([role=checkbox], [role=radio], [role=switch], [role=tab], [role=button], [role=menuitem])')
  if (!isOurs || defaultPrevented || ![' ', 'Enter'].includes(key)) return
  event.preventDefault()
  ;(target as HTMLElement).click()
}
