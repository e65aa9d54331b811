import { computed, markRaw, reactive } from 'vue'
import { useVisit } from '@/components/frame/visit'
import type { CouponRow } from '@/services/order/coupons'
import type { MemberFreeOrder, MemberRechargeItem } from '@/services/member/member'
import type { ShopMbrCard } from '@/services/member/memberCard'
import type { DeliveryFee, FreeGift } from '@/services/order/order'
import { calculateRealAmount, getCouponAmount, getMbrPayAmount, getMbrSaving, getSrcMbrPayAmount } from '@/services/order/orderMoney'
import { money } from '@/services/rows'
import type { ShipAddressRow } from '@/services/account/shipAddresses'
import type { CompanyRecord } from '@/services/shops/shop'
import { accAdd, accSub, sumOf } from '@/core/money'
import type { Id } from '@/core/values'
import { Pickup, Way, tableBill } from '@/services/terms'
import { type CheckoutOrder, type PayGroup } from './group'

/** Without these pieces an order can't be paid, or would cost more. Each is loaded by itself. */
export type Piece = 'lines' | 'shop' | 'address' | 'member' | 'coupons'

/**
 * All that is paid together, with what the buyer chooses for it. Its parts (load, choices, submit, payment) work on this one record.
 * What follows from something else, above all each amount, is computed and can't go out of step.
 */
export function useCheckout() {
  const order = reactive({
    visit: markRaw(useVisit()),
    group: null as PayGroup | null,
    /** Why there is nothing to show. */
    fault: '',
    /** The order can't be paid here any more: its buyer has been told, and is on his way to another page. */
    isOver: false,
    /** The pieces that have come. Missing ones are asked for again when the buyer pays. */
    known: new Set<Piece>(),
    isLoading: false,

    orders: [] as CheckoutOrder[],
    /** Orders whose lines were recounted on this page, and not saved yet. */
    recounted: [] as string[],

    way: 0,
    deliveryflag: 0,
    deliverytime: '',
    tableNo: '',
    diners: 0,
    addresses: [] as ShipAddressRow[],
    deliveryId: 0,
    fee: null as DeliveryFee | null,
    sourceId: '',
    /** The user's own promotion codes, which bring him nothing. */
    ownCodes: [] as string[],

    shop: null as CompanyRecord | null,
    gifts: [] as FreeGift[],
    smallPrize: 0,

    coupons: [] as CouponRow[],
    otherCoupons: [] as CouponRow[],
    couponIds: [] as Id[],

    member: null as ShopMbrCard | null,
    /** Orders that the member has free, and the one that he uses for this payment. */
    freeOrders: [] as MemberFreeOrder[],
    freeOrderId: 0 as Id,
    /** The buyer had chosen between both before the page was loaded anew. */
    isChosen: false,
    offers: [] as MemberRechargeItem[],
  })

  const isTableBill = computed(() => order.group?.odtype === tableBill)
  const isBrought = computed(() => order.way === Way.brought)

  // ---- Amounts ----

  const goods = computed(() => sumOf(order.orders.map(({ amount }) => amount)))
  const chosenCoupons = computed(() => order.coupons.filter(({ id }) => order.couponIds.includes(id)))
  const couponAmount = computed(() => getCouponAmount(goods.value, chosenCoupons.value))
  const fees = computed(() => ({
    way: order.way,
    fgfee: order.group?.fgfee ?? 0,
    bgfee: order.shop?.packingCharges ?? 0,
    wm: Math.max(0, order.fee?.wm ?? order.group?.exfee ?? 0),
  }))
  const withFees = (amount: number, reduction: number) => {
    const { way, fgfee, bgfee, wm } = fees.value
    return calculateRealAmount(amount, reduction, way, fgfee, bgfee, wm)
  }
  /** What is to be paid before a free order covers some of it. */
  const payable = computed(() => withFees(goods.value, couponAmount.value))
  const freeOrder = computed(() => order.freeOrders.find(({ id }) => id === order.freeOrderId))
  const freeAmount = computed(() => Math.min(payable.value, freeOrder.value?.freeOrderAmount ?? 0))
  const payAmount = computed(() => money(accSub(payable.value, freeAmount.value)))
  /** The buyer pays for the way, and nobody can say how much: a price below 0 is none. */
  const lacksFee = computed(() => {
    const { group, shop, fee } = order
    const isCharged = isBrought.value && !group?.fgfee && shop?.coverCostUse === 0 && shop.shippingFree > 0
    return isCharged && !(fee && fee.subfeeAll >= 0)
  })
  /** Undefined until all that changes it is known: an unknown amount is not ￥0. */
  const total = computed(() => {
    const isReduced = order.known.has('coupons') || !order.isLoading
    const hasFees = !isBrought.value || (order.known.has('shop') && !lacksFee.value && (order.fee || !order.isLoading))
    return isReduced && hasFees ? payAmount.value : undefined
  })

  const ofMember = computed(() => {
    const goodsOf = { way: order.way, srcPayAmount: goods.value, orderList: order.orders }
    const srcMbrPayAmount = getSrcMbrPayAmount(order.member, goodsOf)
    const reduced = { payAmount: payAmount.value, discountAmount: couponAmount.value, discountMbrFreeAmount: freeAmount.value }
    return { ...goodsOf, ...reduced, ...fees.value, srcMbrPayAmount, mbrData: order.member }
  })

  /** True where the buyer chooses when he comes. */
  const hasPickup = computed(() => Boolean(order.group?.isAtShop && !order.group.isVirtual) && !isBrought.value && !isTableBill.value)
  /** When the kitchen begins: a buyer who doesn't know that would wait in vain. */
  const kitchenNote = computed(() => {
    const { deliveryflag, diners, known, shop, tableNo } = order
    if (!hasPickup.value || !known.has('shop')) return ''
    if (deliveryflag === Pickup.writtenOff) return '当前为到店核销模式。付款后请先找服务员出示【核销码】，门店核销成功后才会开始备餐哦！'
    const isCounted = diners > 0 || shop?.peopleSwitch !== 1
    return tableNo && isCounted && deliveryflag === Pickup.now && order.way === Way.eatenIn ? '先付费订单，支付成功后出餐' : ''
  })

  return {
    order,
    isTableBill,
    isBrought,
    hasPickup,
    kitchenNote,
    fees,
    goods,
    chosenCoupons,
    couponAmount,
    payable,
    freeOrder,
    freeAmount,
    /** All that is taken off. */
    saved: computed(() => money(accAdd(couponAmount.value, freeAmount.value))),
    payAmount,
    lacksFee,
    total,
    memberGoods: computed(() => ofMember.value.srcMbrPayAmount),
    memberAmount: computed(() => getMbrPayAmount(ofMember.value)),
    memberSaving: computed(() => getMbrSaving(ofMember.value)),
    /** Some coupons take an order out of its draw. */
    staysInDraw: computed(() => chosenCoupons.value.every(({ lottery }) => lottery !== 0)),
    /** The pieces that the page shows: the bill of a table has no gifts on it. */
    itemCount: computed(() => {
      const bought = order.orders.flatMap(({ detail }) => detail).map(({ number }) => number)
      const given = isTableBill.value ? [] : order.gifts.map(({ giftNum }) => giftNum)
      return sumOf([...bought, ...given])
    }),
  }
}
export type Checkout = ReturnType<typeof useCheckout>
