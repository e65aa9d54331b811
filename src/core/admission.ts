import { checkPlatUserLogin, checkStoreUserLogin } from './accounts'
import { isLoggingOut } from './requestClient'
import { instead, router } from './router'
import { kept } from './storage'
import { store } from './store'
import { toast } from './toast'
import { getDBColInt } from './values'

/** Takes up the login that another window may have made meanwhile. */
export function ckUserLogin() {
  if (store.sidebar.curUserId > 0 || isLoggingOut('personal')) return
  const id = Math.max(getDBColInt(kept.userId.read()), 0)
  const user = kept.userInfo.read()
  // A guest has an empty record; none at all means that the user's is still on its way.
  const missing = id ? null : {}
  store.toggleOnlyUSERId(id)
  store.toggleOnlyUserInfo(user && user.id > 0 ? user : missing)
}

const logins = {
  merchant: { isMissing: () => !checkStoreUserLogin(), path: '/admindl', query: {} },
  platform: { isMissing: () => !checkPlatUserLogin(), path: '/admindl', query: { lt: '1' } },
  personal: { isMissing: () => store.sidebar.curUserId <= 0, path: '/denglu', query: {} },
}

/** The login pages. They look themselves who was logged in before: the same user finds his pages as he left them. */
const logIn = ['/denglu', '/wxlogin', '/wxCallback']
/** A merchant who has just logged in would take the second login, that of a user, for a failure of the first: he is told why. */
const whyAgain: Record<string, string> = { writeoff: '核销前请先登录用户账号' }

/** A visitor who is not logged in as the page wants it is led to that login, and finds the page afterwards. */
export const askForLogins = () =>
  router.beforeEach(to => {
    if (!logIn.includes(to.path)) ckUserLogin()
    const missing = to.meta.roles?.find(role => logins[role].isMissing())
    if (!missing) return true
    if (missing === 'personal' && to.meta.roles!.length > 1) toast(whyAgain[String(to.name)] ?? '请先登录用户账号')
    const { path, query } = logins[missing]
    return instead({ path, query, state: { wanted: to.fullPath } })
  })
