import { answerOf } from '@/core/answer'
import { getCurrentUserInfo } from '@/core/currentUser'
import { checkInOnlineUser } from '@/core/online'
import { holdRefresh } from '@/core/refresh'
import type { RestResponse } from '@/core/requestApi'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { saveShareUserId } from '@/core/user'
import { isGranted, loginByOneClick, loginByPhone, type LoginData, resetUserLoggingOut, userThirdPartyLogin } from '@/services/AuthApi'

// Each way of logging in ends with the id of the user. With 0 the visitor has been told why there is none.

/** Makes a user the current one. */
export async function takeUpUser(id: number, refusal: string): Promise<number> {
  const [user] = await answerOf(getCurrentUserInfo, id)
  if (!user) toast(refusal)
  else if (user.mobile) kept.userMobile.write(user.mobile)
  return user?.id ?? 0
}

async function takeUpLogin(answer: RestResponse<LoginData | null>, refusal: string): Promise<number> {
  const { tokenInfo, user } = isGranted(answer) ? answer.data : {}
  if (tokenInfo) store.toggleIsCurToken(tokenInfo)
  if (user) {
    resetUserLoggingOut()
    return takeUpUser(user.id, refusal)
  }
  toast(answer.msg?.trim() || refusal)
  return 0
}

export async function loginBySmsCode(phone: string, code: string) {
  const userId = await takeUpLogin(await loginByPhone({ phone, code }), '用户验证失败！')
  // A number does not say whose WeChat shows this page. Whoever needs to know asks WeChat.
  if (userId) store.tooggleWXPublicOpenId('')
  return userId
}

export const oneTapFailed = '一键登录不成功, 请采用手机验证码的方式登录!'

export async function loginByPhoneNumber(confirmed: Parameters<typeof loginByOneClick>[0]) {
  const { data, ...answer } = await loginByOneClick(confirmed)
  return takeUpLogin({ ...answer, data: data && { tokenInfo: data.tokenInfo, user: data.data } }, oneTapFailed)
}

/** The code is WeChat's word that the user agrees; it was given to the application `appid`. */
export async function loginByWechat(code: string, appid: string) {
  const consent = { group: 'wechat', thirdPartyType: 'app', code, appid, grantType: 'authorization_code', loginType: 3 } as const
  return takeUpLogin(await userThirdPartyLogin(consent), '用户登录失败！')
}

/** What the platform wants to know once somebody has logged in: that he is here, and whose link brought him. */
export function reportLogin(userId: number, sharer: number) {
  setTimeout(checkInOnlineUser, 500, userId, 0)
  if (sharer !== userId) holdRefresh(saveShareUserId(null, userId, sharer, { url: kept.shareSaveUserIdUrl.read() ?? '' }, 0, 0, 3))
}
