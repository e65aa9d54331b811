import { ask } from '@/core/ask'
import { kept } from '@/core/storage'
import { getMbrInfoSingle, getMbrLevel, type MemberLevel, type ShopMbrInfo } from './member'

/** A card with its level. */
export interface ShopMbrCard extends ShopMbrInfo {
  leveInfo: MemberLevel | null
}

/** The card of a person (`memberId`) at a shop, or nothing. It is kept until another one is asked for, or its owner has paid with it. */
export async function getCurShopMbrInfo(companyId: number, memberId: number): Promise<ShopMbrCard | null> {
  const last = kept.shopMbrInfo.read()
  if (last && Number(last.companyId) === Number(companyId) && Number(last.memberId) === Number(memberId)) return last

  const { data: card, failure } = await ask(getMbrInfoSingle, { companyId, memberId, delflag: 0 })
  if (!card) {
    if (!failure || failure.refused) kept.shopMbrInfo.remove()
    return null
  }
  const level = card.memberLevelId ? await ask(getMbrLevel, { levelId: card.memberLevelId }) : { data: null }
  const whole = { ...card, leveInfo: level.data ?? null }
  // A card whose level did not come is asked for again.
  if (level.data !== undefined) kept.shopMbrInfo.write(whole)
  return whole
}
