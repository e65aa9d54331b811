import { getDeviceType } from '@/platform/device'
import { getClientExtIP } from '@/platform/publicIP'
import { settings } from '@/settings'
import { clsCall, dataOf, ownCall, wholeBody } from './answer'
import { ask } from './ask'
import type { Value } from './query'
import { byItself } from './requestClient'
import { kept } from './storage'
import { store } from './store'
import { getDBColInt } from './values'

/** 2 on an Apple device, 1 on any other. */
export const getCurSysType = () => (getDeviceType().isIphone ? 2 : 1)

const seenAddress = clsCall('seenAddress', {
  cls: 'main_user',
  action: 'getIpAddress',
  label: '获取前端IP',
  role: byItself,
  answer: dataOf<{ ip?: string } | null>(),
})
/** Learns the client's address as the application server sees it. */
export async function getClientIP() {
  const { data } = await ask(seenAddress)
  if (data?.ip) store.toggleUSERIP(data.ip)
}

const recordVisit = clsCall('onlineRecordUserInfo', {
  cls: 'main_user',
  action: 'updateUserLastLoginTime',
  label: '在线用户登记',
  before: ['userId'],
  role: byItself,
  answer: wholeBody<object>(),
})
export const onlineRecordUserInfo = ownCall(
  'onlineRecordUserInfo',
  async (visit: { userId: number } & Readonly<Record<string, Value | undefined>>) => {
    const answer = await ask(recordVisit, visit)
    kept.unreportedLogin.remove()
    if (!answer.failure) store.toggleOnlineVisiter(visit.userId)
    return answer
  },
)

function recordAt(shopId: number, userId: number) {
  const visit = { allIp: store.sidebar.ip, shopId: shopId > 0 ? shopId : undefined, type: getCurSysType() }
  // He may have logged out meanwhile.
  if (userId > 0 && userId === store.sidebar.curUserId) void ask(onlineRecordUserInfo, { ...visit, userId })
}

/** Looks the client's address up and records the user as online. */
export async function getIPIFYClientExtIP(shopId: number) {
  const ip = await getClientExtIP(settings.publicIPService)
  if (ip) store.toggleUSERIP(ip)
  else await getClientIP()
  if (store.sidebar.ip) recordAt(shopId, getDBColInt(store.sidebar.userId))
}

/** Records the user as online a moment after a page was entered: `shopId` is the shop it shows, or 0. */
export function checkInOnlineUser(userId: number, shopId: number) {
  setTimeout(() => (store.sidebar.ip.trim() ? recordAt(shopId, userId) : void getIPIFYClientExtIP(shopId)), 1000)
}

/** Records a user who has just logged in. If the client starts afresh before that is done, it does so then. */
export function reportLogin(userId: number) {
  kept.unreportedLogin.write(String(userId))
  setTimeout(checkInOnlineUser, 500, userId, 0)
}
