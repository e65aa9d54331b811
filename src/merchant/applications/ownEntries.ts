import { ask } from '@/core/ask'
import type { WantedPage } from '@/core/outcome'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

export const underReview = 0
/** The shop is there, and its back office opens with the login that was applied for. */
export const approved = 1
/** How far an application for a shop has come. What waits for its applicant can be mended, and sent again. */
export const entryStates: Record<number, { text: string; tone?: 'ok' | 'warn' | 'bad'; isMendable?: boolean } | undefined> = {
  [underReview]: { text: '审核中', tone: 'warn' },
  [approved]: { text: '已通过', tone: 'ok' },
  2: { text: '未通过', tone: 'bad', isMendable: true },
  4: { text: '已撤销', isMendable: true },
}

/** The user's applications in these states, the newest first. */
export function ownEntries(states: readonly (number | string)[], page: WantedPage = { size: 1000, index: 1 }) {
  const { companyId: pid, curUserId: userId } = store.sidebar
  return ask(AppCommon.getCompanyList, { state: states.join(), business: '0,1,3', pid, userId, sField: 'id', sOrder: 'desc' }, page)
}
