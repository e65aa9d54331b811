import { phoneDevice } from '@/platform/device'
import { clsCall, ownCall, restCall, wholeBody } from './answer'
import { ask } from './ask'
import { saveScanPidtoUser, tieToPromoter } from './entry'
import type { Outcome } from './outcome'
import { getSysImgUrl } from './pictures'
import type { Value } from './query'
import { holdRefresh } from './refresh'
import { byItself, resetIsLoggingOut } from './requestClient'
import { keepsNothing, kept } from './storage'
import { store, type TokenInfo, type UserInfo } from './store'
import {
  creditNotedSharer,
  dowithCommonClearCurrentUserInfo,
  getUserInfo,
  isClosed,
  isInnerTest,
  memberInfo,
  recallSharer,
  type UserBody,
  userDetail,
  type UserRow,
} from './user'
import { getDBColInt, getDBColStr } from './values'

const userInfoOf = (row: Partial<UserRow>): UserInfo => ({
  id: getDBColInt(row.id),
  contact: getDBColStr(row.contact),
  headerImg: getSysImgUrl(getDBColStr(row.headerImg)),
  sex: getDBColStr(row.sex),
  mobile: getDBColStr(row.mobile),
  sourceUserId: getDBColInt(row.sourceUserId),
  promote_qrcode_id: getDBColInt(row.promote_qrcode_id),
  shareuser: row.shareuser ?? null,
  wxBindStat: row.userloginList?.length ? 1 : 0,
})

/**
 * Makes the user of an answer the current one, if there is one, with the session that his login has brought. Without a token that lies in a
 * cookie. This is the one way to become the current user: whoever was that before is logged out by it.
 */
function dowithCommonSetCurrentUserInfo(body: UserBody | undefined, token?: TokenInfo): UserInfo | null {
  const row = body?.data
  const user = row && userInfoOf(row)
  if (!row || !user || user.id <= 0) return null

  const { curUserId, userInfo, adminAccountInfo } = store.sidebar
  // A reload forgets him, but not whose shop is open. Another window can have opened or closed it since.
  const former = curUserId || (kept.storeAccount.read() ?? adminAccountInfo)?.leftBy || userInfo?.id
  const isKnown = former === user.id
  if (former && !isKnown) dowithCommonClearCurrentUserInfo()
  if (token) store.toggleIsCurToken(token)
  resetIsLoggingOut()
  kept.isLoggedOut.remove()
  store.tooggleWXPublicOpenId(user.wxBindStat ? getDBColStr(row.wxgghopenid) : '')
  store.toggleUserInfo(user)
  store.toggleUSER(user.id)
  store.toggleSysTestUserID(isInnerTest(user.mobile) ? user.id : 0)
  recallSharer(user.id)
  holdRefresh(creditNotedSharer(user.id))
  loadCarts(user.id).catch(() => undefined)
  setTimeout(() => {
    // The user may have logged out meanwhile.
    if (store.sidebar.curUserId !== user.id) return
    saveScanPidtoUser(user.id)
    void tieToPromoter(user.id)
    void rememberMember(user.id)
    void tieDevice(user.id)
  }, 300)
  return user
}

/** A guest has no carts on the server, and his first screen does without their code. */
async function loadCarts(userId: number) {
  const { getRedisShopInfo } = await import('./carts')
  await getRedisShopInfo(userId)
}

const memberOfUser = restCall('getMbrInfo', { ...memberInfo, role: byItself })
async function rememberMember(userId: number) {
  const { data: member } = await ask(memberOfUser, { userId })
  if (member && store.sidebar.curUserId === userId) store.tooggleCurMbrId(member.id)
}

/** Tells the server whose phone this is: that user is logged in by it later. */
async function tieDevice(userId: number) {
  const device = await phoneDevice()
  if (device !== 'absent' && device.uuid) void ask(userOfDevice, { uuid: device.uuid, userId })
}

/** Whether nobody has logged out or in since, here or in another window. */
const isStillHere = (id: number) => store.sidebar.curUserId === id && (keepsNothing() || getDBColInt(kept.userId.read()) === id)

/**
 * Asks for a user and makes him the current one. There can be none. Who logs in is asked about in his own session: until it is known who he is,
 * nothing changes for the user before him.
 */
export const getCurrentUserInfo = ownCall(
  'getCurrentUserInfo',
  async (id: number, token?: TokenInfo): Promise<Outcome<UserInfo | null>> => {
    const isRenewed = !token && id === store.sidebar.curUserId
    const { data, failure } = await ask(isRenewed ? getUserInfo : clsCall('getUserInfo', { ...userDetail, role: { token } }), { id })
    if (failure) return { failure }
    return { data: isRenewed && !isStillHere(id) ? null : dowithCommonSetCurrentUserInfo(data, token) }
  },
)
export const getCurrentUserInfo2 = getCurrentUserInfo

const mobileProof = {
  cls: 'main_user',
  action: 'yzCode',
  label: '验证手机号',
  before: ['companyId', 'mobile', 'code'],
  answer: wholeBody<UserBody>(),
} as const
const verifyCode = clsCall('verifyUserInfo', mobileProof)
export const keepProof = (mobile: string, code: string) => store.toggleVMobileObj(JSON.stringify({ mobile, verifyCode: code }))

/** Logs in by a mobile number and the code that was sent to it. Both are kept for the next start. */
export const verifyUserInfo = ownCall(
  'verifyUserInfo',
  async (mobile: string, code: string, more: Readonly<Record<string, Value | undefined>> = {}) => {
    const answer = await ask(verifyCode, { ...more, companyId: store.sidebar.companyId, mobile, code })
    if (answer.data && !isClosed(answer.data)) {
      dowithCommonSetCurrentUserInfo(answer.data)
      void keepProof(mobile, code)
    }
    return answer
  },
)

// ---- Logins that nobody has asked for ----

/**
 * A guest whom the server knows is logged in, if the answer has brought him a session. Without one his next tap would lead to the login: he stays
 * a guest, and hears nothing of it.
 */
async function logInUnasked(body: UserBody | undefined): Promise<boolean> {
  const userId = getDBColInt(body?.data?.id)
  const { failure } = await ask(memberOfUser, { userId })
  // A server that refuses something else, or stumbles over the member, knows him all the same.
  const hasSession = !failure || ((failure.refused || failure.code > 0) && ![401, 403].includes(failure.code))
  // The user may have been faster.
  return hasSession && store.sidebar.curUserId <= 0 && dowithCommonSetCurrentUserInfo(body) !== null
}

/** By the number that he has proven before. */
export async function loginByKeptMobile(mobile: string, code: string) {
  const { data } = await ask(clsCall('verifyUserInfo', { ...mobileProof, role: byItself }), {
    companyId: store.sidebar.companyId,
    mobile,
    code,
  })
  if (data && (await logInUnasked(data))) void keepProof(mobile, code)
}

const userOfDevice = clsCall('loginSysAppDevice', {
  cls: 'main_userapp',
  action: 'getUserApp',
  label: 'APP设备登录处理',
  before: ['uuid'],
  role: byItself,
  answer: ({ data }: { data: { userId?: unknown } | null }) => getDBColInt(data?.userId),
})
/** By his phone. */
export async function loginSysAppDevice(uuid: string) {
  const { data: id = 0 } = await ask(userOfDevice, { uuid })
  if (id <= 0) return
  const { data } = await ask(clsCall('getUserInfo', { ...userDetail, role: byItself }), { id })
  if (data) await logInUnasked(data)
}
