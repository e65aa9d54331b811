import { h, ref } from 'vue'
import { type LocationQuery, useRoute } from 'vue-router'
import { usePop } from '@/components/pops/pop'
import { goTo } from '@/core/navigation'
import { agreed } from '@/core/question'
import { readdress } from '@/core/router'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { ShopTable } from '@/services/shops/shopDetails'
import type { Checkout } from './checkout'
import type { Choices } from './choices'
import { Pickup, Way } from '@/services/terms'
import { type CheckoutLine } from './group'
import type { CheckoutLoad } from './load'
import { type Submit, unsaid, type Unsaid } from './submit'

/** Where the buyer chooses: a pop for each question, and the address book for parcels. The page mounts `QuestionPops`. */
export function useQuestions(checkout: Checkout, choices: Choices, loading: CheckoutLoad, submit: Submit) {
  const { order, isBrought, isTableBill } = checkout
  const route = useRoute()

  // ---- Where it goes ----

  const { Pop: AddressPop, open: openAddresses } = usePop(() => import('@/components/ordering/BottomSelTawAddrPop.vue'))
  const openAddressSheet = (chosenId = order.deliveryId) =>
    openAddresses(order.group!.companyId, store.sidebar.curUserId, chosenId, route.query)
  /** With the address in the link it is still chosen when the user comes back or reloads the page. */
  const withAddress = (query: LocationQuery, id = order.deliveryId) => ({ ...query, ...(id > 0 && { addrid: id }) })
  async function takeAddress({ selAddressId: id }: { selAddressId: number }) {
    await readdress(withAddress(route.query, id))
    await loading.chooseAddress(id)
  }
  /** The address book is another page, so what was chosen so far is saved first. */
  function chooseAddress() {
    if (isBrought.value) return openAddressSheet()
    void submit.save()
    return goTo('/recaddrmanage', { ...withAddress(route.query), tag: 1 })
  }

  // ---- Table, guests, time ----

  const tableList = ref<ShopTable[]>([])
  const { Pop: TablePop, open: openTables } = usePop(() => import('@/components/ordering/BottomSelTableNoPop.vue'))
  async function chooseTable() {
    tableList.value = await AppCommon.getTableList(order.group!.companyId, tableList.value)
    await openTables()
  }
  function setTable({ result }: { result: string }) {
    Object.assign(order, { tableNo: result, deliveryflag: Pickup.now })
    if (order.shop?.peopleSwitch === 1 && order.diners <= 0) void countDiners()
  }

  const { Pop: DinersPop, open: openDiners } = usePop(() => import('@/components/ordering/BottomSelPersonCntPop.vue'))
  const countDiners = () => openDiners(null, store.sidebar.curUserId, order.tableNo, 0)
  /** Seats are charged, and a table can pay for another number of them than it has guests. */
  const countSeats = () => openDiners(null, store.sidebar.curUserId, order.tableNo, 1)
  const setCount = ({ cnt, mainType }: { cnt: number; mainType: number }) =>
    mainType === 0 ? choices.setDiners(cnt) : choices.setTeaSiteCount(cnt, 0)

  const { Pop: TimePop, open: openTimes } = usePop(() => import('./PickupTimePop.vue'))
  const chooseTime = () => openTimes(order.shop?.businessTime || '08:00 - 23:00')
  const setTime = (deliverytime: string) => void Object.assign(order, { deliveryflag: Pickup.reserved, deliverytime })

  // ---- How much, and for how much ----

  const { Pop: CountPop, open: openCount } = usePop(() => import('@/components/ordering/BottomChangeTSPrdCntPop.vue'))
  const changeCount = ({ productName: name, price, number: cnt }: CheckoutLine) => openCount({ name, unit: '包', price, cnt })

  const { Pop: CouponPop, open: openCoupons } = usePop(() => import('@/components/ordering/SelCouponListPop.vue'))
  async function chooseCoupon() {
    await loading.loaded()
    if (!order.known.has('coupons') && (await loading.renew())) return
    if (!order.known.has('coupons')) return
    if (!order.coupons.length) return toast('当前没有符合条件的优惠券可用！')
    void openCoupons(order.coupons, order.otherCoupons, order.couponIds, checkout.goods.value)
  }

  // ---- What is asked without a tap ----

  const choose: Record<Unsaid, () => unknown> = { address: chooseAddress, table: chooseTable, diners: countDiners, time: chooseTime }
  /**
   * Asks for what is missing before the order can be paid. The address book is another page, so the user is asked first whether he wants
   * to go there.
   */
  async function askForMissing() {
    const open = order.isOver || !order.group ? undefined : submit.missing()
    if (open && (open !== 'address' || isBrought.value || (await agreed(unsaid.address)))) choose[open]()
  }
  /** Asks at once for the address of a delivery, for the table, or for the number of guests: without these nobody can pay. */
  function askAtOnce() {
    const { group, tableNo, diners, deliveryflag, shop } = order
    if (group!.isVirtual) return
    const open = submit.missing()
    const isUncounted = tableNo && diners <= 0 && shop?.peopleSwitch === 1 && deliveryflag === Pickup.now && order.way === Way.eatenIn
    if (open === 'table' || (open === 'address' && isBrought.value)) choose[open]()
    else if (isUncounted && !isTableBill.value) void countDiners()
  }

  const QuestionPops = () => [
    h(AddressPop, { onSelAddrEvent: takeAddress }),
    h(TablePop, { tableList: tableList.value, onSubmitSelTableNo: setTable }),
    h(DinersPop, { onOnSelPersonCnt: setCount }),
    h(CountPop, { onSubmitCnt: ({ cnt }: { cnt: number }) => choices.setTeaSiteCount(cnt, 1) }),
    h(TimePop, { chosen: order.deliverytime, onChoose: setTime }),
    h(CouponPop, { onSelCoupon: choices.takeCoupons }),
  ]
  return {
    QuestionPops,
    withAddress,
    openAddressSheet,
    chooseAddress,
    chooseTable,
    countDiners,
    countSeats,
    chooseTime,
    changeCount,
    chooseCoupon,
    askForMissing,
    askAtOnce,
  }
}
