import { findTableBill } from '@/components/ordering/payLaterOrder'
import { toastFailure } from '@/core/ask'
import { goTo } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import { toast } from '@/core/toast'
import { hasTable, type Storefront } from './page'

/** A guest who sits down at a table with an open bill sees that first. Answers whether there is one. */
export async function openTableBill({ visit, curCompanyId, curTableNo }: Storefront): Promise<boolean> {
  const { data: bill, failure } = await visit.whileShown(findTableBill(curCompanyId, curTableNo))
  if (failure) toastFailure(failure, '查询已有订单信息失败！')
  if (!bill) return false
  void goTo('/toddxq', { payno: bill.payNo })
  return true
}

/**
 * Answers whether the guest still has the table that he sees. While he reads the menu he keeps it. After a long pause he keeps it only if
 * a bill that he has ordered on is still open; else he has to scan the table again, or his order would not get there.
 */
export async function keepTable(page: Storefront): Promise<Outcome<boolean>> {
  const { curCompanyId: shopId, curTableNo: seen } = page
  // The user can also have chosen a table on another page.
  const known = getCurrentTableNo(shopId)
  // Only a table that he sits at can be given to others, not one that he has still to choose.
  if (!known && hasTable(page)) {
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
  if (curUserId <= 0) return { data: false }
  const { data: bill, failure } = await findTableBill(page.curCompanyId, page.curTableNo, curUserId)
  return failure ? { failure } : { data: bill !== undefined }
}
