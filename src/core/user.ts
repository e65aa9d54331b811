import { setStoreAccountInfo } from './accounts'
import { clsCall, restCall, wholeBody } from './answer'
import { ask } from './ask'
import { getDateTimeStr, getDBColDate } from './dates'
import { setErrorLogMsg } from './errorLog'
import { announceLogout, byItself } from './requestClient'
import { kept } from './storage'
import { store } from './store'
import { getDBColInt, getDBColStr, isNull } from './values'

/** A user as the server sends it. Any field can be missing. */
export interface UserRow {
  id: number | string
  contact: string
  headerImg: string
  sex: string
  mobile: string
  sourceUserId: number
  promote_qrcode_id: number
  /** Who invited the user. */
  shareuser: { id?: unknown } | null
  /** The outside logins that are bound to the account. */
  userloginList: unknown[]
  wxgghopenid: string
  deleteStatus: number
}
/** A success can come without a user: nobody fits. */
export interface UserBody {
  rspCode?: number | string
  rspMsg?: string
  data?: Partial<UserRow> | null
}
/** An account that is in use has the status 1. */
export const isClosed = ({ data }: UserBody) => data?.deleteStatus != null && getDBColInt(data.deleteStatus) !== 1

export const userDetail = {
  cls: 'main_user',
  action: 'userDetail',
  label: '获取用户信息',
  before: ['id'],
  answer: wholeBody<UserBody>(),
} as const
export const getUserInfo = clsCall('getUserInfo', userDetail)
/** Finds the user a recharge is made for, by id or mobile number. */
export const getUserInfo2 = clsCall('getUserInfo2', {
  cls: 'main_user',
  action: 'getchongzhiuser',
  label: '获取用户信息',
  before: ['searchkey'],
  answer: wholeBody<UserBody>(),
})

export const saveCurrentUserInfo = clsCall('saveCurrentUserInfo', {
  cls: 'main_user',
  action: 'saveUserInfo',
  label: '保存用户信息',
  before: ['userId'],
  answer: wholeBody<UserBody>(),
})
/** Saves one field of the profile. */
export const saveCurrentUserSingleInfo = clsCall('saveCurrentUserSingleInfo', {
  cls: 'main_user',
  action: 'modUserNS',
  label: '保存用户信息',
  before: ['userId'],
  answer: wholeBody<UserBody>(),
})

export const cancelUserInfo = clsCall('cancelUserInfo', {
  cls: 'main_user',
  action: 'deleteStatusUser',
  label: '保存用户信息',
  before: ['userId'],
  answer: wholeBody<object>(),
})

/** What a person has told about himself, once for all shops. `getMbrInfo` reads it. */
export interface MemberProfile {
  id: number
  userId: number
  nickName: string
  mobile: string
  /** 1 male, 0 female. */
  sex: number
  /** YYYY-MM-DD, left out when none was entered. */
  birthday?: string
  email: string
  idNumber: string
  career: string
  address: string
}
export const profileOf = (row: Partial<Record<keyof MemberProfile, unknown>>): MemberProfile => ({
  id: getDBColInt(row.id),
  userId: getDBColInt(row.userId),
  nickName: getDBColStr(row.nickName),
  mobile: getDBColStr(row.mobile),
  sex: getDBColInt(row.sex),
  birthday: isNull(row.birthday) ? undefined : getDateTimeStr(getDBColDate(row.birthday), '-'),
  email: getDBColStr(row.email),
  idNumber: getDBColStr(row.idNumber),
  career: getDBColStr(row.career),
  address: getDBColStr(row.address),
})

/** The record of a user (`userId`) as a member, whatever shops he holds cards of. */
export const memberInfo = {
  path: 'member/selectByUserId',
  label: '获取会员信息',
  answer: ({ data }: { data: object | null }) => data && profileOf(data),
} as const
export const getMbrInfo = restCall('getMbrInfo', memberInfo)

export const isInnerTest = (mobile: string) => store.sidebar.inTestPhoneList.includes(mobile)

