import { clsCall, dataOf, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'

/** Has a code sent to a mobile number. Unlike all others this operation calls success 1. `pmap` are the codes of the day. */
export const sendSMSCode = clsCall('sendSMSCode', {
  cls: 'main_user',
  action: 'sendCode',
  label: '发送短信验证码',
  before: ['companyId', 'mobile'],
  success: code => code === 1,
  answer: dataOf<{ pmap?: unknown[] } | null>(),
})
export const sendMobileValidCode = ownCall('sendMobileValidCode', (companyId: number, mobile: string) =>
  ask(sendSMSCode, { companyId, mobile }),
)
