import { findTableBill } from '@/components/ordering/payLaterOrder'
import { clearShopCarListByCompanyId } from '@/core/carts'
import { goTo } from '@/core/navigation'
import { store } from '@/core/store'
import type { Storefront } from './page'

/** A guest who sits down at a table with an open bill begins with that. Answers whether there is one. */
export async function openTableBill({ visit, curCompanyId, curTableNo, selTAWType }: Storefront): Promise<boolean> {
  const { data: bill } = await visit.whileShown(findTableBill(curCompanyId, curTableNo))
  if (!bill) return false
  clearShopCarListByCompanyId(null, store.sidebar.curUserId, curCompanyId, selTAWType)
  void goTo('/toddxq', { payno: bill.payNo })
  return true
}
