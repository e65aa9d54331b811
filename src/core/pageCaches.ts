import { kept } from './storage'
import { type KeptRecords, type ShopPromotItem, store } from './store'
import { getDBColInt } from './values'

/** 1 tells a list that its detail page has changed something. */
export const setCommonRefreshTag = (tag: number) => kept.commonRefreshTag.write(String(tag))
export const getCommonRefreshTag = () => getDBColInt(kept.commonRefreshTag.read())

// ---- What the pages of one task hand to one another ----

interface Place<Value> {
  write(value: Value): void
  remove(): void
}
const keep = <Value>(place: Place<Value>, value: Value | null | undefined) => (value ? place.write(value) : place.remove())

export const setFinCacheMainData = (summary?: KeptRecords['fundSummary'] | null) => keep(kept.fundSummary, summary)
export const getFinCacheMainData = () => kept.fundSummary.read()

export const setMyShopPromotionList = (userId: number, shops?: ShopPromotItem[] | null) => keep(kept.shopPromotions(userId), shops)

/** The parts of a shop's product management: take-away and cash register only where the shop has them. */
export function setCurProductManageClassList(takeOutSwitch: number, posSwitch: number) {
  const isOpen: Record<number, boolean> = { 0: true, 1: Number(takeOutSwitch) === 1, 2: Number(posSwitch) === 1 }
  store.toggleCurProductManageClassList(store.sidebar.productManageClassList.filter(({ id }) => isOpen[id]))
}
