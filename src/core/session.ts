import { checkBrowserType } from './browser'
import { ask } from './ask'
import { getCurrentUserInfo, loginByKeptMobile } from './currentUser'
import { noteFirstLink } from './entry'
import { clearCurLocationInfo } from './location'
import { reportLogin } from './online'
import { kept, parsed } from './storage'
import { secretsRestored, store, type VMobileInfo } from './store'
import { recallSharer } from './user'
import { getDBColInt } from './values'

/**
 * Takes up the sessions that the last run left. Each role comes back by itself: a platform operator
 * stays logged in although no consumer is.
 */
function restoreSessions() {
  const id = Math.max(getDBColInt(kept.userId.read()), 0)
  const user = kept.userToken.read()
  const merchant = kept.merchantToken.read()
  const platform = kept.platformToken.read()
  // A token can outlive the id of its user: it would pass for a login in another window.
  if (user) id ? store.toggleIsCurToken(user) : kept.userToken.remove()
  if (merchant) store.toggleIsMerchantToken(merchant)
  if (platform) store.toggleIsPlatformToken(platform)
  store.tooggleCurUserId(id)
  if (!id) return
  store.toggleUserInfo(kept.userInfo.read())
  recallSharer(id)
}

/**
 * Server, place, browser and sessions. All that is needed to draw a page stands before the first wait;
 * what the server knows of the user comes later.
 */
export async function initAppEnvironment(siteVersion: string) {
  kept.siteVersion.write(siteVersion.trim() || kept.siteVersion.read() || '')
  store.toggleAPIURL()
  clearCurLocationInfo()
  checkBrowserType()
  restoreSessions()
  noteFirstLink()

  const { sidebar } = store
  if (sidebar.curUserId > 0) {
    if (getDBColInt(kept.unreportedLogin.read()) === sidebar.curUserId) reportLogin(sidebar.curUserId)
    return void ask(getCurrentUserInfo, sidebar.curUserId)
  }
  await secretsRestored
  const { mobile, verifyCode } = parsed<Partial<VMobileInfo>>(sidebar.vMobileObj) ?? {}
  // The user may have been faster than the protected store.
  if (mobile?.trim() && verifyCode?.trim() && sidebar.curUserId <= 0 && !kept.isLoggedOut.read()) void loginByKeptMobile(mobile, verifyCode)
}
