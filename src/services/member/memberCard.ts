import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { shopMember } from '@/core/storage'
import { toast } from '@/core/toast'
import { getMbrInfoSingle, getMbrLevel, type MemberLevel, type ShopMbrInfo } from './member'

/** A card with its level. */
export interface ShopMbrCard extends ShopMbrInfo {
  leveInfo: MemberLevel | null
}

/**
 * The card of a person (`memberId`) at a shop as it is now, if there is one. In `anyState` a frozen or deleted one is found too; somebody without one
 * has an empty card there, which names no member.
 */
export async function readShopMbrCard(companyId: number, memberId: number, anyState = false): Promise<Outcome<ShopMbrCard | null>> {
  const { data: card, failure } = await ask(getMbrInfoSingle, { companyId, memberId, ...(!anyState && { delflag: 0 }) })
  if (failure) return failure.refused && !anyState ? { data: null } : { failure }
  if (!card) return { data: null }
  const level = card.memberLevelId ? (await ask(getMbrLevel, { levelId: card.memberLevelId })).data : null
  return { data: { ...card, leveInfo: level ?? null } }
}

declare module '@/core/store/types' {
  interface KeptRecords {
    shopMember: ShopMbrCard
  }
}
/** The card that pages show one after the other. Who changes what is on it clears it. */
export const setCurShopMbrInfo = (card?: ShopMbrCard | null) => (card ? shopMember.write(card) : clearCurShopMbrInfo())
export const clearCurShopMbrInfo = () => shopMember.remove()

/** The card as it was read last, nothing when it can't be had. Whoever lets the member spend something asks `readShopMbrCard`. */
export async function getCurShopMbrInfo(companyId: number, memberId: number): Promise<ShopMbrCard | null> {
  const known = shopMember.read()
  if (known?.companyId === companyId && known.memberId === memberId) return known
  const { data: card = null, failure } = await readShopMbrCard(companyId, memberId)
  if (!failure) setCurShopMbrInfo(card)
  return card
}
/** Puts it into a field of the page. */
export async function setPageShopMbrInfo<Field extends string>(
  page: { [K in Field]?: ShopMbrCard | null },
  companyId: number,
  memberId: number,
  field: Field,
) {
  const card = await getCurShopMbrInfo(companyId, memberId)
  if (card) page[field] = card
  else toast('获取会员信息失败！')
}

/** Why a user can neither spend nor store anything at a shop. */
export function cardFault(card: Pick<ShopMbrInfo, 'memberId' | 'delFlag'> | null): string | undefined {
  if (!card?.memberId) return '获取会员信息失败！'
  if (card.delFlag) return card.delFlag === 2 ? '该会员已冻结请联系店铺管理员解冻处理！' : '该会员已删除请联系店铺管理员处理！'
}
