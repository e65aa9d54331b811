import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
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
  if (failure) return { failure }
  if (!card) return { data: null }
  const level = card.memberLevelId ? (await ask(getMbrLevel, { levelId: card.memberLevelId })).data : null
  return { data: { ...card, leveInfo: level ?? null } }
}

/** The same, or nothing when it can't be had. */
export async function getCurShopMbrInfo(companyId: number, memberId: number): Promise<ShopMbrCard | null> {
  const { data } = await readShopMbrCard(companyId, memberId)
  return data ?? null
}

/** Why a user can neither spend nor store anything at a shop. */
export function cardFault(card: Pick<ShopMbrInfo, 'memberId' | 'delFlag'> | null): string | undefined {
  if (!card?.memberId) return '获取会员信息失败！'
  if (card.delFlag) return card.delFlag === 2 ? '该会员已冻结请联系店铺管理员解冻处理！' : '该会员已删除请联系店铺管理员处理！'
}
