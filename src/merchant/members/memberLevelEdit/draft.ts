import { goInstead } from '@/core/navigation'
import { kept } from '@/core/storage'
import { useCounter } from '@/merchant/counter'

/** The level that something is chosen for. Where there is none, or it is another shop's, the way begins at the member menu. */
export function useDraft() {
  const { companyId } = useCounter()
  const draft = kept.memberLevelDraft.read()
  if (draft?.level.companyId === companyId) return draft
  void goInstead('/memberManage')
  return undefined
}
