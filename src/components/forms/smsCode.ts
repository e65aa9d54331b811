import { reactive } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'

/** Whether an SMS can be sent to the number: mainland mobiles only. */
export const isMobileNumber = (phone: string) => /^1\d{10}$/.test(phone)

/** When a number may get its next code, in ms since 1970. */
const nextCode = reactive(new Map<string, number>())
export const nextCodeAt = (phone: string) => nextCode.get(phone) ?? 0
/** The last code was used: the number may get the next one at once. */
export const allowNextCode = (phone: string) => void nextCode.delete(phone)

/** The day on which a number got as many codes as a day allows. */
const fullDay = new Map<string, string>()
const codesPerDay = 20
const today = () => new Date().toDateString()

/** Has a code sent to the number, or tells the user why there is none. */
export async function sendSmsValidCode(phone: string): Promise<boolean> {
  if (fullDay.get(phone) === today()) {
    toast('超过今日发送验证码次数限制，请明天再试')
    return false
  }
  nextCode.set(phone, Date.now() + 60_000)
  const isSent = await send(phone)
  if (!isSent) nextCode.delete(phone)
  return isSent
}

async function send(mobile: string): Promise<boolean> {
  const { data, failure } = await ask(AppCommon.sendSMSCode, { companyId: -7, mobile })
  if ((data?.pmap?.length ?? 0) >= codesPerDay) fullDay.set(mobile, today())
  // When no answer came the request client has told the user.
  if (failure?.refused) toastFailure(failure, '获取验证码失败！')
  return !failure
}
