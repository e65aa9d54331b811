import { removed } from '@/components/lists/changes'
import { isUsable, suggestedCoupon } from '@/components/ordering/couponRules'
import { isCancelled, readPayment } from '@/components/ordering/unpaidOrder'
import { ask, toastFailure } from '@/core/ask'
import { findLast } from '@/core/lists'
import { goback, goInstead } from '@/core/navigation'
import type { Failure, Outcome } from '@/core/outcome'
import { agreed, notice } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getMbrInfo } from '@/core/user'
import { getSourceType } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { readShopMbrCard } from '@/services/member/memberCard'
import type { OrderLineRow, OrderQueryRow } from '@/services/order/order'
import { firstPicture, pathsOf } from '@/services/rows'
import type { Checkout, Piece } from './checkout'
import { Way, tableBill } from '@/services/terms'
import { type CheckoutLine, type PayGroup, payGroupOf, withDetail } from './group'

export interface Entry {
  payNo: string
  /** The address that was chosen on another page. */
  addressId?: number
  /** The order isn't sent to any address. */
  needsNoAddress?: boolean
  /** What the buyer has chosen before he left the page and came back. Then nothing is proposed to him. */
  takenOff?: TakenOff
}
/** Coupons, or an order that a member has free. */
export type TakenOff = Pick<Checkout['order'], 'couponIds' | 'freeOrderId'>

const lineOf = (line: OrderLineRow): CheckoutLine => ({
  ...line,
  photo: firstPicture(pathsOf(line.photos).length ? line.photos : line.productPhotos),
  specs: [line.attributeOne, line.lblname].filter(Boolean).join('/'),
})
const isSentSomewhere = (given: number) => given === Way.sent || given === Way.brought

