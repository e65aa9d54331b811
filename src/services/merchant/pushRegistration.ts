import { getJPushRegistrationId, hasPush } from '@/platform/push'
import { ask } from '@/core/ask'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { updateUserRid } from './SellerOrderNoticeApi'

/** The server sends a merchant's order notices to the phone that was last reported to it. */
export const setJPushRegistrationId = (id?: string) => kept.pushRegistrationId.write(id ?? '')
export const setJPushUserId = (userId?: number | string) => kept.pushUserId.write(String(userId ?? ''))
const getJPushUserId = () => kept.pushUserId.read() ?? ''

const interval = 60_000
let watch: ReturnType<typeof setInterval> | undefined

/** The push service may give the phone a new name at any time; from then on nothing arrives under the old one. */
export function startJPushRidWatch(userId?: number | string) {
  if (!userId) return
  endJPushRidWatch()
  let isReporting = false
  const look = async () => {
    if (isReporting || !store.sidebar.isOnLine) return
    isReporting = true
    const id = await reportChange(userId)
    // A merchant who has logged out in the meantime is forgotten already.
    if (id && watch === own) setJPushRegistrationId(id)
    isReporting = false
  }
  const own = setInterval(look, interval)
  watch = own
  return look
}
/** From now on this phone gets the order notices of a merchant, whoever it got them for before. */
export function ringForMerchant(userId: number) {
  if (!hasPush()) return
  setJPushRegistrationId('')
  setJPushUserId(userId)
  void startJPushRidWatch(userId)?.()
}
function endJPushRidWatch() {
  clearInterval(watch)
  watch = undefined
}

/** Answers the new name once the server has taken it. Otherwise the next round tries again. */
async function reportChange(userId: number | string): Promise<string | undefined> {
  const registrationId = await getJPushRegistrationId().catch(() => '')
  if (!registrationId || registrationId === kept.pushRegistrationId.read()) return
  const { failure } = await ask(updateUserRid, { registrationId, userId })
  if (!failure) return registrationId
  console.warn('推送注册上报失败:', failure.message)
}

export function clearJPushData() {
  endJPushRidWatch()
  kept.pushRegistrationId.remove()
  kept.pushUserId.remove()
}

/** From now on the server sends no merchant's notices to this phone. */
export function stopRinging() {
  const userId = getJPushUserId()
  if (userId) void ask(updateUserRid, { registrationId: '', userId })
  clearJPushData()
}
