import { computed } from 'vue'
import { store } from '@/core/store'
import { useVisit } from '@/components/frame/visit'

/**
 * The first line of a page behind the counter: `const { companyId, ask } = useCounter()`. The way in has asked for both logins: the shop's,
 * and that of the user who stands there, in whose session the page asks. `visit` is what `useVisit` gives.
 */
export function useCounter() {
  const account = store.sidebar.adminAccountInfo!
  const visit = useVisit()
  return {
    companyId: account.companyId,
    /** The login of the shop. What it says of the shop follows the settings. */
    account: computed(() => store.sidebar.adminAccountInfo ?? account),
    userId: store.sidebar.curUserId,
    /** What is saved in the name of that login carries these. */
    credentials: computed(() => {
      const { username, password = '' } = store.sidebar.adminAccountInfo ?? account
      return { userId: store.sidebar.curUserId, username, password }
    }),
    visit,
    ask: visit.ask,
  }
}
