import { getNumListByStr } from '@/core/values'
import type { CouponRow } from '@/services/order/coupons'

/** ￥20, or 9折. */
export const couponValue = ({ mold, couponMoney, discount }: Pick<CouponRow, 'mold' | 'couponMoney' | 'discount'>) =>
  mold === 2 ? `${discount}折` : `￥${couponMoney}`

type Coupon = Pick<CouponRow, 'id' | 'mold' | 'couponMoney' | 'fullMoney' | 'discount' | 'useType' | 'validDate'>

/** Whether an order of these types and this amount takes a coupon. */
export const isUsable = ({ useType, validDate, fullMoney }: Coupon, types: readonly number[], goods: number, now = new Date()) =>
  getNumListByStr(useType, ',').some(type => types.includes(type)) && validDate > now && fullMoney <= goods

/** The first coupon, unless a later one is worth more and stays within the `limit`. */
const best = <Row extends Coupon>(coupons: Row[], worth: (coupon: Row) => number, limit = Infinity) =>
  coupons.reduce<Row | undefined>(
    (best, coupon) => (!best || (worth(coupon) > worth(best) && worth(coupon) <= limit) ? coupon : best),
    undefined,
  )

/** The coupon that is chosen for the buyer: one with a fixed amount, or else one with a discount. */
export function suggestedCoupon<Row extends Coupon>(usable: Row[], goods: number): Row | undefined {
  const ofKind = (mold: number) => usable.filter(coupon => coupon.mold === mold)
  const reduction = best(ofKind(0), ({ couponMoney }) => couponMoney, goods)
  const deduction = best(ofKind(1), ({ couponMoney }) => couponMoney, goods)
  if (reduction && deduction) return reduction.couponMoney > deduction.couponMoney ? reduction : deduction
  return reduction ?? deduction ?? best(ofKind(2), ({ discount }) => discount) ?? usable[0]
}

/** Why the buyer can't choose a coupon himself, or nothing. */
export function couponFault({ mold, fullMoney, couponMoney }: Coupon, payable: number): string | undefined {
  if (mold !== 0) return
  if (fullMoney > payable) return '对不起，订单金额未达到该券满减额度！'
  if (couponMoney > payable) return '优惠额度已超过应付金额！'
}
