import { kept } from '@/core/storage'
import { store } from '@/core/store'

const charges: Record<number, string> = { 0: '茶位费', 1: '纸巾' }
/** Shops sell their charges for tea (kind 0) and tissues (kind 1) as products of these names. */
export const isTeaSitesProduct = (productName: string, kind: number) => kind in charges && productName.includes(charges[kind])

/** The charges that an order of this shop still has to get, if there are any. */
export function getTmpTeaSiteCacheObj(shopId: number) {
  const orders = store.sidebar.isOpenTmpTeaSite ? kept.teaSiteOrders.read() : null
  return shopId && orders?.list?.length && Number(orders.id) === Number(shopId) ? orders : null
}
