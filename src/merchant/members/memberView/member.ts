/*
 * Looks up one member of a shop and then, if he has a level, that level. The second request needs
 * the level id from the first, so they run one after the other.
 */
import { ask } from '@/core/ask'
import type { Failure, Outcome } from '@/core/outcome'
import * as AppCommon from '@/services/AppCommon'
import type { MemberLevel, ShopMember } from '@/services/member/member'

export interface KnownMember {
  member: ShopMember
  level: MemberLevel | null
}
/**
 * Stands in for a failure when the request succeeded but found nobody.
 */
export const notThere: Failure = { refused: true, message: '', code: 0 }

/** A member of a shop, with his level, if he has one. */
export async function askForMember(companyId: number, memberId: number): Promise<Outcome<KnownMember>> {
  const { data, failure } = await ask(AppCommon.getMbrInfoList, { companyId, memberId }, { size: 1, index: 1 })
  if (!data?.length) return { failure: failure ?? notThere }
  const [member] = data
  const levelId = member.memberLevelId
  // A level that can't be read becomes null and does not fail the whole answer.
  return { data: { member, level: levelId > 0 ? ((await ask(AppCommon.getMbrLevel, { levelId })).data ?? null) : null } }
}
