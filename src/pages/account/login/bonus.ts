import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'

/** The picture that tells a new user of his bonus, or nothing if he got none. */
export async function bonusPicture(userId: number): Promise<string | undefined> {
  const { data: isRewarded } = await ask(AppCommon.dowithUserRegister, userId)
  if (!isRewarded) return undefined
  const { data: pops } = await ask(AppCommon.getSysPagePopList, userId, [1], true)
  return pops?.[0]?.photos
}
