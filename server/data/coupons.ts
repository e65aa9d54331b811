import type { Id } from '@/core/values'
import { day } from '../time'
import { platformId } from './shops'

const dayText = (now: Date, days: number) => `${new Date(now.getTime() + days * day).toLocaleDateString('sv-SE')} 23:59:59`

const plain = {
  companyId: platformId,
  /** 0 with a threshold, 1 without one, 2 a discount in tenths. */
  mold: 0,
  couponMoney: 0,
  fullMoney: 0,
  discount: 0,
  /** Where it came from; 2 and 11 to 14 are the mall for members. */
  mbty: 0,
  content: '',
  ruleContent: '<p>每单限用一张，不找零，不兑换现金。</p>',
  isUsed: 0,
  /** 1 once the user has seen it. */
  isvw: 1,
  /** The types of group buys that take it. */
  useType: '4,8,12,13,14,15,16,17,18',
  /** 1: the order stays in the draw. */
  lottery: 1,
  useorderid: '',
  awayorderid: '',
  awaypayno: '',
  updateDate: '',
}

/** What everybody has in his purse: a coupon of each kind, one that is used and one that is over. */
export const sampleCoupons = (users: { id: number }[], now: Date) =>
  users
    .flatMap(({ id: userId }) => [
      { ...plain, userId, name: '满60减8', couponMoney: 8, fullMoney: 60, ends: 20 },
      { ...plain, userId, name: '3元无门槛券', mold: 1, couponMoney: 3, mbty: 11, isvw: 0, ends: 6 },
      {
        ...plain,
        userId,
        name: '火锅9折',
        mold: 2,
        discount: 9,
        companyId: 101,
        lottery: 0,
        content: '<p><b>海岸城店</b>可用，用券不抽奖</p>',
        ends: 45,
      },
      { ...plain, userId, name: '会员礼券5元', mold: 1, couponMoney: 5, mbty: 2, isvw: 0, ends: 30 },
      { ...plain, userId, name: '满30减4', couponMoney: 4, fullMoney: 30, isUsed: 1, updateDate: dayText(now, -12), ends: 3 },
      { ...plain, userId, name: '奶茶2元券', mold: 1, couponMoney: 2, companyId: 102, ends: -5 },
    ])
    .map(({ ends, ...coupon }, at) => ({ ...coupon, id: `179012345678900${7001 + at}` as Id, ...validFor60Days(now, ends) }))
export type CouponSample = ReturnType<typeof sampleCoupons>[number]

function validFor60Days(now: Date, ends: number) {
  const [start, end] = [dayText(now, ends - 60), dayText(now, ends)]
  return { createDate: start, startTime: start, endTime: end, over_date: end }
}

/** Is won in a draw of its shop. */
export const prizeCoupon = (won: Pick<CouponSample, 'id' | 'userId' | 'companyId' | 'awaypayno'>, now: Date): CouponSample => ({
  ...plain,
  ...validFor60Days(now, 60),
  name: '抽奖礼券5元',
  mold: 1,
  couponMoney: 5,
  ...won,
})

/** Comes with the largest recharge (`awayorderid`). */
export const rechargeCoupon = (userId: number, awayorderid: string, id: Id): CouponSample => ({
  ...plain,
  id,
  userId,
  awayorderid,
  ...validFor60Days(new Date(), 60),
  name: '火锅满100减10',
  couponMoney: 10,
  fullMoney: 100,
  companyId: 101,
})