/**
 * The user logs out, or makes room for another one. Whoever has the phone next gets neither his session nor the shop that he has managed on it. An
 * operator of the platform is logged in for himself, and stays.
 */
export function dowithCommonClearCurrentUserInfo() {
  announceLogout('personal')
  // The links that he has opened bring nobody else.
  if (store.sidebar.curUserId > 0) {
    forgetSharer()
    kept.promoterCode.remove()
  }
  store.toggleUserOutLogin()
  store.toggleMerchantOutLogin()
  setStoreAccountInfo(null)
  kept.isLoggedOut.write('1')
}

// ---- Who shared the link that brought the user ----

/** Whose link has brought a user (`userId`). Who once invited him to the platform stands in his own record. */
export const getShareUserId = clsCall('getShareUserId', {
  cls: 'main_shareLog',
  action: 'getShareLog',
  label: '获取分享人ID',
  answer: ({ data }: { data?: { shareUserId?: unknown } | null }) =>
    data?.shareUserId == null ? undefined : getDBColInt(data.shareUserId),
})

/** Logging in starts the client afresh: whoever has brought the user has brought him all the same. */
export function recallSharer(userId: number) {
  const [broughtUser, sharer] = (kept.sharer.read() ?? '').split(',').map(getDBColInt)
  if (broughtUser === userId && !store.sidebar.curShareUserId) store.tooggleCurShareUserId(sharer)
}

const creditSharer = clsCall('saveShareUserId', {
  cls: 'main_shareLog',
  action: 'saveShareLog',
  label: '保存分享人ID',
  before: ['shareUserId', 'userId'],
  role: byItself,
  answer: wholeBody<object>(),
})
/**
 * Credits the user who shared the link. A failure is tried again at once, three times. Answers whether it is done: what the server doesn't
 * answer waits for the next start, what it refuses is given up.
 */
export async function saveShareUserId(userId: number, shareUserId: number, url: string): Promise<boolean> {
  if (shareUserId <= 0 || shareUserId === store.sidebar.curShareUserId) return true
  setErrorLogMsg(`saveShareUserId分享人保存：当前用户：${userId} 推荐用户：${shareUserId}`, url, false)

  let isRefused = false
  for (let attempt = 0; attempt <= 3; attempt++) {
    const { failure } = await ask(creditSharer, { shareUserId, userId, url })
    isRefused = failure?.refused === true
    if (failure) continue
    store.tooggleCurShareUserId(shareUserId)
    kept.sharer.write(`${userId},${shareUserId}`)
    forgetSharer(shareUserId)
    return true
  }
  if (isRefused) forgetSharer(shareUserId)
  return false
}
/** Unless it is a certain one, and another link has been opened meanwhile. */
function forgetSharer(sharer?: number) {
  if (sharer !== undefined && getDBColInt(kept.shareSaveUserId.read()) !== sharer) return
  kept.shareSaveUserId.write('0')
  kept.shareSaveUserIdUrl.write('')
}

/** Whoever shared the link that brought the visitor is credited as soon as he is a user. After a failure the next start tries again. */
let crediting: Promise<void> | undefined
export const creditNotedSharer = (userId: number) => (crediting ??= credit(userId).finally(() => (crediting = undefined)))

/** Whose link was opened last, until the server has heard of it. */
export const getNotedSharer = () => getDBColInt(kept.shareSaveUserId.read())

async function credit(userId: number): Promise<void> {
  const sharer = getNotedSharer()
  if (sharer <= 0) return
  const isDone = sharer === userId || (await saveShareUserId(userId, sharer, kept.shareSaveUserIdUrl.read() ?? ''))
  if (isDone) forgetSharer(sharer)
  if (getNotedSharer() !== sharer) return credit(userId)
}

/** Whose link has brought the user, as far as this phone knows, also while the server is still told so. Never himself. */
export function getKnownSharer(): number {
  const { curUserId, curShareUserId } = store.sidebar
  return [getNotedSharer(), curShareUserId].find(sharer => sharer > 0 && sharer !== curUserId) ?? 0
}
