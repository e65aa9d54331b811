/*
 * Lists a user's coupons by state, shop and page, and lets him set `isvw` on them. Both operations
 * start from the coupons of the session's user, so an id of somebody else's coupon changes
 * nothing.
 */
import type { CouponSample } from '../data/coupons'
import { platformId } from '../data/shops'
import { matching, pagedShort } from '../lists'
import { type Asked, type Operations, Whole } from '../operation'
import type { State } from '../state'

const own = ({ userId }: Asked, { coupons }: State) => coupons.filter(coupon => coupon.userId === userId)

/** `isover` 3 asks for all that can't be used any more. */
function isWanted({ isUsed, over_date }: CouponSample, { params }: Asked): boolean {
  const isOver = new Date(over_date) < new Date()
  // This goes before `isUsed`, which is then ignored.
  if (params.isover === '3') return isUsed === 1 || isOver
  // "0" leaves out expired coupons as well as used ones; without `isUsed` all of them pass, even
  // expired ones.
  return params.isUsed === '0' ? !isUsed && !isOver : !params.isUsed || isUsed === Number(params.isUsed)
}

export const couponOperations: Operations = {
  'product_coupons/QueryUserSpellCoupons': {
    owner: 'userId',
    answer(asked, state) {
      const { companyId } = asked.params
      // The filters run before paging, so that pages and `cnt` rest on the same list.
      const fitting = matching(own(asked, state), asked, {
        mbty: 'mbty',
        isvw: 'isvw',
        useorderid: 'useorderid',
        awayorderid: 'awayorderid',
        awaypayno: 'awaypayno',
      })
        .filter(coupon => isWanted(coupon, asked))
        // Every shop takes those of the platform.
        .filter(coupon => !companyId || [platformId, Number(companyId)].includes(coupon.companyId))
      // They are counted once: the next pages don't say how many there are.
      const isFirst = Number(asked.params.pIndex ?? 1) === 1
      // On later pages `isFirst` is false, and spreading that adds no `cnt` at all.
      return new Whole({ data: pagedShort(fitting, asked), ...(isFirst && { cnt: fitting.length }) })
    },
  },
  'product_coupons/UpdateUseSpellCouponsVW': {
    role: 'personal',
    answer(asked, state) {
      for (const coupon of matching(own(asked, state), asked, { id: 'id' })) coupon.isvw = Number(asked.params.isvw)
    },
  },
}
