import { isPhoneApp } from '@/platform/phone'
import { store } from './store'

/** An update is offered in a box, which the core does not know: the shell hands it over at the start. */
let look: (tag: number) => Promise<unknown> = async () => undefined
export const updateThrough = (work: typeof look) => void (look = work)

/** Offers the newest version of the phone app; the site is always the newest. With 1 the user has asked, and hears also that there is none. */
export function checkUpdateVersion(tag: number) {
  if (isPhoneApp() && store.sidebar.alertUpdateVersion) void look(tag)
}
