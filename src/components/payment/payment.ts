import { store } from '@/core/store'
import { type Id, idOf } from '@/core/values'
import type { ShopMbrCard } from '@/services/member/memberCard'
import { PayKind } from '@/services/terms'

/*
 * Every payment of the app is taken by one pop. A screen has it in its template and hands it what is to be paid:
 *
 *   const { Pop: PayforCommonPop, open: pay } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
 *   pay({ ...orderPayment(payNo, couponIds), payAmount })
 *
 *   <PayforCommonPop @set-valid-pay-amount="checkAmount" @to-payfor-completed="finish" />
 *
 * `checkAmount` gets a `ValidPayAmount` before any money of an order moves, and answers whether the server agrees to it. `finish` gets the
 * `PayforResult`, once for each payment, also after one that went on in another app. An order that costs nothing is paid without the pop
 * being seen, and missing shopping coins are bought on the way.
 *
 * In WeChat's browser the user may have to leave for an authorisation first. He comes back to the page's address with an `openid`:
 *
 *   if (route.query.openid) (await ready())?.getPagePrePayInfo(route.query)
 */

/** WeChat, Alipay, the user's cash, his shopping coins, and what he has stored as a member of a shop. */
export type PayWay = 'wx' | 'zfb' | 'balance' | 'coin' | 'mbr'

export interface OrderPayParams {
  kind: PayKind
  /** The number of what is paid: a payment of orders, or a recharge. */
  orderId: string
  /** Further details for the server, at the end of the attach. */
  attachInfo: string
  orderDescribe: string
  payAmount: number
  /** The page to which WeChat's authorisation leads back. */
  curPagePath: string

  /** The way that is chosen at first. */
  paytype?: PayWay
  /** Cash can always pay for orders, but for a recharge only with this. */
  isWithBlance?: boolean
  /** The pop offers to buy missing shopping coins. */
  isGWBRecharge?: boolean

  /** The user as a member of the shop: his card, the free order that he uses (0 for none), and what he pays and saves as a member. */
  curMbrInfo?: (ShopMbrCard & { selOrderFreeID: Id }) | null
  payMbrAmount?: number
  payMbrDiscount?: number
  /** Where the stored value has to be valid: 0 at the shop, 1 for take-away. */
  takeOut?: 0 | 1

  /** 1 for a deposit, 2 for the rest that is paid after it. */
  orderPayType?: number
  /** 1: the order is used at the shop. */
  isWOType?: number
  /** Several phones can pay for this order: it is the bill of a table. */
  isCheckLock?: boolean
  /** Coins and stored value can't pay for this. */
  isVirtual?: boolean
}

/** The user's choice: an amount to pay in one way, and what is taken from his cash or coins beside it. */
export interface ValidPayAmount {
  payType: PayWay | 'zero'
  payAmount: number
  balanceAmount: number
  coinAmount: number
}

export interface PayforResult {
  /** 1 paid, 0 cancelled in the payment app, -1 failed, -9 the pop was closed. */
  tag: 1 | 0 | -1 | -9
  /** Why the payment has failed. The user has been told already. */
  message: string
  /** The number of what was paid. The server gives some recharges a new one. */
  orderId: string
  paytype: PayWay | 'zero' | ''
}

// ---- What is kept while the user is outside ----

/** A payment that waits until WeChat has told who the user is. */
export interface SrcPayOrder {
  /** The order that the page is about, also while coins are bought for it. */
  orderId: string
  params: OrderPayParams
  choice: ValidPayAmount
  waiting?: WaitingOrder
}
/** An order that is paid with coins once they have arrived. */
export interface WaitingOrder {
  order: OrderPayParams
  /** The coins that the user had, and those that he buys. */
  held: number
  bought: number
}

/** Where /payResult leads: 0 to the checkout of a pay number, else to a page of recharges (1 coins, 2 members, 3 wallet, 4 shops) with its query. */
export type PayforPayNo = { tag: 0; orderNo: string } | { tag: 1 | 2 | 3 | 4; orderNo: Record<string, string | number> }
declare module '@/core/store/types' {
  interface KeptRecords {
    waitingPayment: SrcPayOrder
    paidNumber: PayforPayNo
  }
}

// ---- What the screens have paid ----

export const orderPayment = (payNo: string, couponIds: readonly Id[] = []) => ({
  kind: PayKind.order,
  orderId: payNo,
  attachInfo: [payNo, couponIds.join('*')].filter(Boolean).join('_'),
  orderDescribe: '订单支付',
  isGWBRecharge: true,
  curPagePath: 'toddxq',
})
/** The coupons that a payment of orders was begun with. */
export const couponIdsOf = ({ attachInfo }: OrderPayParams): Id[] => attachInfo.split('_')[1]?.split('*').map(idOf) ?? []

/** Recharges get their number from the client: what or whom they are for, and the time. */
const rechargeNumber = (letters: string, id: number) =>
  `${letters}-${id}-${Math.floor(Date.now() / 1000)}${Math.round(Math.random() * 1000)}`

/** Buys shopping coins by a plan, for the user himself or for somebody else. */
export function coinRecharge(plan: { id: number; name: string; price: number }, receiverId = store.sidebar.curUserId) {
  const orderId = rechargeNumber('CZ', receiverId)
  const attachInfo = [plan.id, receiverId, orderId].join('_')
  return { kind: PayKind.coins, orderId, attachInfo, orderDescribe: plan.name, payAmount: plan.price, curPagePath: 'exchangeRecharge' }
}

/** Stores value on a member's card, by one of the shop's offers. */
export function memberRecharge(offer: { id: number; pay_amount: number }, companyId: number) {
  const orderId = rechargeNumber('CZMBR', offer.id)
  return {
    kind: PayKind.member,
    orderId,
    attachInfo: [offer.id, store.sidebar.curUserId, companyId, orderId].join('_'),
    orderDescribe: `会员充值${offer.pay_amount}元`,
    payAmount: offer.pay_amount,
    curPagePath: 'mbrRecharge',
  }
}

/** Pays into the shop's account with the platform. */
export function shopRecharge(payAmount: number) {
  const { curUserId } = store.sidebar
  const [time, chance] = [Date.now(), Math.floor(Math.random() * 36 ** 6)].map(number => number.toString(36).toUpperCase())
  return {
    kind: PayKind.shop,
    orderId: `CZQZV-${curUserId}-${time}-${chance}`,
    attachInfo: `recharge_0,,${curUserId}`,
    orderDescribe: '商家充值',
    payAmount,
    curPagePath: 'finRecharge',
  }
}
