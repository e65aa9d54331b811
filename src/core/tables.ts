import { getDateTimeAddTime, getDateTimeStr, getTimesByDateTime } from './dates'
import { kept } from './storage'
import { isInnerSys, store } from './store'
import { getDBColInt } from './values'

const timeText = (date: Date) => getDateTimeStr(date, '/', true)
const now = () => timeText(new Date())
/** NaN for a text that is no time: it is not "at most" anything, so what was kept with it has run out. */
const minutesSince = (time: string) => getTimesByDateTime(new Date(time), new Date(), 2)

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

/** The server also sends "0", and the placeholder for a table that is still to be chosen: neither is one. */
export const isTable = (tableNo: string) => !['', '0', store.sidebar.curSelTabNo].includes(tableNo)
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
