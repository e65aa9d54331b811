import { clsCall } from './answer'
import { ask } from './ask'
import { getDateTimeAddTime, getDateTimeStr, getTimesByDateTime } from './dates'
import { saveDBError } from './errorLog'
import { setRedisInfo } from './serverCache'
import { kept } from './storage'
import { isInnerSys, store } from './store'
import { getDBColInt } from './values'

const timeText = (date: Date) => getDateTimeStr(date, '/', true)
const now = () => timeText(new Date())
/** NaN for a text that is no time: it is not "at most" anything, so what was kept with it has run out. */
const minutesSince = (time: string) => getTimesByDateTime(new Date(time), new Date(), 2)
const secondsSince = (time: string) => getTimesByDateTime(new Date(time), new Date(), 3)

// ---- What was scanned in a shop, for half an hour ----

/** A table that the guest typed himself can have a comma in its name. */
function remembered(text: string | null, companyIds: number[]): string {
  const [, companyId, value = '', time = ''] = /^([^,]*),(.*),([^,]*)$/.exec(text ?? '') ?? []
  return companyIds.includes(getDBColInt(companyId)) && minutesSince(time) <= store.sidebar.tableNoCacheTime ? value : ''
}

export const setCurrentTableNo = (companyId: number, tableNo: string) => kept.tableNo.write(`${companyId},${tableNo},${now()}`)
export const getCurrentTableNo = (companyId: number) => remembered(kept.tableNo.read(), [companyId])

/** A code that serves several shops is kept for -9 until one is chosen. */
export const setCurrentShopInvCode = (companyId: number, code: string) => kept.shopInvCode.write(`${companyId},${code},${now()}`)
export const getCurrentShopInvCode = (companyId: number) => remembered(kept.shopInvCode.read(), [companyId, -9])

/** Another scan begins: the former table and invitation no longer count, nor that the guest didn't want to log in for them. */
export function scanShopRemoveCache() {
  kept.guestAt.remove()
  kept.shopInvCode.remove()
  kept.tableNo.remove()
}

/** The table of a visitor. With `rewTableSwitch` 1 the shop lets the invited order at a table, also at one that is still to be chosen. */
export function setShopInvCodeTableNo(companyId: number, shopInvCode: string, tableNo: string, rewTableSwitch: number): string {
  if (!shopInvCode || rewTableSwitch !== 1) return tableNo
  const table = tableNo || getCurrentTableNo(companyId) || store.sidebar.curSelTabNo
  setCurrentTableNo(companyId, table)
  return table
}

export const getFullTableNo = (tableNo: string) => (!tableNo || tableNo.includes('桌') ? tableNo : `${tableNo}桌`)

/** Remembers how many eat at a table, so that they are not asked again with their next order. */
export function setTableNoOrder(companyId: number, tableNo: string, payNo: string, personCnt: number, orderTime: Date) {
  const until = getDateTimeAddTime(orderTime, isInnerSys() ? 10 : 120, 2)
  kept.tableNoOrder.write([companyId, tableNo, payNo, timeText(until), personCnt].join())
}
export function getTableNoOrder(companyId: number, tableNo: string) {
  const [, shop, table, until = '', count] = /^([^,]*),(.*),[^,]*,([^,]*),([^,]*)$/.exec(kept.tableNoOrder.read() ?? '') ?? []
  return { personCnt: getDBColInt(count), haveCache: getDBColInt(shop) === companyId && table === tableNo && new Date(until) > new Date() }
}

// ---- A bill that is paid after the meal is paid by one guest at a time ----

export interface LPOrderLock {
  /** 1 while somebody pays. */
  isLock: number
  userId: number
  key: string
  setDate: string
}
const lockKey = (payNo: string) => `qzv-locklporder-${payNo}`

function writeLock(isLock: number, payNo: string, userId: number, seconds: number) {
  const lock: LPOrderLock = { isLock, userId, key: lockKey(payNo), setDate: now() }
  void ask(setRedisInfo, { key: lock.key, time: seconds, value: JSON.stringify(lock) })
}
export const lockLPOrder = (payNo: string, userId: number, seconds: number) => writeLock(1, payNo, userId, seconds)
export const unLockLPOrder = (payNo: string, userId: number, seconds: number) => writeLock(0, payNo, userId, seconds)

/** A lock holds for 30 seconds, and only against others. */
export function getLockLPOrderStat(payNo: string, userId: number, lock: LPOrderLock | null) {
  if (lock?.key !== lockKey(payNo)) return { isLock: 0, userId: 0 }
  const holds = secondsSince(lock.setDate) <= 30 && Number(lock.userId) !== Number(userId)
  return { isLock: holds ? lock.isLock : 0, userId: lock.userId }
}

// ---- Payments ----

/** An iPhone comes back from the payment app without a word: for 20 minutes the order is asked about instead of being paid again. */
export function setIOSPayCache(payNo: string) {
  const text = `${payNo},${now()}`
  kept.iosPay.write(text)
  saveDBError(`setIOSPayCache：${text}`, `用户ID：${store.sidebar.curUserId}`)
}
export function checkIOSPayCache(payNo: string): boolean {
  const text = kept.iosPay.read() ?? ''
  const [paying, time = ''] = text.split(',')
  const isPaying = payNo !== '' && paying.trim() === payNo && minutesSince(time) <= 20
  saveDBError(`checkIOSPayCache：${payNo}，${text}，${isPaying}`, `用户ID：${store.sidebar.curUserId}`)
  return isPaying
}

/** Who is paid for the orders of a shop in a WeChat application. The server spells the field so. */
const findShoppingMallSource = clsCall('findShoppingMallSource', {
  cls: 'shoppingSource_shoppingSource',
  action: 'findShoppingMallSource',
  label: '获取收款主体',
  before: ['sm_companyId', 'wx_appId'],
  answer: ({ data }: { data: { soruceId?: unknown } | null }) => getDBColInt(data?.soruceId),
})
/** Whom payments go to. It stays 0 when the server does not say. */
export async function getPayMainObjID() {
  const { companyId, wxId } = store.sidebar
  const { data } = await ask(findShoppingMallSource, { sm_companyId: companyId, wx_appId: wxId })
  if (data !== undefined) store.togglePayMainObjId(data)
}
