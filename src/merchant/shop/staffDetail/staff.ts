/*
 * Supplies the blank record of a staff member, the checks on a filled one, and the list of a
 * shop's staff names. The two checks complement each other: staffFault lets an empty name or a
 * rank of 0 through, and isComplete knows nothing of lengths or form.
 */
import { isMobilePhone } from '@/core/checks'
import { ask, takeFrom } from '@/core/ask'
import { getStrlengthB } from '@/core/text'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { ShopStaff } from '@/services/merchant/shopStaff'

/**
 * The rank starts at 0, which isComplete refuses until one is chosen.
 */
export const newStaff = (companyId: number): ShopStaff => ({
  id: 0,
  companyId,
  staffName: '',
  staffRankId: 0,
  staffSex: 0,
  staffPhone: '',
  staffIcon: '',
  staffCard: '',
})

/** Nobody is saved without these. */
export const isComplete = ({ staffName, staffPhone, staffRankId }: ShopStaff) =>
  Boolean(staffName.trim() && staffPhone.trim() && staffRankId > 0)

export function staffFault({ staffName, staffPhone, staffCard }: ShopStaff): { [Field in keyof ShopStaff]?: string } | undefined {
  if (getStrlengthB(staffName) > 64) return { staffName: '姓名不能超过64个字符长度！' }
  if (staffPhone.length > 11) return { staffPhone: '手机号不能超过11位！' }
  if (staffCard.length > 18) return { staffCard: '身份证号不能超过18位！' }
  // Comes last, so that a phone that is too long hears of its length and not merely that it is
  // wrong.
  if (!isMobilePhone(staffPhone)) return { staffPhone: '手机号不正确！' }
}

/** All who work at a shop. */
export const staffNames = (companyId: number) =>
  takeFrom(ask(MerchantApi.getStaffList, { companyId }), ranks =>
    ranks.flatMap(({ list }) => list).map(({ id, staffName }) => ({ id, name: staffName })),
  )
