import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { kept } from '@/core/storage'
import { getMbrInfoSingle, getMbrLevel, type MemberLevel, type ShopMbrInfo } from './member'

/** A card with its level. */
export interface ShopMbrCard extends ShopMbrInfo {
  leveInfo: MemberLevel | null
}
declare module '@/core/store/types' {
  interface KeptRecords {
    shopMbrCard: ShopMbrCard
  }
}

/**
 * The card of a person (`memberId`) at a shop as it is now, if there is one. `isWhole` is false when its level did not come.
 * In `anyState` a frozen or deleted one is found too; who has none has an empty card there, which names no member.
 */
export async function readShopMbrCard(
  companyId: number,
  memberId: number,
  anyState = false,
): Promise<Outcome<(ShopMbrCard & { isWhole: boolean }) | null>> {
  const { data: card, failure } = await ask(getMbrInfoSingle, { companyId, memberId, ...(!anyState && { delflag: 0 }) })
  if (failure) return { failure }
  if (!card) return { data: null }
  const level = card.memberLevelId ? await ask(getMbrLevel, { levelId: card.memberLevelId }) : { data: null }
  return { data: { ...card, leveInfo: level.data ?? null, isWhole: level.data !== undefined } }
}

/** The same, kept until another one is asked for, or its owner has paid with it. */
export async function getCurShopMbrInfo(companyId: number, memberId: number): Promise<ShopMbrCard | null> {
  const last = kept.shopMbrInfo.read()
  if (last && Number(last.companyId) === Number(companyId) && Number(last.memberId) === Number(memberId)) return last

  const { data, failure } = await readShopMbrCard(companyId, memberId)
  if (!data) {
    if (!failure || failure.refused) kept.shopMbrInfo.remove()
    return null
  }
  const { isWhole, ...card } = data
  if (isWhole) kept.shopMbrInfo.write(card)
  return card
}