/** Brings the order and what stands around it. Each piece fails for itself and leaves the others alone. */
export function useCheckoutLoad(
  { order, goods, isBrought, isTableBill }: Checkout,
  page: { leaveForPaidOrder(): unknown; hasSentMoney(): boolean },
) {
  const { visit } = order

  let loading: Promise<unknown> = Promise.resolve()
  /** Resolves when all pieces are there: nobody pays before that, as a late coupon changes the sum. */
  const loaded = () => loading
  function load(entry: Entry) {
    visit.goOn()
    const { count } = visit
    order.isLoading = true
    return (loading = bring(entry).finally(() => {
      if (visit.count === count) order.isLoading = false
    }))
  }

  /** Keeps what the buyer has chosen when the same order comes again. */
  async function bring({ payNo, addressId = 0, needsNoAddress = false, takenOff }: Entry) {
    if (order.group?.payNo !== payNo) Object.assign(order, nothing())
    Object.assign(order, { fault: '', isOver: false }, takenOff && { ...takenOff, isChosen: true })
    const { count } = visit
    const failure = await read(payNo, needsNoAddress)
    if (visit.count !== count || order.isOver) return
    if (failure) {
      order.fault = failure.message || '获取订单信息失败！'
      return toastFailure(failure, '获取订单信息失败！')
    }
    if (addressId > 0) order.deliveryId = addressId
    void bringExtras(order.group!)
    await Promise.all([pieces.shop(), pieces.address(), pieces.member()])
    if (visit.count === count) await pieces.coupons()
  }
  const nothing = () => ({
    group: null,
    known: new Set<Piece>(),
    orders: [],
    recounted: [],
    addresses: [],
    fee: null,
    shop: null,
    gifts: [],
    smallPrize: 0,
    coupons: [],
    otherCoupons: [],
    couponIds: [],
    member: null,
    freeOrders: [],
    freeOrderId: 0,
    isChosen: false,
    offers: [],
  })

  // ---- The order itself ----

  /** The order and its lines as they are now. What was recounted here stays until it is saved. */
  async function read(payNo: string, needsNoAddress = false): Promise<Failure | undefined> {
    const { count } = visit
    const [{ data: rows, failure }, { data: lines, failure: lost }] = await Promise.all([
      readPayment(payNo),
      ask(AppCommon.getOrderDetailList, { payNo }),
    ])
    if (visit.count !== count) return
    if (failure) return failure
    order.isOver = false
    const group = payable(rows, payNo)
    if (!group) return void (order.isOver = true)

    if (!order.group) {
      const { way, deliveryflag, deliverytime, tableNo, diners, sourceId, isAtShop, deliveryId: given } = group
      const deliveryId = isSentSomewhere(way) ? given : needsNoAddress ? -1 : isAtShop ? -99 : given
      Object.assign(order, { way, deliveryflag, deliverytime, tableNo, diners, sourceId, deliveryId })
    }
    const before = order.orders
    const recounted = before.filter(({ orderId }) => order.recounted.includes(orderId))
    const current = lost
      ? group.orders.map(row => ({ ...row, detail: before.find(({ orderId }) => orderId === row.orderId)?.detail ?? [] }))
      : withDetail(group.orders, lines.map(lineOf))
    order.orders = current.map(row => recounted.find(({ orderId }) => orderId === row.orderId) ?? row)
    // A saved order has its table. The guest may still choose another one.
    order.group = { ...group, mustChooseTable: group.mustChooseTable || order.group?.mustChooseTable === true }
    if (!lost) order.known.add('lines')
    else {
      order.known.delete('lines')
      toastFailure(lost, '获取订单明细信息失败！')
    }
  }

  /** What there is to pay. Without it the user is told why, and is led on to another page. */
  function payable(rows: OrderQueryRow[], payNo: string): PayGroup | undefined {
    if (rows.every(isCancelled)) return void leaveGone(payNo)
    if (rows[0].odtype !== tableBill && rows.at(-1)!.userId !== store.sidebar.curUserId) return void leaveForeign()
    if (!rows[0].userId) return void leaveSettled(rows[0])
    return payGroupOf(rows, store.sidebar.curSelTabNo) ?? void page.leaveForPaidOrder()
  }

  /** The page was kept, or its link was passed on, and another user is logged in. */
  async function leaveForeign() {
    await visit.whileShown(notice('这不是你的订单，系统将跳转首页！'))
    void goInstead('/')
  }

  /** Friends have ordered and paid: the bill is theirs now. */
  function leaveSettled({ companyId }: OrderQueryRow) {
    toast('订单已支付！')
    void goInstead('/lifeList', { id: companyId })
  }

  async function leaveGone(payNo: string) {
    removed('orders', payNo)
    const { group } = order
    if (group?.tableNo) {
      toast('该订单已被商家删除，请重新扫码下单!')
      await visit.pause(5000)
      return void goInstead('/lifeList', { id: group.companyId })
    }
    const isLate = group?.payableUntil && group.payableUntil <= Date.now()
    const reason = isLate ? '对不起，该订单已经超过支付时限！' : '该订单已取消，或已超过支付时限！'
    await visit.whileShown(notice(page.hasSentMoney() ? '该订单异常！具体情况请咨询客服！' : reason))
    void goback()
  }

  // ---- What stands around it ----

  async function take<Data>(answer: Promise<Outcome<Data>>, use: (data: Data) => unknown, failed = '') {
    const { count } = visit
    const { data, failure } = await answer
    if (visit.count !== count) return false
    if (!failure) use(data)
    else if (failed) toastFailure(failure, failed)
    return !failure
  }
  const piece = (name: Piece, bring: () => Promise<boolean>) => async () => {
    if (await bring()) order.known.add(name)
  }

  const pieces = {
    shop: piece('shop', () => {
      const wanted = { business: '0,1,2', Id: order.group!.companyId }
      return take(
        ask(AppCommon.getCompanyList, wanted, { size: 2, index: 1 }),
        ([shop]) => (order.shop = shop ?? null),
        '获取店铺信息失败！',
      )
    }),
    address: piece(
      'address',
      async () => order.group!.isVirtual || !isSentSomewhere(order.way) || ((await bringAddresses()) && (await bringFee())),
    ),
    member: piece(
      'member',
      async () => order.group!.isForMoney || take(readMember(order.group!.companyId), member => Object.assign(order, member)),
    ),
    coupons: bringCoupons,
  }

  /** Reads the order anew, and asks for the pieces that are missing. It is called before each step that changes or pays the order. */
  async function renew(): Promise<Failure | undefined> {
    const { count } = visit
    // The page may have gone on to another order meanwhile, which is being read anyway.
    const isSame = () => visit.count === count && order.group !== null
    await loading
    if (!isSame()) return undefined
    const failure = await read(order.group!.payNo)
    if (failure || order.isOver || !isSame()) return failure
    const missing = (['shop', 'address', 'member'] as const).filter(name => !order.known.has(name))
    await Promise.all(missing.map(name => pieces[name]()))
    if (isSame() && !order.known.has('coupons')) await pieces.coupons()
  }

  /** So many looks are left out: the user reads of each that fails, and nobody wants to read every few seconds that the network is gone. */
  let pause = 0
  let failures = 0
  /** Shows what others change on the order. With more dishes another coupon can become usable. */
  async function follow() {
    if (pause > 0) return void pause--
    const { count } = visit
    const before = goods.value
    const failure = await read(order.group!.payNo)
    failures = failure || !order.known.has('lines') ? failures + 1 : 0
    pause = failures * 5
    if (!failure && visit.count === count && !order.isOver && goods.value !== before) await pieces.coupons()
  }

  /** The checkout doesn't wait for these. */
  const bringExtras = ({ payNo, companyId }: PayGroup) =>
    Promise.all([
      take(ask(AppCommon.getOrderSmallRedAmount, { payno: payNo }), prize => (order.smallPrize = prize), '获取订单小红包金额失败！'),
      take(ask(AppCommon.getGiftListByPayNo, { payNo }), gifts => (order.gifts = gifts), '获取赠品信息失败！'),
      visit.whileShown(AppCommon.getMyShopPromotionList(store.sidebar.curUserId)).then(shops => {
        order.ownCodes = shops.filter(shop => shop.companyId === companyId).map(({ code }) => code)
      }),
    ])

  // ---- Where it goes ----

  const bringAddresses = () =>
    take(
      ask(AppCommon.getAddrList, { userId: store.sidebar.curUserId, way: isBrought.value ? 0 : 1 }),
      addresses => {
        const chosen = addresses.find(({ id }) => id === order.deliveryId) ?? findLast(addresses, ({ selected }) => selected === 1)
        Object.assign(order, { addresses, deliveryId: chosen?.id ?? 0 })
      },
      '获取收货地址信息失败！',
    )

  /** The delivery fee depends on the address. A price below 0 is none, so it is asked for again. */
  async function bringFee() {
    const { deliveryId } = order
    if (!isBrought.value || deliveryId <= 0) return true
    const { payNo, fgfee } = order.group!
    const { count } = visit
    const { data: fee, failure } = await ask(AppCommon.getOrderTawDevliveryFee, { orderId: payNo, deliveryId })
    // The buyer has chosen another address meanwhile, whose fee is still to be asked for.
    if (visit.count !== count || order.deliveryId !== deliveryId) return false
    if (!failure) order.fee = fee
    else if (!fgfee) toastFailure(failure, '获取配送费失败！')
    return fgfee === 1 || (fee?.subfeeAll ?? -1) >= 0
  }
  /** The address is written onto the order, which a second phone can have paid since it was read. */
  async function chooseAddress(deliveryId: number) {
    Object.assign(order, { deliveryId, fee: null })
    order.known.delete('address')
    const failure = await renew()
    if (failure) toastFailure(failure, '获取配送费失败！')
  }

  // ---- What is taken off: coupons, or an order that a member has free. Never both. ----

  type OfMember = Pick<typeof order, 'member' | 'freeOrders' | 'offers'>
  async function readMember(companyId: number): Promise<Outcome<OfMember>> {
    const none: OfMember = { member: null, freeOrders: [], offers: [] }
    const { curUserId: userId, curMbrId } = store.sidebar
    const { data: user, failure } = curMbrId > 0 ? { data: { id: curMbrId } } : await ask(getMbrInfo, { userId })
    if (failure && !failure.refused) return { failure }
    const memberId = user?.id ?? 0
    if (memberId <= 0) return { data: none }
    store.tooggleCurMbrId(memberId)

    const [card, free] = await Promise.all([
      readShopMbrCard(companyId, memberId),
      ask(AppCommon.getMbrShopRechgFreeList, { companyId, memberId, status: 0, delFlag: 0 }),
    ])
    if (card.failure && !card.failure.refused) return card
    if (!card.data) return { data: none }
    if (free.failure && !free.failure.refused) return free
    const offers = free.data?.length === 0 ? await ask(AppCommon.getMbrRechargeItemList, { type: 1, companyId }) : { data: [] }
    return { data: { member: card.data, freeOrders: free.data ?? [], offers: offers.data ?? [] } }
  }

  /** The free orders that the member had when he was last asked about them. Storing value can bring another one. */
  let offered = 0
  async function bringCoupons() {
    const isFirst = !order.known.has('coupons')
    const { payNo, companyId } = order.group!
    const { curUserId: userId } = store.sidebar
    const wanted = { iscan: 1, isUsed: 0, payNo, userId, ...(isTableBill.value && { tmpuId: userId }), ...(companyId > 0 && { companyId }) }
    const { count } = visit
    const isKnown = await take(
      ask(AppCommon.getCouponList, wanted, { size: 1000, index: 1 }),
      ({ articles }) => {
        const types = order.orders.map(({ spellType }) => getSourceType(spellType))
        order.coupons = articles.filter(coupon => !order.group!.isForMoney && isUsable(coupon, types, goods.value))
        order.otherCoupons = articles.filter(coupon => !order.coupons.includes(coupon))
      },
      '获取优惠券失败！',
    )
    if (visit.count !== count) return
    if (!order.isChosen && (isFirst || order.freeOrders.length > offered)) await propose()
    offered = order.freeOrders.length
    if (!isKnown || visit.count !== count) return
    order.known.add('coupons')
    order.isChosen &&= !order.known.has('member')
  }

  async function propose() {
    const { count } = visit
    const [freeOrder] = order.freeOrders
    const question = '优惠券和免单额度只能二选一使用，建议使用免单额度支付。您确定吗？'
    const isFree = freeOrder && (!order.coupons.length || (await agreed(question, '提示', { confirm: '使用免单', cancel: '使用优惠券' })))
    if (visit.count !== count) return
    order.freeOrderId = isFree ? freeOrder.id : 0
    order.couponIds = isFree ? [] : [suggestedCoupon(order.coupons, goods.value)].flatMap(coupon => coupon?.id ?? [])
  }

  return { load, loaded, renew, follow, chooseAddress }
}
export type CheckoutLoad = ReturnType<typeof useCheckoutLoad>
