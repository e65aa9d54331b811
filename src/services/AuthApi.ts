import type { RestResponse } from '@/core/requestApi'
import { requestClient, resetIsLoggingOut, type Role } from '@/core/requestClient'
import { encryptByMD5 } from '@/core/signing'
import type { TokenInfo } from '@/core/store'
import type { CompanyRecord } from './shop'

/** The logins. Each call resolves with the body: whether it grants what was asked, `isGranted` tells. */

export interface LoginData {
  tokenInfo?: TokenInfo
  user?: { id: number; mobile?: string; username?: string; companyId?: number }
  /** The shop of a merchant. */
  company?: Partial<CompanyRecord> & { leadingTel?: string }
}
type Login = RestResponse<LoginData | null>

export const isGranted = <Data>(body: RestResponse<Data | null | undefined>): body is RestResponse<Data> =>
  Number(body?.code) >= 0 && Number(body.code) !== 500 && Boolean(body.data)

export const loginByPhone = (record: { phone: string; code: string }) =>
  requestClient<Login>({ url: 'spell/auth/login-by-phone', method: 'POST', data: new URLSearchParams(record) })

/** Takes the password as it was typed; only its digest travels. */
export const loginByAccount = ({ username, password }: { username: string; password: string }, role: Role = 'merchant') =>
  requestClient<Login>({
    url: 'spell/auth/login-by-account',
    method: 'POST',
    data: new URLSearchParams({ username, password: encryptByMD5(password) }),
    role,
  })

export interface ThirdPartyLogin {
  group: 'wechat'
  thirdPartyType: 'app'
  /** What the outside service gave for the user's consent. */
  code: string
  appid: string
  grantType: 'authorization_code'
  loginType: 3
}
export const userThirdPartyLogin = (record: ThirdPartyLogin) =>
  requestClient<Login>({ url: 'spell/auth/userLogin', method: 'POST', data: record })

/** How an authorisation by WeChat is to begin: the address to open, and the state that has to come back. */
export const getAuthParam = (params: { group: 'wechat'; thirdPartyType: 'app' | 'h5' }) =>
  requestClient<RestResponse<{ appId: string; requestUrl: string; state: string } | null>>({
    url: 'spell/auth/auth-param',
    method: 'GET',
    params,
  })

/** By the phone's own number, which its network has confirmed. */
export const loginByOneClick = (record: { token: string; accessToken: string }) =>
  requestClient<RestResponse<{ tokenInfo?: TokenInfo; data?: { id: number; mobile?: string } } | null>>({
    url: 'spell/wy',
    method: 'POST',
    params: { ...record, companyId: -7 },
  })

/** The user of a WeChat login that was waiting for him. */
export const getUserIdByBindId = (record: { bId: number; companyId: number }) =>
  requestClient<RestResponse<number | null>>({ url: 'spell/wx', method: 'POST', data: record })

export const getUserOpenId = (params: { userId: number; loginType: string }) =>
  requestClient<RestResponse<{ openId?: string } | null>>({ url: 'spell/auth/getUserOpenId', method: 'GET', params })

/** After a login: the way to the login page, if one was about to begin, is given up. */
export const resetUserLoggingOut = () => resetIsLoggingOut('personal')
export const resetRoleLoggingOut = (role: Role) => resetIsLoggingOut(role)
