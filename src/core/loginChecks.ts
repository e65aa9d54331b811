import type { LocationQueryRaw } from 'vue-router'
import { clsCall, dataOf, wholeBody } from './answer'
import { ask } from './ask'
import { dowithGobackLastPageCache, goInstead, goTo, setLastPageCache } from './navigation'
import { agreed } from './question'
import { push, router } from './router'
import { kept } from './storage'
import { type LoginCompleteInfo, store, type UserInfo } from './store'
import { dowithCommonClearCurrentUserInfo } from './user'
import { getDBColInt } from './values'

// ---- What somebody needs who wants to order, or his money ----

const loginState = (isComplete: (userId: number, mobile: string) => boolean): LoginCompleteInfo => {
  const { curUserId, userInfo } = store.sidebar
  const mobile = userInfo?.mobile?.trim() ?? ''
  return { result: isComplete(curUserId, mobile), curUserId, mobile }
}
/** Enough to order: logged in. */
export const getOrderLoginComplete = () => loginState(userId => userId > 0)
/** Enough to withdraw: logged in, with a mobile number. */
export const getLoginComplete = () => loginState((userId, mobile) => userId > 0 && mobile !== '')

// ---- The way to the login, and out ----

/** Puts the login page in the place of a page that is for users only. */
export function loginCheckAndJump(_page?: unknown): boolean {
  if (store.sidebar.curUserId > 0) return true
  void goInstead('/denglu')
  return false
}

/** Opens the login page for a guest. */
export function gotoOrderLogin(_page: unknown, userId: number, shareUserId: number): boolean {
  if (userId > 0) return true
  const suid = shareUserId > 0 ? shareUserId : getDBColInt(kept.shareSaveUserId.read())
  void push({ path: '/denglu', query: { suid, mbm: 1 } })
  return false
}

/** The same, and a user without a mobile number is sent to bind one: after he was asked, or at once when `direct`. */
export function gotoMobileLogin(page: unknown, userId: number, shareUserId: number, mobile: string, direct: boolean): boolean {
  if (!gotoOrderLogin(page, userId, shareUserId)) return false
  if (mobile?.trim()) return true
  void bindMobile(direct)
  return false
}
async function bindMobile(direct: boolean, state?: { wanted: string }) {
  if (!direct && !(await agreed('对不起，没有手机号码无法参与操作。是否马上绑定手机号？'))) return
  void push({ path: '/wxlogin', query: { lgt: 1 }, state })
}

/** The page that is opened after a login or a binding; without one it is the page that asked for it. */
const leadsTo = (path: string, query?: LocationQueryRaw) => (path.trim() ? { wanted: router.resolve({ path, query }).fullPath } : undefined)

/** Opens the login page for a guest, who finds `backPath` afterwards. */
export function checkUserLogin(userId: number, shareUserId: number, backPath: string, backQuery?: LocationQueryRaw): boolean {
  if (userId <= 0) void push({ path: '/denglu', query: { suid: shareUserId }, state: leadsTo(backPath, backQuery) })
  return userId > 0
}
/** Asks a user without a mobile number to bind one. As long as nothing is known of the user, nothing is asked. */
export function checkUserMobileLogin(user: Partial<UserInfo> | null, backPath: string, backQuery?: LocationQueryRaw): boolean {
  const hasAll = !user || Boolean(user.mobile?.trim())
  if (!hasAll) void bindMobile(false, leadsTo(backPath, backQuery))
  return hasAll
}
/** Opens the page that was to follow the login. Answers true when there is none. */
export const checkBackPageAfterLogin = () => !dowithGobackLastPageCache()

/** Opens the page that binds WeChat; afterwards the user is back on `backPath`. */
export function gotoWXBind(backPath: string, query: LocationQueryRaw | null | undefined, mode: 0 | 1) {
  setLastPageCache(backPath)
  return (mode === 0 ? goTo : goInstead)('/wxBind', query)
}

export function UserLogoutSys(_page?: unknown) {
  dowithCommonClearCurrentUserInfo()
  return push('/denglu')
}

// ---- What belongs to a login ----

const appleLogin = clsCall('appleLogin', {
  cls: 'main_appleServer',
  action: 'checkAppleLogin',
  label: 'IOS登录',
  answer: dataOf<{ ckdata?: Record<string, string> } | null>(),
})
/** Hands a sign-in with Apple (`nickname`, `identityToken`, `user`) to the server. The login ends on the page that binds a mobile number. */
export async function loginSysIOSType(signIn: Record<string, string>) {
  const { data } = await ask(appleLogin, { headerImg: '', ...signIn })
  if (data?.ckdata) void goInstead('/wxlogin', data.ckdata)
}

/** Checks the code that was sent to a mobile number. */
export const verifyPhoneValideCode = clsCall('verifyPhoneValideCode', {
  cls: 'main_user',
  action: 'yzMobileCode',
  label: '验证手机号',
  before: ['userId', 'mobile', 'code'],
  answer: wholeBody<object>(),
})
