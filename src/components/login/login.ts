import type { OneClickToken } from '@/platform/oneTapLogin'
import { ask } from '@/core/ask'
import { getCurrentUserInfo } from '@/core/currentUser'
import type { Outcome } from '@/core/outcome'
import { kept } from '@/core/storage'
import { store, type TokenInfo } from '@/core/store'
import { toast } from '@/core/toast'
import type { LoginData } from '@/services/account/AuthApi'
import * as AppCommon from '@/services/AppCommon'

// Each way of logging in answers the id of the user. It is 0 when it has failed, and the visitor has been told why.

/** Makes a user the current one, with the token of his login if it has brought one. */
export async function takeUpUser(id: number, refusal: string, token?: TokenInfo): Promise<number> {
  const { data: user } = await ask(getCurrentUserInfo, id, token)
  if (!user) toast(refusal)
  else if (user.mobile) kept.userMobile.write(user.mobile)
  return user?.id ?? 0
}

async function takeUpLogin({ data, failure }: Outcome<LoginData>, refusal: string): Promise<number> {
  const { tokenInfo, user } = data ?? {}
  if (user) {
    AppCommon.resetUserLoggingOut()
    return takeUpUser(user.id, refusal, tokenInfo)
  }
  toast(failure?.message || refusal)
  return 0
}

export async function loginBySmsCode(phone: string, code: string) {
  const userId = await takeUpLogin(await ask(AppCommon.loginByPhone, { phone, code }), '用户验证失败！')
  // The WeChat account that shows this page can belong to somebody else. Code that needs it asks WeChat anew.
  if (userId) store.tooggleWXPublicOpenId('')
  return userId
}

export const oneTapFailed = '一键登录不成功, 请采用手机验证码的方式登录!'

export const loginByPhoneNumber = async ({ token, accessToken }: OneClickToken) =>
  takeUpLogin(await ask(AppCommon.loginByOneClick, { token, accessToken, companyId: -7 }), oneTapFailed)

/** The code is WeChat's proof that the user has agreed. It is valid for the application `appid`. */
export async function loginByWechat(code: string, appid: string) {
  const consent = { group: 'wechat', thirdPartyType: 'app', code, appid, grantType: 'authorization_code', loginType: 3 } as const
  return takeUpLogin(await ask(AppCommon.userThirdPartyLogin, consent), '用户登录失败！')
}

/** Tells the platform who is logged in. */
export { reportLogin } from '@/core/online'
