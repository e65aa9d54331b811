import { getDeviceType } from '@/platform/device'
import { getClientExtIP } from '@/platform/publicIP'
import { settings } from '@/settings'
import { answerOf, callBack, clsCall, dataOf, type Page, wholeBody } from './answer'
import type { Extra } from './query'
import { store } from './store'
import { getDBColInt } from './values'

/** 2 on an Apple device, 1 on any other. */
export const getCurSysType = () => (getDeviceType().isIphone ? 2 : 1)

const seenAddress = clsCall('seenAddress', {
  cls: 'main_user',
  action: 'getIpAddress',
  label: '获取前端IP',
  answer: dataOf<{ ip?: string } | null>(),
})
/** Learns the client's address as the application server sees it. */
export async function getClientIP() {
  const [data] = await answerOf(seenAddress, '', 0)
  if (data?.ip) store.toggleUSERIP(data.ip)
}

const recordVisit = clsCall('onlineRecordUserInfo', {
  cls: 'main_user',
  action: 'updateUserLastLoginTime',
  label: '在线用户登记',
  before: ['userId'],
  answer: wholeBody<object>(),
})
export async function onlineRecordUserInfo(
  page: Page<'dowithOnlineRecordUserInfo', object> | null,
  userId: number,
  extra: Extra,
  tag: number,
) {
  const answer = await answerOf(recordVisit, userId, extra, tag)
  if (answer[1] === 1) store.toggleOnlineVisiter(userId)
  callBack(page, 'dowithOnlineRecordUserInfo', ...answer)
}

function recordAt(shopId: number, userId: number) {
  const visit = { allIp: store.sidebar.ip, shopId: shopId > 0 ? shopId : undefined, type: getCurSysType() }
  if (userId > 0) void onlineRecordUserInfo(null, userId, visit, 0)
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
