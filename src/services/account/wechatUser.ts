import { clsCall, restCall, sent, wholeBody } from '@/core/answer'
import { GetWXAPI } from '@/core/requestApi'
import type { UserBody } from '@/core/user'

/** The server exchanges the code of an authorisation: it alone holds the secret that this takes. */
export const getWXToken = restCall('getWXToken', {
  path: 'auth/wx-access-token',
  label: '获取微信授权',
  record: sent<{ code: string }>(),
  answer({ data }: { data: { access_token: string; openid: string } | null }) {
    if (!data?.openid) throw new Error('WeChat has not said who the user is')
    return data
  },
})

/** An error comes like a user, but without his ids. */
export const getWXUser = (accessToken: string, openid: string) =>
  GetWXAPI<{ openid?: string; unionid?: string; nickname?: string; headimgurl?: string }>(
    `https://api.weixin.qq.com/sns/userinfo?${new URLSearchParams({ access_token: accessToken, openid })}`,
  )

/** Whether WeChat's user is one of ours, with `loginType` 3. */
export const checkWXAppLogin = clsCall('checkWXAppLogin', {
  cls: 'main_user',
  action: 'ckAppLogin',
  label: '获取用户信息',
  before: ['unionid'],
  answer: wholeBody<UserBody>(),
})
