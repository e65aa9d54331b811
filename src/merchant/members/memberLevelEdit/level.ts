/*
 * A blank membership level for a shop's edit form, the check of its discount and the names of the
 * levels that a shop has already. Whether the new level is the default one is decided by the
 * caller through `isFirst`.
 */
import type { Fault } from '@/components/forms/form'
import { ask, takeFrom } from '@/core/ask'
import { sumOf } from '@/core/money'
import type { MemberLevel } from '@/services/member/member'
import * as MerchantApi from '@/services/merchant/MerchantApi'

/** Customers who become members begin at the shop's first level. */
export const newLevel = (companyId: number, isFirst: boolean): MemberLevel => ({
  memberLevelId: 0,
  companyId,
  levelName: '',
  upgradeType: -1,
  requiredAmount: 0,
  preMode: 0,
  discount: 0,
  giftPoints: 0,
  isDefault: Number(isFirst),
  dishesList: [],
})

/**
 * Adds up the dishes of all groups: two groups with 2 and 3 `dishIds` give 5.
 */
export const excludedCount = ({ dishesList }: MemberLevel) => sumOf(dishesList, ({ dishIds }) => dishIds.length)

/**
 * Undefined means that nothing is wrong; with a `preMode` other than 1 the discount is not looked
 * at.
 */
export function levelFault({ preMode, discount }: MemberLevel): Fault<'discount'> {
  if (preMode !== 1) return
  // Written as a negation so that NaN is refused as well as 0. Exactly 10 passes both checks.
  if (!(discount > 0)) return { discount: '请输入折扣！' }
  if (discount > 10) return { discount: '折扣不能大于10！' }
}

/** The levels that a shop has. */
export const levelNames = (companyId: number) =>
  takeFrom(ask(MerchantApi.getMemberLevelList, { companyId }), levels =>
    levels.map(({ memberLevelId, levelName }) => ({ id: memberLevelId, name: levelName })),
  )
