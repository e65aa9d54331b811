import { pages } from './pageHistory'

/** Pages that outside services send the user back to. */
const receivers = ['/wxCallback', '/authorizeReturn']

let returned: Partial<Record<string, string>> = {}
/** What an outside service has sent back with the user. */
export const returnedQuery = () => returned

/**
 * Some services write their answer before the "#" of the address, some behind it. It leaves the address before anything else is
 * asked for: the code of an authorisation would go along as the referrer, and stay in the history.
 */
export function takeReturn() {
  const [path, query] = pages.location.split('?')
  if (!receivers.includes(path)) return
  returned = Object.fromEntries([...new URLSearchParams(location.search), ...new URLSearchParams(query)])
  pages.replace(path)
  history.replaceState(history.state, '', location.pathname + location.hash)
}
