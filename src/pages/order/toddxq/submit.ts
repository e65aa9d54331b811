import { ref } from 'vue'
import { changed } from '@/components/lists/changes'
import { ask, toastFailure } from '@/core/ask'
import { accAdd } from '@/core/money'
import { agreed } from '@/core/question'
import { push } from '@/core/router'
import { checkNumber } from '@/core/signing'
import { parsed } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { OrderChange } from '@/services/order/orderChanges'
import { money } from '@/services/rows'
import { Pickup, tableBill, Way } from '@/services/terms'
import type { Checkout } from './checkout'

/** What the buyer pays with, as the payment pop reports it before it takes the money. */
export interface ChosenPayment {
  /** "mbr" is the stored value of a member. */
  payType: string
  payAmount: number
  balanceAmount: number
  coinAmount: number
}

/** From the button to an order that may be paid: what was chosen is written onto it, and the server agrees to the amount. */
export function useSubmit(checkout: Checkout, chooseAddress: () => unknown) {
  const { order, isTableBill, isBrought } = checkout
  const isBusy = ref(false)

  /** One step at a time, whatever is tapped meanwhile. */
  async function alone(step: () => Promise<unknown>) {
    if (isBusy.value) return toast('操作进行中......')
    isBusy.value = true
    await step().finally(() => (isBusy.value = false))
  }

  /** What the buyer has to mend first, or nothing. */
  function fault(): string | undefined {
    const { group, shop, tableNo, diners } = order
    if (!AppCommon.checkYSValidShop(shop?.ysMerchantApplyStatus ?? 0)) return '该店铺尚未完成分账签约，无法下单支付！'
    if (group!.mustChooseTable && !tableNo) return '请选择桌号！'
    if (group!.mustChooseTable && diners <= 0 && shop?.peopleSwitch === 1 && order.way === Way.eatenIn) return '请选择人数！'
    if (isBrought.value && order.deliveryId <= 0) return '请选择收货地址！'
    if (isBrought.value && !order.fee) return '配送费获取异常，暂不能支付！'
    if (order.deliveryflag === Pickup.reserved && !order.deliverytime) return '请选择预约时间！'
  }

  // ---- What is written onto the orders ----

  const code = () => (order.ownCodes.includes(order.sourceId.trim()) ? '' : order.sourceId.trim())

  function changes(): OrderChange[] {
    const { shop, tableNo, deliveryflag, fee } = order
    const isWrittenOffByShop = shop?.scanCodeSwitch === 1 && shop.verifySwitch === 0
    const wrQRCodeTag = tableNo
      ? isWrittenOffByShop && deliveryflag !== Pickup.someDay
      : [Pickup.now, Pickup.reserved].includes(deliveryflag)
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

  async function save(): Promise<boolean> {
    const rows = changes()
    AppCommon.saveDBError(`updateOrderList:${JSON.stringify(rows)}`, `用户ID：${store.sidebar.curUserId}`)
    const { failure } = await ask(AppCommon.updateOrderList, rows)
    if (failure) {
      toastFailure(failure, '订单信息提交失败！请重试')
      return false
    }
    changed('orders')
    order.recounted = []
    if (code() && rows.some(({ sourceId }) => sourceId))
      void ask(AppCommon.relateUserShopPublicize, { userId: store.sidebar.curUserId, code: code() })
    return true
  }

  // ---- The way to the payment ----

  /** Answers whether the order may be paid now. The orders are read once more: somebody else can have changed them. */
  async function prepare(): Promise<boolean> {
    if (!AppCommon.checkNetWorkStat()) return false
    const reason = fault()
    if (reason) {
      toast(reason)
      return false
    }
    const { payNo } = order.group!
    const { curUserId } = store.sidebar
    if (isTableBill.value) {
      if (await isPaidByOthers()) return false
      AppCommon.lockLPOrder(payNo, curUserId, 30)
    }
    if (!(await save())) return false
    const { data: rows, failure } = await ask(AppCommon.getOrderList, { payNo }, { size: 500, index: 1 })
    if (failure) {
      toastFailure(failure, '验证订单信息失败！')
      return false
    }
    const isLost = rows.some(({ odtype, deliveryId, way }) => odtype !== tableBill && !deliveryId && [Way.sent, Way.brought].includes(way))
    if (isLost && (await agreed('请选择收货地址！'))) chooseAddress()
    return !isLost
  }

  /** Tells the server what is paid, with what, and what was taken off. It has to come to the same amount. */
  async function checkAmount({ payType, payAmount, balanceAmount, coinAmount }: ChosenPayment): Promise<boolean> {
    const { couponAmount, freeAmount, memberSaving, goods } = checkout
    const isMember = payType === 'mbr'
    const { payNo } = order.group!
    const leavesDraw = order.freeOrderId > 0 ? 2 : couponAmount.value > 0 && !checkout.staysInDraw.value ? 3 : 0
    const { failure } = await ask(AppCommon.updateOrderList, [
      {
        payNo,
        ...(isTableBill.value && { userId: store.sidebar.curUserId }),
        couponids: order.couponIds.join(),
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

  // ---- The bill of a table, which several phones may hold ----

  async function isPaidByOthers(): Promise<boolean> {
    const { payNo } = order.group!
    const { data: text, failure } = await ask(AppCommon.getRedisInfo, { key: `qzv-locklporder-${payNo}` })
    const lock = parsed<Parameters<typeof AppCommon.getLockLPOrderStat>[2]>(text)
    const isLocked = AppCommon.getLockLPOrderStat(payNo, store.sidebar.curUserId, lock).isLock !== 0
    if (failure) toast('锁单检测失败！')
    else if (isLocked) toast('支付进行中......')
    return Boolean(failure) || isLocked
  }
  /** The others may pay again. */
  function release() {
    if (isTableBill.value) AppCommon.unLockLPOrder(order.group!.payNo, store.sidebar.curUserId, 10)
  }

  /** Back to the shop, to order more for the same table. */
  const orderMore = () =>
    alone(async () => {
      if (!AppCommon.checkNetWorkStat() || (await isPaidByOthers())) return
      const isChanged = order.recounted.length > 0 || order.orders.some(({ sourceId }) => sourceId !== code())
      if (isChanged && !(await save())) return
      const { companyId } = order.group!
      if (order.tableNo && AppCommon.getCurrentTableNo(companyId) !== order.tableNo) AppCommon.setCurrentTableNo(companyId, order.tableNo)
      void push({ path: '/lifeList', query: { id: companyId } })
    })

  return { isBusy, alone, save, prepare, checkAmount, release, orderMore }
}
