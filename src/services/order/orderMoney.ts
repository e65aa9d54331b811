import { ask } from '@/core/ask'
import { accDiv, accMul, accSub, roundToDecimals, sumOf } from '@/core/money'
import { upgradeList } from '../choices'
import { getOrderAmount } from './orderPay'
import { store } from '@/core/store'
import { getNumListByStr, type Id } from '@/core/values'
import { getMbrInfoSingle, type MemberLevel } from '../member/member'
import type { ShopMbrCard } from '../member/memberCard'
import { money } from '../rows'
import { Way } from '../terms'

// What an order costs, to the cent: with coupons, as a member, and with what take-away adds. All amounts are yuan.

const less = (amount: number, reduction: number) => Math.max(0, Number(accSub(amount, reduction)))

interface Coupon {
  /** 0 takes money off a larger order, 1 off any, 2 a share of it. */
  mold: number
  couponMoney: number
  /** 8.5 leaves 85 %. */
  discount: number
}

/** What coupons take off an amount, never more than all of it. Of several shares only the one that leaves most counts. */
export function getCouponAmount(amount: number, coupons: readonly Coupon[] = []): number {
  const off = (mold: number) => sumOf(coupons.filter(coupon => coupon.mold === mold).map(({ couponMoney }) => couponMoney))
  const rest = less(less(amount, off(1)), off(0))
  const discount = Math.max(0, ...coupons.filter(({ mold }) => mold === 2).map(coupon => coupon.discount))
  const left = discount > 0 ? roundToDecimals(accDiv(accMul(rest, discount), 10), 2) : rest
  return money(accSub(amount, left))
}

/** The packing (`bgfee`) and, unless the shop bears it (`fgfee` 1), the way (`wm`) are added to what is brought. */
export const calculateRealAmount = (amount: number, reduction: number, way: number, fgfee: number, bgfee: number, wm: number) =>
  getOrderAmount(reduction > 0 ? Number(accSub(amount, reduction)) : amount, way, bgfee, wm, fgfee, store.sidebar.limitQPDecCnt)

// ---- As a member ----

type Member = Pick<ShopMbrCard, 'premode' | 'leveInfo'> | null | undefined
interface Line {
  product_id: Id
  price: number
  number: number
}
interface MemberOrder {
  way: number
  /** What the goods cost everybody. */
  srcPayAmount: number
  orderList: { detail: Line[] }[]
}

/** What a member pays of an amount: 0.85 of it. Without a level that gives something, all. */
const memberShare = (premode: number, discount: number) => (premode === 1 && discount > 0 ? accDiv(discount, 10) : 1)

export const getSrcMbrAllPayAmount = (member: Member, amount: number) => {
  const share = memberShare(member?.premode ?? 0, member?.leveInfo?.discount ?? 0)
  return share === 1 ? amount : roundToDecimals(accMul(amount, share), 2)
}

/** The goods line by line. What a level leaves out at take-away (`dishType` 1) or at the shop (0) costs a member as much as everybody. */
export function getMbrOrderAmount(
  premode: number,
  discount: number,
  dishType: number,
  dishesList: MemberLevel['dishesList'],
  { srcPayAmount, orderList }: Omit<MemberOrder, 'way'>,
): number {
  const share = memberShare(premode, discount)
  if (share === 1 || !orderList.length) return srcPayAmount
  const excluded = dishesList.find(dishes => dishes.dishType === dishType)?.dishIds ?? []
  const priceOf = ({ product_id, price, number }: Line) => accMul(accMul(price, number), excluded.includes(String(product_id)) ? 1 : share)
  return roundToDecimals(sumOf(orderList.flatMap(({ detail }) => detail.map(priceOf))), 2)
}

/** The goods at the price of a member. It begins with what they cost everybody, so that nothing is taken off twice. */
export function getSrcMbrPayAmount(member: Member, order: MemberOrder): number {
  const { discount = 0, dishesList = [] } = member?.leveInfo ?? {}
  if (!dishesList.length || !order.orderList.some(({ detail }) => detail.length)) return getSrcMbrAllPayAmount(member, order.srcPayAmount)
  return getMbrOrderAmount(member!.premode, discount, Number(order.way === Way.brought), dishesList, order)
}

interface PaidOrder extends MemberOrder {
  mbrData: Member
  /** What is to be paid after coupons and a free order. */
  payAmount: number
  /** The goods at the price of a member. */
  srcMbrPayAmount: number
  /** What coupons and a free order have taken off. */
  discountAmount: number
  discountMbrFreeAmount: number
  fgfee: number
  bgfee: number
  wm: number
}

const isReduced = ({ discountAmount, discountMbrFreeAmount }: PaidOrder) => discountAmount > 0 || discountMbrFreeAmount > 0

/** What a member pays for an order with his stored value. */
export function getMbrPayAmount(order: PaidOrder): number {
  const { mbrData, payAmount, srcMbrPayAmount, way, fgfee, bgfee, wm } = order
  if (isReduced(order) && payAmount > 0) return getSrcMbrAllPayAmount(mbrData, payAmount)
  return calculateRealAmount(srcMbrPayAmount, 0, way, fgfee, bgfee, wm)
}
/** What a member saves when he pays with his stored value. */
export const getMbrSaving = (order: PaidOrder) =>
  isReduced(order) ? money(accSub(order.payAmount, getMbrPayAmount(order))) : money(accSub(order.srcPayAmount, order.srcMbrPayAmount))

/** Of kind 0 what a member pays, of kind 1 what he saves. */
export const getOrderMbrTypeAmount = (order: PaidOrder, kind: number) => [getMbrPayAmount, getMbrSaving][kind]?.(order) ?? 0

// ---- What a member can pay with ----

type Purse = Pick<ShopMbrCard, 'balance' | 'memberTakeOut'>

/** The stored value, where it may be spent: 0 at the shop, 1 for take-away, 2 at the till. */
export const getMbrTakeOutBalance = (member: Purse | null | undefined, place: number) =>
  member && getNumListByStr(member.memberTakeOut, ',').includes(place) ? member.balance : 0

export async function getMbrBalance(companyId: number, memberId: number, place: number): Promise<number> {
  const { data } = await ask(getMbrInfoSingle, { companyId, memberId, delflag: 0 })
  return getMbrTakeOutBalance(data, place)
}

// ---- A level in words ----

export const levelName = ({ levelName }: Pick<MemberLevel, 'levelName'>) => `${levelName.replaceAll('会员', '')}会员`

export function levelOffer({ preMode, discount, giftPoints }: Pick<MemberLevel, 'preMode' | 'discount' | 'giftPoints'>): string {
  const offer = preMode === 1 ? `可享受整单${discount}折` : '无优惠'
  return giftPoints > 0 ? `${offer}，赠送${giftPoints}积分` : offer
}

/** 黄金会员享8.5折 */
export const levelShare = (name: string, discount: number) => `${name.replaceAll('会员', '') || '普通'}会员享${discount}折`

/** How a member reaches a level. */
export function levelThreshold({ upgradeType, requiredAmount }: Pick<MemberLevel, 'upgradeType' | 'requiredAmount'>): string {
  const kind = upgradeList.find(({ value }) => value === upgradeType)
  if (!kind) return '无门槛'
  return requiredAmount > 0 ? `${kind.text}达到${requiredAmount}元` : kind.text
}

/** Of kind 0 its name, of kind 1 what it offers, of kind 2 how it is reached. */
export const getMbrLevelInfo = (kind: number, level: MemberLevel) => [levelName, levelOffer, levelThreshold][kind]?.(level) ?? ''
