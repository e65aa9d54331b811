import { findTableBill } from '@/components/ordering/payLaterOrder'
import { clearShopCarListByCompanyId } from '@/core/carts'
import { goTo } from '@/core/navigation'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import type { Storefront } from './page'

/** A guest who sits down at a table with an open bill begins with that. Answers whether there is one. */
export async function openTableBill({ visit, curCompanyId, curTableNo, selTAWType }: Storefront): Promise<boolean> {
  if (store.sidebar.curUserId <= 0) {
    kept.scanGotoShop.write('1')
    void goTo('/denglu')
    return true
  }
  const { data: bill } = await visit.whileShown(findTableBill(curCompanyId, curTableNo))
  if (!bill) return false
  clearShopCarListByCompanyId(null, store.sidebar.curUserId, curCompanyId, selTAWType)
  void goTo('/toddxq', { payno: bill.payNo })
  return true
}
