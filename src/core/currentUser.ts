import { phoneDevice } from '@/platform/device'
import { answerOf, callBack, clsCall, dataOf, type Page } from './answer'
import { saveScanPidtoUser } from './entry'
import { getSysImgUrl } from './pictures'
import { clsQuery, type Extra } from './query'
import { postCommonClsAPI } from './requestApi'
import { store, type UserInfo } from './store'
import { getMbrInfo, getUserInfo, isInnerTest, type UserBody, type UserRow } from './user'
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

/** Makes the user of an answer the current one. */
export function dowithCommonSetCurrentUserInfo(body: UserBody | null, status: number, _message?: string): UserInfo | null {
  const row = status === 1 ? body?.data : null
  const user = row && userInfoOf(row)
  if (!row || !user || user.id <= 0) return null

  store.tooggleWXPublicOpenId(user.wxBindStat ? getDBColStr(row.wxgghopenid) : '')
  store.toggleUserInfo(user)
  store.toggleUSER(user.id)
  if (isInnerTest(user.mobile)) store.toggleSysTestUserID(user.id)
  loadCarts(user.id).catch(() => undefined)
  setTimeout(() => {
    saveScanPidtoUser(user.id)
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
  const { data: body } = await getMbrInfo(userId).catch(() => ({ data: null }))
  if (Number(body?.code) === 0 && body?.data) store.tooggleCurMbrId(body.data.id)
}

/** Tells the server whose phone this is: that user is logged in by it later. */
async function tieDevice(userId: number) {
  const device = await phoneDevice()
  if (device !== 'absent' && device.uuid) void loginSysAppDevice(null, device.uuid, { userId }, 0)
}

/** Asks for a user and makes him the current one. The page is told null when there is no such user, whatever the reason. */
export async function getCurrentUserInfo(page: { dowithGetCurrentUserInfo: (user: UserInfo | null) => unknown } | null, userId: number) {
  const [body, status] = await answerOf(getUserInfo, userId, 0)
  callBack(page, 'dowithGetCurrentUserInfo', dowithCommonSetCurrentUserInfo(body, status))
}

type Verified =
  [body: UserBody, status: 1, message: '', tag: number] | [body: null, status: 0 | -1, message: string, tag: number, refused?: UserBody]

/** Logs in by a mobile number and the code that was sent to it. Both are kept for the next start. A refusal comes with the server's body. */
export async function verifyUserInfo(
  page: { dowithVerifyUserInfo: (...answer: Verified) => unknown } | null,
  mobile: string,
  code: string,
  extra: Extra,
  tag: number,
) {
  const answer = (...given: Verified) => callBack(page, 'dowithVerifyUserInfo', ...given)
  const query = clsQuery('main_user', 'yzCode', [
    ['companyId', store.sidebar.companyId],
    ['mobile', mobile],
    ['code', code],
  ])
  try {
    const { data: body } = await postCommonClsAPI<UserBody>('验证手机号', 'w', query, extra)
    if (Number(body.rspCode) !== 0) return answer(null, -1, body.rspMsg ?? '', tag, body)
    void store.toggleVMobileObj(JSON.stringify({ mobile, verifyCode: code }))
    dowithCommonSetCurrentUserInfo(body, 1)
    answer(body, 1, '', tag)
  } catch (failure) {
    answer(null, 0, JSON.stringify(failure), tag)
  }
}

const userOfDevice = clsCall('loginSysAppDevice', {
  cls: 'main_userapp',
  action: 'getUserApp',
  label: 'APP设备登录处理',
  before: ['uuid'],
  answer: dataOf<{ userId?: number } | null>(),
})
/** Finds the user of a phone. With a negative tag a guest is logged in as him. */
export async function loginSysAppDevice(
  page: Page<'dowithLoginSysAppDevice', { userId?: number } | null> | null,
  uuid: string,
  extra: Extra,
  tag: number,
) {
  const answer = await answerOf(userOfDevice, uuid, extra, tag)
  const userId = getDBColInt(answer[0]?.userId)
  if (tag < 0 && userId > 0 && store.sidebar.curUserId <= 0) void getCurrentUserInfo(null, userId)
  callBack(page, 'dowithLoginSysAppDevice', ...answer)
}
