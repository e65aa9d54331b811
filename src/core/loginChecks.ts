import type { LocationQueryRaw } from 'vue-router'
import { clsCall, dataOf, ownCall, wholeBody } from './answer'
import { ask } from './ask'
import { getDBColDate, getTimesByDateTime } from './dates'
import { gobackTo, goInstead, goTo, setLastPageCache } from './navigation'
import type { Outcome } from './outcome'
import { agreed } from './question'
import { push, replace } from './router'
import { kept } from './storage'
import { type BackPageInfo, type LoginCompleteInfo, store, type UserInfo } from './store'
import { dowithCommonClearCurrentUserInfo } from './user'
import { getDBColDecimal, getDBColInt } from './values'

// ---- Who is logged in ----

/** A page that keeps the user in fields of its own. */
export interface UserPage {
  curUserId: number
  userInfo?: Partial<UserInfo> | null
}

/**
 * The first line of a consumer's page: takes up the login that another window may have made meanwhile.
 * Answers whether the page knew its user already; it redirects nobody.
 */
export function ckUserLogin(page: UserPage = { curUserId: store.sidebar.curUserId }): boolean {
  if (page.curUserId > 0) return true
  if (store.sidebar.curUserId <= 0) {
    const id = Math.max(getDBColInt(kept.userId.read()), 0)
    const user = kept.userInfo.read()
    // A guest has an empty record; none at all means that the user's is still on its way.
    const missing = id ? null : {}
    store.toggleOnlyUSERId(id)
    store.toggleOnlyUserInfo(user && user.id > 0 ? user : missing)
  }
  page.curUserId = store.sidebar.curUserId
  page.userInfo = store.sidebar.userInfo ?? {}
  return false
}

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

/** Opens the login page for a guest. `fromPay` remembers that a payment waits for him. */
export function gotoOrderLogin(_page: unknown, userId: number, shareUserId: number, fromPay: boolean): boolean {
  if (userId > 0) return true
  if (fromPay) kept.payforToLogin.write('1')
  const suid = shareUserId > 0 ? shareUserId : getDBColInt(kept.shareSaveUserId.read())
  void push({ path: '/denglu', query: { suid, mbm: 1 } })
  return false
}

/** The same, and a user without a mobile number is sent to bind one: after he was asked, or at once when `direct`. */
export function gotoMobileLogin(
  page: unknown,
  userId: number,
  shareUserId: number,
  mobile: string,
  direct: boolean,
  fromPay: boolean,
): boolean {
  if (!gotoOrderLogin(page, userId, shareUserId, fromPay)) return false
  if (mobile?.trim()) return true
  void bindMobile(direct, fromPay)
  return false
}
async function bindMobile(direct: boolean, fromPay: boolean) {
  if (!direct && !(await agreed('对不起，没有手机号码无法参与操作。是否马上绑定手机号？'))) return
  if (fromPay) kept.payforToLogin.write('1')
  void push({ path: '/wxlogin', query: { lgt: 1 } })
}

/** Opens the login page for a guest, who finds `backPath` again afterwards. */
export function checkUserLogin(userId: number, shareUserId: number, backPath: string, backQuery?: BackPageInfo['query']): boolean {
  if (userId > 0) return true
  rememberPage(backPath, backQuery)
  void goTo('/denglu', { suid: shareUserId })
  return false
}

/** Asks a user without a mobile number to bind one. Who is not known yet is not asked. */
export function checkUserMobileLogin(user: Partial<UserInfo> | null, backPath: string, backQuery?: BackPageInfo['query']): boolean {
  if (!user || user.mobile?.trim()) return true
  void agreed('对不起，没有手机号码无法参与操作。是否马上绑定手机号？').then(isAgreed => {
    if (!isAgreed) return
    rememberPage(backPath, backQuery)
    void goTo('/wxlogin', { lgt: 1 })
  })
  return false
}

function rememberPage(path: string, query?: BackPageInfo['query']) {
  if (path?.trim()) kept.pageBeforeLogin.write({ path, query })
}

/** Opens the remembered page. Answers true when there is none. */
export function checkBackPageAfterLogin(): boolean {
  const page = kept.pageBeforeLogin.read()
  if (!page?.path?.trim()) return true
  void gobackTo(page.path, page.query)
  return false
}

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
/** Hands an Apple sign-in to the server. The login ends on the page that binds a mobile number. */
export async function loginSysIOSType(signIn: Record<string, string>) {
  const { data } = await ask(appleLogin, signIn)
  if (data?.ckdata) void replace({ path: '/wxlogin', query: data.ckdata })
}

const registrationBonus = clsCall('registrationBonus', {
  cls: 'redEnvelope_changePurse',
  action: 'changePurseInfo',
  label: '获取零钱明细',
  before: ['userId'],
  answer: ({ data }: { data: { createDate?: string; money?: unknown }[] | null }) => data?.[0],
})
/** Whether the user has got the reward for registering within the last two minutes. */
export const dowithUserRegister = ownCall(
  'dowithUserRegister',
  async (userId: number): Promise<Outcome<boolean>> => {
    const { data: bonus, failure } = await ask(registrationBonus, { userId, status: 1, type: 31, pageSize: 5, pageIndex: 1 })
    if (failure) return { failure }
    const isFresh = getTimesByDateTime(getDBColDate(bonus?.createDate), new Date(), 2) < 2
    return { data: getDBColDecimal(bonus?.money, store.sidebar.limitQPDecCnt) > 0 && isFresh }
  },
  'dowithAfterUserRegister',
)

/** Checks the code that was sent to a mobile number. */
export const verifyPhoneValideCode = clsCall('verifyPhoneValideCode', {
  cls: 'main_user',
  action: 'yzMobileCode',
  label: '验证手机号',
  before: ['userId', 'mobile', 'code'],
  answer: wholeBody<object>(),
})
