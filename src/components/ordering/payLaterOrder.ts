import { h, ref } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import { goTo } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { agreed } from '@/core/question'
import { router } from '@/core/router'
import { type PayLaterBasket, store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { OrderQueryRow } from '@/services/order/order'
import type { ShopTable } from '@/services/shops/shopDetails'
import { usePop } from '@/components/pops/pop'
import { setCurrentTableNo } from '@/core/tables'
import { reCalcuteTmpTeaSiteOrderAmount } from '@/services/order/teaSite'
import { GWType, OrderStatus, tableBill } from '@/services/terms'

/** The page of a shop where guests eat first and pay at the end. */
interface TablePage {
  curTableNo: string
  /** 1: the shop has tables. */
  tableSwitch: number
  /** 1: the shop asks for the number of guests. */
  isSetPersonCnt: number
}

/** Packages and coins (or coupons) for one yuan: each is paid by itself. */
const soldAlone = [GWType.package, GWType.coins]

/** The open bill of a table, if it has one. With a `userId` only a bill on which that user has ordered. */
export async function findTableBill(companyId: number, tablenum: string, userId = 0): Promise<Outcome<OrderQueryRow | undefined>> {
  const wanted = { status: OrderStatus.unpaid, odtype: tableBill, tablenum, companyId, ...(userId > 0 && { userId }) }
  const { data, failure } = await ask(AppCommon.getOrderList, wanted, { size: 3, index: 1 })
  if (failure) return { failure }
  const [bill] = data
  return { data: bill?.status === OrderStatus.unpaid && bill.payNo ? bill : undefined }
}

/** The shops to which a table's order is on its way. Until they answer its dishes still lie in the cart. */
const ordering = new Set<number>()
/** So many orders have gone out. What was chosen before the last one can be in the kitchen by now. */
let orders = 0
export async function whileOrdering(companyId: number, order: () => Promise<unknown>) {
  orders++
  ordering.add(companyId)
  await order().finally(() => ordering.delete(companyId))
}

/** Adds dishes to the bill of a table, or opens one for it. The page that uses it mounts `TablePops`. */
export function usePayLaterOrder(page: TablePage) {
  let dishes: PayLaterBasket
  let ordersBefore = 0
  const tableList = ref<ShopTable[]>([])
  const hasTable = () => !['', store.sidebar.curSelTabNo].includes(page.curTableNo)

  async function submitExtendPayOrder(given: PayLaterBasket) {
    if (ordering.has(given.companyId)) return toast('订单提交中......')
    dishes = given
    ordersBefore = orders
    await (hasTable() ? findBill() : openBill())
  }

  async function findBill() {
    const { name } = router.currentRoute.value
    const { data: bill, failure } = await findTableBill(dishes.companyId, page.curTableNo)
    // The guest may have left the page by himself.
    if (router.currentRoute.value.name !== name) return
    if (failure) return toastFailure(failure, '查询已有订单信息失败！')

    if (!bill) return openBill()
    const { payNo, few } = bill
    if (!dishes.orderList.some(({ spellType }) => soldAlone.includes(spellType))) return gotoExtPayOrder(payNo, few)
    if (await agreed('优惠套餐/一元购币(券)送抽奖只能单独购买，您是否先将当前单结账？')) await goTo('/toddxq', { payno: payNo })
  }

  const { Pop: TablePop, open: openTables } = usePop(() => import('./BottomSelTableNoPop.vue'))
  const { Pop: GuestsPop, open: openGuests } = usePop(() => import('./BottomSelPersonCntPop.vue'))

  /** A new bill needs the table and the number of guests. */
  async function openBill() {
    if (page.isSetPersonCnt !== 1) return toast('后付费需要开启人数选择！')
    if (hasTable() || (!page.curTableNo && page.tableSwitch !== 1)) return openGuests(null, store.sidebar.curUserId, page.curTableNo)
    tableList.value = await AppCommon.getTableList(dishes.companyId, tableList.value)
    await openTables()
  }

  function submitSelTableNo({ result }: { result: string }) {
    page.curTableNo = result
    setCurrentTableNo(dishes.companyId, result)
    if (hasTable()) void findBill()
  }

  function gotoExtPayOrder(payNo: string, cnt: number) {
    // The bill was found so late that the guest has ordered meanwhile: he had tapped a second time.
    if (orders !== ordersBefore) return
    const { orderList, isCar } = dishes
    store.tooggleCurEPOList({
      ...dishes,
      // Dishes from the cart were chosen before the number of guests was known, so the charges by heads are worked out now.
      orderList: payNo && !isCar ? orderList : reCalcuteTmpTeaSiteOrderAmount(orderList, cnt).list,
    })
    // The next page reads the table that was stored last.
    if (page.curTableNo) setCurrentTableNo(dishes.companyId, page.curTableNo)
    return goTo('/extPayOrder', { payNo, cnt })
  }

  const TablePops = () => [
    h(TablePop, { tableList: tableList.value, onSubmitSelTableNo: submitSelTableNo }),
    h(GuestsPop, { onOnSelPersonCnt: ({ cnt }: { cnt: number }) => gotoExtPayOrder('', cnt) }),
  ]
  return { submitExtendPayOrder, TablePops }
}
