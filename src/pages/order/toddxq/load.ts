import { ref, watch } from 'vue'
import { removed } from '@/components/lists/changes'
import { toastFailure } from '@/core/ask'
import { agreed, notice } from '@/core/question'
import { replace } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getSourceType } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { OrderLineRow } from '@/services/order/order'
import { firstPicture, pathsOf } from '@/services/rows'
import type { Checkout } from './checkout'
import { isUsable, suggestedCoupon } from '@/components/ordering/couponRules'
import { tableBill, Way } from '@/services/terms'
import { type CheckoutLine, payGroupOf, withDetail } from './group'

export interface Entry {
  payNo: string
  /** An address that was chosen on another page. */
  addressId: number
  /** The order goes to nobody's address. */
  needsNoAddress: boolean
}

const lineOf = (line: OrderLineRow): CheckoutLine => ({
  ...line,
  photo: firstPicture(pathsOf(line.photos).length ? line.photos : line.productPhotos),
  specs: [line.attributeOne, line.lblname].filter(Boolean).join('/'),
})

/** Brings the order and what stands around it. Each piece fails for itself and leaves the others alone. */
export function useCheckoutLoad({ order, goods, isBrought, isTableBill }: Checkout, paid: () => unknown) {
  const { ask: askHere } = order.visit

  const isLoading = ref(false)
  /** Whoever leaves while the order comes finds it begun anew. */
  let whole = ''
  async function load(entry: Entry) {
    isLoading.value = true
    await bring(entry)
    isLoading.value = false
  }
  /** A coupon that arrives late changes the sum. Nobody pays before all is there; answers whether the buyer has waited for it. */
  async function loaded(): Promise<boolean> {
    const { count } = order.visit
    if (isLoading.value) await new Promise<void>(done => watch(isLoading, () => done(), { once: true }))
    return order.visit.count === count
  }

  /** Keeps what the buyer has chosen when the same order comes again. */
  async function bring({ payNo, addressId, needsNoAddress }: Entry) {
    const isSame = order.group?.payNo === payNo && whole === payNo
    order.visit.goOn()
    order.fault = ''
    if (!isSame) order.group = null
    const { data: rows, failure } = await askHere(AppCommon.getOrderList, { payNo }, { size: 500, index: 1 })
    if (failure) {
      order.fault = failure.message || '获取订单信息失败！'
      return toastFailure(failure, '获取订单信息失败！')
    }
    if (!rows.length) {
      removed('orders', payNo)
      return leaveDeleted()
    }
    if (rows[0].odtype !== tableBill && rows.at(-1)!.userId !== store.sidebar.curUserId) return leaveForeign()
    const group = payGroupOf(rows, store.sidebar.curSelTabNo)
    if (!group) return paid()

    if (!isSame) {
      const { way, deliveryflag, deliverytime, tableNo, diners, sourceId } = group
      Object.assign(order, { way, deliveryflag, deliverytime, tableNo, diners, sourceId })
      Object.assign(order, { recounted: [], addresses: [], fee: null, shop: null, gifts: [], smallPrize: 0 })
      Object.assign(order, { coupons: [], otherCoupons: [], couponIds: [], member: null, freeOrders: [], freeOrderId: 0, offers: [] })
      order.deliveryId = isSentSomewhere(group.way) ? group.deliveryId : needsNoAddress ? -1 : group.isAtShop ? -99 : group.deliveryId
    }
    if (addressId > 0) order.deliveryId = addressId
    order.orders = group.orders
    order.group = group
    kept.productCompanyId.write(String(group.companyId))

    void getSmallPrize(payNo)
    void getOwnCodes(group.companyId)
    void getGifts(payNo)
    await Promise.all([getAddresses(), getLines(payNo), getShop(group.companyId), isSame || getMember(group.companyId)])
    if (!isSame) await getCoupons()
    whole = payNo
  }

  const isSentSomewhere = (given: number) => given === Way.sent || given === Way.brought

  /** The page was kept, or its link passed on, and somebody else is logged in. */
  async function leaveForeign() {
    order.fault = '这不是你的订单，系统将跳转首页！'
    await order.visit.whileShown(notice(order.fault))
    void replace('/')
  }

  async function leaveDeleted() {
    const companyId = order.group?.companyId ?? kept.productCompanyId.read() ?? ''
    order.fault = '该订单已被商家删除，请重新扫码下单!'
    toast(order.fault)
    await order.visit.whileShown(new Promise(done => setTimeout(done, 5000)))
    void replace({ path: '/lifeList', query: { id: companyId } })
  }

  async function getLines(payNo: string) {
    const { data, failure } = await askHere(AppCommon.getOrderDetailList, { payNo })
    if (failure) return toastFailure(failure, '获取订单明细信息失败！')
    order.orders = withDetail(order.orders, data.map(lineOf))
    order.recounted = []
  }

  async function getShop(companyId: number) {
    const { data, failure } = await askHere(AppCommon.getCompanyList, { business: '0,1,2', Id: companyId }, { size: 2, index: 1 })
    if (failure) return toastFailure(failure, '获取店铺信息失败！')
    order.shop = data[0] ?? null
  }

  async function getSmallPrize(payno: string) {
    const { data, failure } = await askHere(AppCommon.getOrderSmallRedAmount, { payno })
    if (failure) return toastFailure(failure, '获取订单小红包金额失败！')
    order.smallPrize = data
  }

  async function getGifts(payNo: string) {
    const { data, failure } = await askHere(AppCommon.getGiftListByPayNo, { payNo })
    if (failure) return toastFailure(failure, '获取赠品信息失败！')
    order.gifts = data
  }

  async function getOwnCodes(companyId: number) {
    const shops = await order.visit.whileShown(AppCommon.getMyShopPromotionList(store.sidebar.curUserId))
    order.ownCodes = shops.filter(shop => shop.companyId === companyId).map(({ code }) => code)
  }

  // ---- Where it goes ----

  async function getAddresses() {
    if (!isSentSomewhere(order.way)) return
    const wanted = { userId: store.sidebar.curUserId, way: isBrought.value ? 0 : 1 }
    const { data, failure } = await askHere(AppCommon.getAddrList, wanted)
    if (failure) return toastFailure(failure, '获取收货地址信息失败！')
    const chosen = data.find(({ id }) => id === order.deliveryId) ?? data.findLast(({ selected }) => selected === 1)
    order.addresses = data
    order.deliveryId = chosen?.id ?? 0
    await getFee()
  }

  /** What the way costs depends on the address. */
  async function getFee() {
    order.fee = null
    if (!isBrought.value || order.deliveryId <= 0) return
    const { data, failure } = await askHere(AppCommon.getOrderTawDevliveryFee, {
      orderId: order.group!.payNo,
      deliveryId: order.deliveryId,
    })
    if (failure) return toastFailure(failure, '获取配送费失败！')
    order.fee = data
  }
  function chooseAddress(id: number) {
    order.deliveryId = id
    return getAddresses()
  }

  // ---- What takes something off: coupons, or an order that a member has free. Never both. ----

  async function getMember(companyId: number) {
    const { curUserId: userId, curMbrId } = store.sidebar
    const memberId = curMbrId > 0 ? curMbrId : ((await askHere(AppCommon.getMbrInfo, { userId })).data?.id ?? 0)
    if (memberId <= 0) return
    store.tooggleCurMbrId(memberId)
    const { data: card } = await order.visit.whileShown(AppCommon.readShopMbrCard(companyId, memberId))
    order.member = card ?? null
    if (!card) return
    const { data: freeOrders } = await askHere(AppCommon.getMbrShopRechgFreeList, { companyId, memberId, status: 0, delFlag: 0 })
    order.freeOrders = freeOrders ?? []
    if (freeOrders?.length === 0) order.offers = (await askHere(AppCommon.getMbrRechargeItemList, { type: 1, companyId })).data ?? []
  }

  async function getCoupons() {
    const { payNo, companyId } = order.group!
    const { curUserId: userId } = store.sidebar
    const wanted = { iscan: 1, isUsed: 0, payNo, userId, ...(isTableBill.value && { tmpuId: userId }), ...(companyId > 0 && { companyId }) }
    const { data, failure } = await askHere(AppCommon.getCouponList, wanted, { size: 1000, index: 1 })
    if (failure) toastFailure(failure, '获取优惠券失败！')
    const types = order.orders.map(({ spellType }) => getSourceType(spellType))
    const all = data?.articles ?? []
    order.coupons = all.filter(coupon => isUsable(coupon, types, goods.value))
    order.otherCoupons = all.filter(coupon => !order.coupons.includes(coupon))

    const [freeOrder] = order.freeOrders
    const question = '优惠券和免单额度只能二选一使用，建议使用免单额度支付。您确定吗？'
    const isFree = freeOrder && (!order.coupons.length || (await order.visit.whileShown(agreed(question))))
    if (isFree) order.freeOrderId = freeOrder.id
    else order.couponIds = [suggestedCoupon(order.coupons, goods.value)].flatMap(coupon => coupon?.id ?? [])
  }

  return { load, loaded, chooseAddress }
}
