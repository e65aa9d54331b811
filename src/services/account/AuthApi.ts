import { broughtData, dataOf, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { resetIsLoggingOut, type Role } from '@/core/requestClient'
import { encryptByMD5 } from '@/core/signing'
import type { AccountInfo, TokenInfo } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, headPicture, type RawRow } from '../rows'

/** The logins. The server can agree and still have nobody to log in: then there is no `user`. */

export interface LoginData {
  tokenInfo?: TokenInfo
  user?: { id: number; mobile?: string }
}
const login = { label: '登录', success: broughtData, answer: ({ data }: { data: LoginData | null }) => data ?? {} }

export const loginByPhone = restCall('loginByPhone', {
  path: 'auth/login-by-phone',
  form: true,
  record: sent<{ phone: string; code: string }>(),
  ...login,
})

interface AccountLogin {
  tokenInfo?: TokenInfo
  /** Without an id the server knows nobody of this name and password. */
  account: AccountInfo
}
/** An account with its shop; the platform's has none. */
function accountOf({ user, company }: { user?: RawRow; company?: RawRow }): AccountInfo {
  const id = getDBColInt(user?.id)
  return {
    id,
    userId: id,
    companyId: getDBColInt(user?.companyId),
    username: getDBColStr(user?.username),
    ...fields(company ?? {}, ['companyName', 'leadingTel', 'alipayWithdrawClientUserId', 'wxWithdrawClientUserId'], getDBColStr),
    ...fields(company ?? {}, ['takeOutSwitch', 'posSwitch', 'shopType'], getDBColInt),
    companyLogo: headPicture(company?.companyLogo),
  }
}

interface Account {
  username: string
  password: string
}
const byAccount = {
  path: 'auth/login-by-account',
  label: '登录',
  form: true,
  record: sent<Account>(),
  success: broughtData,
  answer: ({ data }: { data: { tokenInfo?: TokenInfo; user?: RawRow; company?: RawRow } | null }): AccountLogin => ({
    tokenInfo: data?.tokenInfo,
    account: accountOf(data ?? {}),
  }),
} as const
const merchantLogin = restCall('loginByAccount', { ...byAccount, role: 'merchant' })
const platformLogin = restCall('loginByAccount', { ...byAccount, role: 'platform' })
/** Takes the password as it was typed. Only its digest travels, which later requests of the account need again. */
export const loginByAccount = ownCall('loginByAccount', async (typed: Account, role: Role = 'merchant'): Promise<Outcome<AccountLogin>> => {
  const password = encryptByMD5(typed.password)
  const answer = await ask(role === 'platform' ? platformLogin : merchantLogin, { username: typed.username, password })
  if (answer.data) answer.data.account.password = password
  return answer
})

interface ThirdPartyLogin {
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
  success: broughtData,
  answer: dataOf<{ appId: string; requestUrl: string; state: string } | null>(),
})

/** By the phone's own number, which its network has confirmed: `token` and `accessToken` say so. */
export const loginByOneClick = restCall('loginByOneClick', {
  path: 'wy',
  method: 'POST',
  label: '一键登录',
  success: broughtData,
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
  success: broughtData,
  answer: ({ data }: { data: unknown }) => getDBColInt(data),
})

/** Of the user `userId`, for the `loginType`. */
export const getUserOpenId = restCall('getUserOpenId', {
  path: 'auth/getUserOpenId',
  label: '获取用户OpenId',
  success: broughtData,
  answer: dataOf<{ openId?: string } | null>(),
})

/** After a login: the way to the login page, if one was about to begin, is given up. */
export const resetUserLoggingOut = () => resetIsLoggingOut('personal')
export const resetRoleLoggingOut = (role: Role) => resetIsLoggingOut(role)
