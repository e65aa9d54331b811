import type { MemberProfile } from '@/services/member'
import { type AnswerOf, answerOf, callBack, clsCall, type Page, wholeBody } from './answer'
import { setErrorLogMsg } from './errorLog'
import type { Extra } from './query'
import { getCommonRestAPI, type RestResponse } from './requestApi'
import { kept } from './storage'
import { store } from './store'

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
  shareuser: unknown
  /** The outside logins that are bound to the account. */
  userloginList: unknown[]
  wxgghopenid: string
  /** 1 for an account in use. */
  deleteStatus: number
}
/** A success can come without a user: nobody fits. */
export interface UserBody {
  rspCode?: number | string
  rspMsg?: string
  data?: Partial<UserRow> | null
}

const userDetail = clsCall('getUserInfo', {
  cls: 'main_user',
  action: 'userDetail',
  label: '获取用户信息',
  before: ['id'],
  answer: wholeBody<UserBody>(),
})
export const getUserInfo = (page: Page<'dowithGetUserInfo', UserBody> | null, userId: number, tag: number) =>
  userDetail(page, userId, '', tag)

const userBySearch = clsCall('getUserInfo2', {
  cls: 'main_user',
  action: 'getchongzhiuser',
  label: '获取用户信息',
  before: ['searchkey'],
  answer: wholeBody<UserBody>(),
})
/** Finds the user a recharge is made for, by id or mobile number. */
export const getUserInfo2 = (page: Page<'dowithGetUserInfo2', UserBody> | null, searchKey: string, tag: number) =>
  userBySearch(page, searchKey, '', tag)

export const saveCurrentUserInfo = clsCall('saveCurrentUserInfo', {
  cls: 'main_user',
  action: 'saveUserInfo',
  label: '保存用户信息',
  before: ['userId'],
  answer: wholeBody<UserBody>(),
})
const saveField = clsCall('saveCurrentUserSingleInfo', {
  cls: 'main_user',
  action: 'modUserNS',
  label: '保存用户信息',
  before: ['userId'],
  answer: wholeBody<UserBody>(),
})
type SavedField = [...AnswerOf<typeof saveField>, field: string]
/** Saves one field of the profile. The page gets the field's name back behind the tag. */
export const saveCurrentUserSingleInfo = (
  page: { dowithSaveCurrentUserSingleInfo: (...answer: SavedField) => unknown } | null,
  userId: number,
  extra: Extra,
  field: string,
  tag: number,
) =>
  saveField(
    { dowithSaveCurrentUserSingleInfo: (...answer) => callBack(page, 'dowithSaveCurrentUserSingleInfo', ...answer, field) },
    userId,
    extra,
    tag,
  )

export const cancelUserInfo = clsCall('cancelUserInfo', {
  cls: 'main_user',
  action: 'deleteStatusUser',
  label: '保存用户信息',
  before: ['userId'],
  answer: wholeBody<object>(),
})

/** The user's record as a member, whatever shops he holds cards of. */
export const getMbrInfo = (userId: number) =>
  getCommonRestAPI<RestResponse<MemberProfile | null>>('获取会员信息', 'member/selectByUserId', { userId })

export const isInnerTest = (mobile: string) => store.sidebar.inTestPhoneList.includes(mobile)

/** The consumer logs out; merchant and platform stay as they are. */
export const dowithCommonClearCurrentUserInfo = () => store.toggleUserOutLogin()

// ---- Who shared the link that brought the user ----

const sharer = clsCall('getShareUserId', {
  cls: 'main_shareLog',
  action: 'getShareLog',
  label: '获取分享人ID',
  answer: wholeBody<{ data?: { shareUserId?: number } | null }>(),
})
export const getShareUserId = (page: Parameters<typeof sharer>[0], userId: number, extra: string, tag: number) =>
  sharer(page, `${extra}&userId=${userId}`, tag)

const creditSharer = clsCall('saveShareUserId', {
  cls: 'main_shareLog',
  action: 'saveShareLog',
  label: '保存分享人ID',
  before: ['shareUserId', 'userId'],
  answer: wholeBody<object>(),
})
type SharerPage = Partial<Page<'dowithSaveShareUserId', object>> & { curShareUserId?: number }

/** Credits the user who shared the link. A failure is tried again at once, until `attempt` has reached `maxAttempts`. */
export async function saveShareUserId(
  page: SharerPage | null,
  userId: number,
  shareUserId: number,
  extra: Extra,
  tag: number,
  attempt: number,
  maxAttempts: number,
) {
  if (shareUserId <= 0 || shareUserId === store.sidebar.curShareUserId) return
  setErrorLogMsg(`saveShareUserId分享人保存：当前用户：${userId} 推荐用户：${shareUserId}`, extra, false)

  let answer = await answerOf(creditSharer, shareUserId, userId, extra, tag)
  for (; answer[1] !== 1 && attempt < maxAttempts; attempt++) answer = await answerOf(creditSharer, shareUserId, userId, extra, tag)
  if (answer[1] === 1) {
    if (page) page.curShareUserId = shareUserId
    store.tooggleCurShareUserId(shareUserId)
    kept.shareSaveUserId.write('0')
    kept.shareSaveUserIdUrl.write('')
  }
  callBack(page, 'dowithSaveShareUserId', ...answer)
}
