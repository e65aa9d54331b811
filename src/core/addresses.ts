import type { LocationQueryRaw } from 'vue-router'
import { gotoCommonPage, gotoSysCommonPage } from './navigation'
import { kept } from './storage'
import { getDBColInt, myTrim } from './values'

/** An address is kept as place, name and house number with "%|%" between them. */
export const getFullAddress = (address: string | null | undefined) => myTrim(address).replaceAll('%|%', '')

/** Without what stands before the number: "86 13800138000". */
export function getMobile(mobile: string | null | undefined): string {
  const [first, second] = myTrim(mobile).split(/\s+/)
  return second ?? first
}

/** Opens the address editor. From the checkout it takes that page's place; `gotoBackOrderPage` brings the order back. */
export function gotoAddrEdit(addrId: number, companyId: number, fromOrder: number, orderQuery?: LocationQueryRaw | null) {
  const query = { id: addrId, cid: companyId }
  if (fromOrder !== 1 || !orderQuery) {
    kept.orderOfAddress.remove()
    return gotoCommonPage(null, '/myAddrEdit', query, true)
  }
  const { addrid: _addrid, chgaddr: _chgaddr, chgaid: _chgaid, ...order } = orderQuery
  kept.orderOfAddress.write(order)
  return gotoSysCommonPage(null, '/myAddrEdit', query, 1, true)
}

/** Returns to the checkout with the address that was edited: a new one is chosen at once. False when nobody came from there. */
export function gotoBackOrderPage(addrId: number): boolean {
  const order = kept.orderOfAddress.read()
  if (!order) return false
  kept.orderOfAddress.remove()
  const edited = getDBColInt(kept.addressChange.read()) === 1 ? { addrid: addrId } : { chgaddr: 1, chgaid: addrId }
  void gotoSysCommonPage(null, '/toddxq', { ...order, tag: 3, ...edited }, 1, true)
  return true
}
