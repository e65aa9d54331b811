import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { goInstead, goTo } from './navigation'
import { replace, router } from './router'
import { kept } from './storage'
import { getDBColInt, getDBColStr, myTrim } from './values'

/** An address is kept as place, name and house number with "%|%" between them. */
export const getFullAddress = (address: string | null | undefined) => myTrim(address).replaceAll('%|%', '')

/** Without what stands before the number: "86 13800138000". */
export function getMobile(mobile: string | null | undefined): string {
  const [first, second] = myTrim(mobile).split(/\s+/)
  return second ?? first
}

/**
 * Pages that need an address open an address book with their own query and a `tag`. They get that query back, with the address in it.
 * False when no page has asked.
 */
export function answerWithAddress(
  { tag, ...query }: LocationQuery,
  id: number,
  chosen?: { name: string; mobile: string; area: string; address: string },
): boolean {
  const asking = getDBColInt(tag)
  const name = ['', 'toddxq', getDBColStr(query.srcp), 'zhongjiangxq'][asking]
  if (!name || !router.hasRoute(name)) return false
  const details = chosen && {
    adn: encodeURIComponent(chosen.name),
    adm: encodeURIComponent(chosen.mobile),
    add: encodeURIComponent(`${chosen.area} ${getFullAddress(chosen.address)}`),
  }
  const answer = asking === 3 ? { lt: 1, adid: id, ...details } : { addrid: id, ...(asking === 1 && { tag: 3 }) }
  void replace({ name, query: { ...query, ...answer } })
  return true
}

/** Opens the address editor. To the checkout `gotoBackOrderPage` brings back what was done there. */
export function gotoAddrEdit(addrId: number, companyId: number, fromOrder: number, orderQuery?: LocationQueryRaw | null) {
  const { addrid, chgaddr, chgaid, ...order } = orderQuery ?? {}
  if (fromOrder === 1 && orderQuery) kept.orderOfAddress.write(order)
  else kept.orderOfAddress.remove()
  return goTo('/myAddrEdit', { id: addrId, cid: companyId }, true)
}

/** Returns to the checkout with the address that was edited: a new one is chosen at once. False when nobody came from there. */
export function gotoBackOrderPage(addrId: number): boolean {
  const order = kept.orderOfAddress.read()
  if (!order) return false
  kept.orderOfAddress.remove()
  const edited = getDBColInt(kept.addressChange.read()) === 1 ? { addrid: addrId } : { chgaddr: 1, chgaid: addrId }
  void goInstead('/toddxq', { ...order, tag: 3, ...edited })
  return true
}
