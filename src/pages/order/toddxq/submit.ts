import { watch } from 'vue'
import { useDeed } from '@/components/frame/deed'
import { changed, removed } from '@/components/lists/changes'
import { cancelling, isPaidByOthers } from '@/components/ordering/unpaidOrder'
import { ask, toastFailure } from '@/core/ask'
import { getDBColDate } from '@/core/dates'
import { saveDBError } from '@/core/errorLog'
import { accAdd } from '@/core/money'
import { goback, goTo } from '@/core/navigation'
import { checkYSValidShop } from '@/core/ordering'
import type { Outcome } from '@/core/outcome'
import { checkNumber } from '@/core/signing'
import { store } from '@/core/store'
import { getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import { lockLPOrder, unLockLPOrder } from '@/core/orderLock'
import * as AppCommon from '@/services/AppCommon'
import type { OrderChange } from '@/services/order/orderChanges'
import { money } from '@/services/rows'
import type { Checkout } from './checkout'
import { Pickup, Way, tableBill } from '@/services/terms'
import type { CheckoutLoad } from './load'

/** What the buyer pays with, as the payment pop reports it before it takes the money. */
interface ChosenPayment {
  /** "mbr" is the stored value of a member. */
  payType: string
  payAmount: number
  balanceAmount: number
  coinAmount: number
}

/** Only the buyer can say these. */
export const unsaid = { table: '请选择桌号！', diners: '请选择人数！', address: '请选择收货地址！', time: '请选择预约时间！' }
export type Unsaid = keyof typeof unsaid

/** Changes go out one after the other, across all visits: one that came late would take a paid order to another address. */
let last: Promise<unknown> = Promise.resolve()
function write(rows: OrderChange[], operation = AppCommon.updateOrderList) {
  const written = last.then(() => ask(operation, rows))
  last = written
  return written
}

/** From the button to an order that may be paid: the buyer's choices are saved with it, and the server agrees to the amount. */
export function useSubmit(checkout: Checkout, loading: CheckoutLoad, isPaying: () => boolean) {
  const { order, isTableBill, isBrought } = checkout
  const deeds = useDeed()

  // ---- What keeps it from being paid ----

  function missing(): Unsaid | undefined {
    const { group, shop, tableNo, diners, deliveryflag, deliverytime, deliveryId } = order
    if (group!.isVirtual) return undefined
    if (group!.mustChooseTable && !tableNo) return 'table'
    if (group!.mustChooseTable && diners <= 0 && shop?.peopleSwitch === 1 && order.way === Way.eatenIn) return 'diners'
    if ((isBrought.value || order.way === Way.sent) && !isTableBill.value && deliveryId === 0) return 'address'
    // The chosen time can be over by now.
    if (deliveryflag === Pickup.reserved && !(deliverytime && getDBColDate(deliverytime) > new Date())) return 'time'
  }
  function obstacle(): string | undefined {
    const { known, shop } = order
    if (!known.has('lines')) return '获取订单明细信息失败！'
    if (!known.has('shop')) return '获取店铺信息失败！'
    if (!checkYSValidShop(shop?.ysMerchantApplyStatus ?? 0)) return '该店铺尚未完成分账签约，无法下单支付！'
    const open = missing()
    // The address book is another page: the buyer is asked whether he wants to go there.
    if (open) return open === 'address' && !isBrought.value ? '' : unsaid[open]
    if (checkout.lacksFee.value) return '配送费获取异常，暂不能支付！'
  }

  /** Reads the order as it is now: a friend can have ordered more, a second phone can have paid. Answers what keeps it from being paid. */
  async function look(): Promise<Outcome<string | undefined>> {
    const { count } = order.visit
    if (isTableBill.value) {
      const { data: isHeld, failure } = await isPaidByOthers(order.group!.payNo)
      if (failure || isHeld) return { data: failure ? '锁单检测失败！' : '支付进行中......' }
    }
    const failure = await loading.renew()
    // A buyer whose session has ended was told so already.
    if (failure) return { data: !failure.refused && failure.code === 401 ? '' : failure.message || '验证订单信息失败！' }
    return { data: order.visit.count !== count || order.isOver ? '' : obstacle() }
  }
  /** To save a choice twice does no harm. */
  const saving = { look, obstacle: (reason?: string) => reason, isDone: () => false, failed: '订单信息提交失败！请重试' }

  // ---- What is written onto the orders ----

  const code = () => (order.ownCodes.includes(order.sourceId.trim()) ? '' : order.sourceId.trim())

  function changes(): OrderChange[] {
    const { shop, tableNo, deliveryflag, fee } = order
    const isWrittenOffByShop = shop?.scanCodeSwitch === 1 && shop.verifySwitch === 0
    const wrQRCodeTag = tableNo ? isWrittenOffByShop && deliveryflag !== Pickup.someDay : [1, 3].includes(deliveryflag)
    const { bgfee, wm } = checkout.fees.value
    const common = {
      deliveryId: order.deliveryId,
      damount: checkout.memberGoods.value,
      few: order.diners,
      wrQRCodeTag: Number(wrQRCodeTag),
      odtype: isTableBill.value ? tableBill : deliveryflag === Pickup.writtenOff ? 2 : 1,
      deliveryflag,
      table_num: isBrought.value ? '' : tableNo,
      ...(deliveryflag === Pickup.reserved && { deliverytime: order.deliverytime }),
      ...(isBrought.value && { bgfee, exfee: wm, subfg: fee?.subfg, subfee: fee?.subfee }),
      ...(!isTableBill.value && { way: order.way }),
      ...(fee && { priceToken: fee.priceToken }),
    }
    const { payAmount } = checkout
    return order.orders.map(({ orderId, amount, detail: [line], sourceId }) => ({
      ...common,
      orderId,
      m1: payAmount.value > 0 ? checkNumber(payAmount.value, amount) : 0,
      ...(order.recounted.includes(orderId) && { amount, anum: line?.number ?? 0 }),
      ...(code() !== sourceId && { sourceId: code() }),
    }))
  }

  async function save(operation = AppCommon.updateOrderList) {
    const { recounted } = order
    const rows = changes()
    saveDBError(`updateOrderList:${JSON.stringify(rows)}`, `用户ID：${store.sidebar.curUserId}`)
    const outcome = await write(rows, operation)
    if (outcome.failure) return outcome
    changed('orders')
    // What was counted anew meanwhile is still to be saved.
    if (order.recounted === recounted) {
      // Orders that were counted down to nothing are off the bill.
      order.orders = order.orders.filter(({ orderId, detail }) => detail.length || !recounted.includes(orderId))
      order.recounted = []
    }
    if (code() && rows.some(({ sourceId }) => sourceId))
      void ask(AppCommon.relateUserShopPublicize, { userId: store.sidebar.curUserId, code: code() })
    return outcome
  }
  /**
   * What it costs to have the order brought, and where, is saved as soon as it is known: whoever leaves now finds both in his list. Who only
   * opens an order that has both must not undo what he has chosen on another phone meanwhile: a link can name an older address.
   */
  watch(
    // The packing and the member's prices are saved along with it.
    () => (order.known.has('shop') && order.known.has('member') && order.fee && order.fee.wm > 0 ? order.fee : undefined),
    quote => {
      if (!quote || isPaying()) return
      const { deliveryId, exfee } = order.group!
      const isSaved = deliveryId > 0 && (deliveryId !== order.deliveryId || exfee === quote.wm)
      if (!order.isLoading || !isSaved) void save(AppCommon.noteOrderList)
    },
  )

  // ---- The way to the payment ----

  /** Answers whether the order may be paid now. Meanwhile the pop for it is made ready. */
  async function prepare(popReady: () => Promise<unknown>): Promise<boolean> {
    async function send() {
      if (isTableBill.value) lockLPOrder(order.group!.payNo, store.sidebar.curUserId, 30)
      const [outcome] = await Promise.all([save(), popReady()])
      return outcome
    }
    return Boolean(await deeds.carryOut({ ...saving, send }, 'pay'))
  }

  /** Tells the server what is paid, with what, and what was taken off. The server must come to the same amount. */
  async function checkAmount({ payType, payAmount, balanceAmount, coinAmount }: ChosenPayment): Promise<boolean> {
    const { chosenCoupons, couponAmount, freeOrder, freeAmount, memberSaving, goods } = checkout
    const isMember = payType === 'mbr'
    const { payNo } = order.group!
    const leavesDraw = freeOrder.value ? 2 : couponAmount.value > 0 && !checkout.staysInDraw.value ? 3 : 0
    const { failure } = await write([
      {
        payNo,
        ...(isTableBill.value && { userId: store.sidebar.curUserId }),
        couponids: chosenCoupons.value.map(({ id }) => id).join(),
        ...(leavesDraw && { linkNo: 0, isflag: leavesDraw }),
        memberDiscountRate: isMember && order.member?.premode === 1 ? (order.member.leveInfo?.discount ?? 0) : 0,
        couponAmount: couponAmount.value,
        memberDiscountAmount: money(accAdd(freeAmount.value, isMember ? memberSaving.value : 0)),
        m1: checkNumber(goods.value, payAmount),
        m2: checkNumber(balanceAmount, coinAmount, goods.value),
        ...(order.fee && { priceToken: order.fee.priceToken }),
      },
    ])
    if (failure) toastFailure(failure, '校验金额提交失败！请重试')
    return !failure
  }

  /** Friends at the table may pay the bill again. */
  function release() {
    if (isTableBill.value) unLockLPOrder(order.group!.payNo, store.sidebar.curUserId, 10)
  }

  // ---- Other ways to go on ----

  /** Back to the shop, to order more for the same table. */
  async function orderMore() {
    async function send() {
      const isChanged = order.recounted.length > 0 || order.orders.some(({ sourceId }) => sourceId !== code())
      const outcome = isChanged ? await save() : undefined
      // Saving may fail when only a promoter was named: he can still be named with the payment.
      return outcome?.failure && order.recounted.length ? outcome : { data: null }
    }
    const { count } = order.visit
    if (!(await deeds.carryOut({ ...saving, send }, 'more')) || order.visit.count !== count) return
    const { companyId } = order.group!
    if (order.tableNo && getCurrentTableNo(companyId) !== order.tableNo) setCurrentTableNo(companyId, order.tableNo)
    void goTo('/lifeList', { id: companyId })
  }

  /** The buyer gives the order up. When he has waited too long it is cancelled without a question. */
  async function cancel(isLate = false) {
    const { payNo } = order.group!
    const { count } = order.visit
    const deed = cancelling(payNo)
    const isDone = await deeds.carryOut({ ...deed, question: isLate ? undefined : deed.question }, 'cancel')
    if (isDone) removed('orders', payNo)
    // The buyer can have gone back by himself meanwhile.
    if (order.visit.count !== count) return
    void (isDone ? goback() : loading.load({ payNo }))
  }

  return { deeds, missing, save, prepare, checkAmount, release, orderMore, cancel }
}
export type Submit = ReturnType<typeof useSubmit>
