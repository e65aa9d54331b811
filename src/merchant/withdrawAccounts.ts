import { askAlipay, hasAlipayLogin } from '@/platform/alipay'
import { askWechat, hasWechatLogin } from '@/platform/wechat'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import { PhoneProof } from '@/services/terms'

/** Where a shop's money goes: its merchant's ids at WeChat and Alipay, empty while there is none. */
export type BoundAccounts = Record<(typeof accountFields)[number], string>
export const accountFields = ['wxWithdrawClientUserId', 'alipayWithdrawClientUserId'] as const

/** Nothing is bound, and the merchant hears why. What is logged names neither code nor token. */
function undone(words: string, step: string) {
  toast(words)
  setErrorLogMsg(words, step, false)
}

async function findInWechat() {
  const words = '获取微信授权信息失败！'
  const consent = await askWechat()
  if (typeof consent !== 'object') return undone(words, consent)
  const { data, failure } = await ask(AppCommon.getWXToken, { code: consent.code })
  return failure ? undone(words, failure.message) : data.openid
}
async function findInAlipay() {
  const words = '获取支付宝授权信息失败！'
  const { data, failure } = await ask(AppCommon.alipayAuthInfo)
  if (!data?.auth) return undone(words, failure?.message ?? 'no request')
  const user = await askAlipay(data.auth)
  return typeof user === 'object' && 'userId' in user ? user.userId : undone(words, user === 'absent' ? user : user.failed)
}

/** `type` says to the check of the phone what it is for. */
export const payees = [
  { name: '微信', way: 'wx', type: PhoneProof.wechat, field: accountFields[0], isHere: hasWechatLogin, find: findInWechat },
  { name: '支付宝', way: 'zfb', type: PhoneProof.alipay, field: accountFields[1], isHere: hasAlipayLogin, find: findInAlipay },
] as const
