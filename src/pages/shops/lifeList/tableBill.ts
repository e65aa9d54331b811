import { findTableBill } from '@/components/ordering/payLaterOrder'
import { goTo } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import { toast } from '@/core/toast'
import { hasTable, type Storefront } from './page'

/** A guest who sits down at a table with an open bill begins with that. Answers whether there is one. */
export async function openTableBill({ visit, curCompanyId, curTableNo }: Storefront): Promise<boolean> {
  const { data: bill } = await visit.whileShown(findTableBill(curCompanyId, curTableNo))
  if (!bill) return false
  void goTo('/toddxq', { payno: bill.payNo })
  return true
}

/**
 * Who reads the menu keeps his table. Who has put his phone away for long keeps it as long as the bill that he has ordered on is open; else he
 * has to scan it again, since what he orders would not get there. Answers whether his table is the one that he sees.
 */
export async function keepTable(page: Storefront): Promise<Outcome<boolean>> {
  const { curCompanyId: shopId, curTableNo: seen } = page
  // Other pages let him choose one, too.
  const known = getCurrentTableNo(shopId)
  if (!known && seen) {
    const { data: isSeated, failure } = await isStillSeated(page)
    if (page.curCompanyId !== shopId || page.curTableNo !== seen) return { data: false }
    if (failure) return { failure }
    if (!isSeated) {
      page.curTableNo = ''
      toast('桌号已失效，请重新扫码')
      return { data: false }
    }
  }
  page.curTableNo = known || seen
  if (page.curTableNo) setCurrentTableNo(shopId, page.curTableNo)
  return { data: true }
}
async function isStillSeated(page: Storefront): Promise<Outcome<boolean>> {
  const { curUserId } = store.sidebar
  if (!hasTable(page) || curUserId <= 0) return { data: false }
  const { data: bill, failure } = await findTableBill(page.curCompanyId, page.curTableNo, curUserId)
  return failure ? { failure } : { data: bill !== undefined }
}
