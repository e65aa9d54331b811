import { kept } from '@/core/storage'
import * as AppCommon from '@/services/AppCommon'

/** The level that something is chosen for. Where there is none, or it is another shop's, the way begins at the member menu. */
export function useDraft() {
  const merchant = AppCommon.setStoreAdminPageInfo()
  const draft = kept.memberLevelDraft.read()
  if (merchant && draft?.level.companyId === merchant.curCompanyId) return draft
  if (merchant) void AppCommon.gotoCommonPage(null, '/memberManage', { isRouteReplace: 1 })
  return undefined
}
