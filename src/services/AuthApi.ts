import { dataOf, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { resetIsLoggingOut, type Role } from '@/core/requestClient'
import { encryptByMD5 } from '@/core/signing'
import type { TokenInfo } from '@/core/store'
import type { CompanyRecord } from './shop'

/** The logins. The server can agree and still have nobody to log in: then there is no `user`. */

export interface LoginData {
  tokenInfo?: TokenInfo
  user?: { id: number; mobile?: string; username?: string; companyId?: number }
  /** The shop of a merchant. */
  company?: Partial<CompanyRecord> & { leadingTel?: string }
}
const granted = (code: number) => code >= 0 && code !== 500
const login = { label: '登录', success: granted, answer: ({ data }: { data: LoginData | null }) => data ?? {} }

export const loginByPhone = restCall('loginByPhone', {
  path: 'auth/login-by-phone',
  form: true,
  record: sent<{ phone: string; code: string }>(),
  ...login,
})

interface Account {
  username: string
  password: string
}
const byAccount = { path: 'auth/login-by-account', form: true, record: sent<Account>(), ...login } as const
const merchantLogin = restCall('loginByAccount', { ...byAccount, role: 'merchant' })
const platformLogin = restCall('loginByAccount', { ...byAccount, role: 'platform' })
/** Takes the password as it was typed; only its digest travels. */
export const loginByAccount = ownCall('loginByAccount', ({ username, password }: Account, role: Role = 'merchant') =>
  ask(role === 'platform' ? platformLogin : merchantLogin, { username, password: encryptByMD5(password) }),
)

export interface ThirdPartyLogin {
  group: 'wechat'
  thirdPartyType: 'app'
  /** What the outside service gave for the user's consent. */
  code: string
  appid: string
  grantType: 'authorization_code'
  loginType: 3
}
export const userThirdPartyLogin = restCall('userThirdPartyLogin', {
  path: 'auth/userLogin',
  record: sent<ThirdPartyLogin>(),
  ...login,
})

/** How an authorisation by WeChat (`group` wechat, `thirdPartyType` app or h5) is to begin: the address to open, and the state that has to come back. */
export const getAuthParam = restCall('getAuthParam', {
  path: 'auth/auth-param',
  label: '获取登录参数',
  success: granted,
  answer: dataOf<{ appId: string; requestUrl: string; state: string } | null>(),
})

/** By the phone's own number, which its network has confirmed: `token` and `accessToken` say so. */
export const loginByOneClick = restCall('loginByOneClick', {
  path: 'wy',
  method: 'POST',
  label: '一键登录',
  success: granted,
  answer: ({ data }: { data: { tokenInfo?: TokenInfo; data?: { id: number; mobile?: string } } | null }): LoginData => ({
    tokenInfo: data?.tokenInfo,
    user: data?.data,
  }),
})

/** The user of a WeChat login that was waiting for him. */
export const getUserIdByBindId = restCall('getUserIdByBindId', {
  path: 'wx',
  label: '微信登录',
  record: sent<{ bId: number; companyId: number }>(),
  success: granted,
  answer: dataOf<number | null>(),
})

/** Of the user `userId`, for the `loginType`. */
export const getUserOpenId = restCall('getUserOpenId', {
  path: 'auth/getUserOpenId',
  label: '获取用户OpenId',
  success: granted,
  answer: dataOf<{ openId?: string } | null>(),
})

/** After a login: the way to the login page, if one was about to begin, is given up. */
export const resetUserLoggingOut = () => resetIsLoggingOut('personal')
export const resetRoleLoggingOut = (role: Role) => resetIsLoggingOut(role)
