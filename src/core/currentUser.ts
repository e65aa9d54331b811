import { phoneDevice } from '@/platform/device'
import { clsCall, ownCall, wholeBody } from './answer'
import { ask } from './ask'
import { saveScanPidtoUser, tieToPromoter } from './entry'
import type { Outcome } from './outcome'
import { getSysImgUrl } from './pictures'
import type { Value } from './query'
import { holdRefresh } from './refresh'
import { store, type UserInfo } from './store'
import { creditNotedSharer, getMbrInfo, getUserInfo, isInnerTest, type UserBody, type UserRow } from './user'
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

/** Makes the user of an answer the current one, if there is one. */
function dowithCommonSetCurrentUserInfo(body: UserBody | undefined): UserInfo | null {
  const row = body?.data
  const user = row && userInfoOf(row)
  if (!row || !user || user.id <= 0) return null

  const inviter = getDBColInt(row.shareuser?.id)
  const isKnown = store.sidebar.userInfo?.id === user.id
  store.tooggleWXPublicOpenId(user.wxBindStat ? getDBColStr(row.wxgghopenid) : '')
  store.toggleUserInfo(user)
  store.toggleUSER(user.id)
  store.toggleSysTestUserID(isInnerTest(user.mobile) ? user.id : 0)
  if (inviter > 0 || !isKnown) store.tooggleCurShareUserId(inviter)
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

async function rememberMember(userId: number) {
  const { data: member } = await ask(getMbrInfo, { userId })
  if (member) store.tooggleCurMbrId(member.id)
}

/** Tells the server whose phone this is: that user is logged in by it later. */
async function tieDevice(userId: number) {
  const device = await phoneDevice()
  if (device !== 'absent' && device.uuid) void ask(userOfDevice, { uuid: device.uuid, userId })
}

/** Asks for a user and makes him the current one. There can be none. */
export const getCurrentUserInfo = ownCall('getCurrentUserInfo', async (id: number): Promise<Outcome<UserInfo | null>> => {
  const { data, failure } = await ask(getUserInfo, { id })
  return failure ? { failure } : { data: dowithCommonSetCurrentUserInfo(data) }
})
export const getCurrentUserInfo2 = getCurrentUserInfo

const verifyCode = clsCall('verifyUserInfo', {
  cls: 'main_user',
  action: 'yzCode',
  label: '验证手机号',
  before: ['companyId', 'mobile', 'code'],
  answer: wholeBody<UserBody>(),
})
/** Logs in by a mobile number and the code that was sent to it. Both are kept for the next start. */
export const verifyUserInfo = ownCall(
  'verifyUserInfo',
  async (mobile: string, code: string, more: Readonly<Record<string, Value | undefined>> = {}) => {
    const answer = await ask(verifyCode, { ...more, companyId: store.sidebar.companyId, mobile, code })
    if (answer.data) {
      void store.toggleVMobileObj(JSON.stringify({ mobile, verifyCode: code }))
      dowithCommonSetCurrentUserInfo(answer.data)
    }
    return answer
  },
)

const userOfDevice = clsCall('loginSysAppDevice', {
  cls: 'main_userapp',
  action: 'getUserApp',
  label: 'APP设备登录处理',
  before: ['uuid'],
  answer: ({ data }: { data: { userId?: unknown } | null }) => getDBColInt(data?.userId),
})
/** A guest whose phone the server knows is logged in. */
export async function loginSysAppDevice(uuid: string) {
  const { data: userId = 0 } = await ask(userOfDevice, { uuid })
  if (userId > 0 && store.sidebar.curUserId <= 0) await ask(getCurrentUserInfo, userId)
}
