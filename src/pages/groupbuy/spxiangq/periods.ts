import { ask } from '@/core/ask'
import { parametersOf } from '@/core/entry'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { type Entry, readEntry } from './entry'

type Wanted = Entry & { curUserId: number }

export const isProductNamed = ({ curGId, curSid, curProductId }: Entry) => curGId > 0 || curSid > 0 || getDBColInt(curProductId) > 0
export const isPeriodNamed = ({ loginType, curSid }: Entry) => loginType === 2 || curSid > 0

/** How the server is asked for what the page is to show. */
export function wanted({
  curGId,
  curProductId,
  curType,
  curGWNum,
  curCompanyId,
  curSid,
  isGetAllStat,
  ...page
}: Entry & { curUserId: number }) {
  const { loginType, curMbId, curUserId } = page
  const byProduct = {
    pid: curProductId,
    ...(curType >= 0 && { type: curType }),
    ...(curGWNum > 0 && ![5, 6].includes(curType) && { num: curGWNum }),
    ...(curCompanyId > 0 && { companyId: curCompanyId }),
  }
  const ofCommander = curMbId > 0 && { mbId: curMbId }
  return {
    ...(curGId > 0 ? { gid: curGId } : byProduct),
    ...(curSid > 0 ? { sid: curSid } : { gstatus: isGetAllStat === 1 ? '0,1' : '0' }),
    ...(loginType === 2 || (loginType !== 3 && ofCommander)
      ? { mbfg: 1, ...ofCommander }
      : (loginType === 3 || curSid <= 0) && { mbfg: 0 }),
    ...(curUserId > 0 && { suId: curUserId }),
    lottery: '0,1',
    business: '0,1,2',
  }
}

const questionOf = (page: Wanted) => [isPeriodNamed(page), wanted(page), { size: 3, index: 1 }] as const

/** What was asked before the page could ask. */
let ahead: { question: string; answer: Promise<Outcome<GWProductRow[]>> } | undefined

/** The periods that a link can mean. If it was asked ahead, that answer counts, once. */
export function queryPeriods(page: Wanted) {
  const question = questionOf(page)
  const asked = ahead
  ahead = undefined
  return asked?.question === JSON.stringify(question) ? asked.answer : ask(AppCommon.getGWProductList, ...question)
}

/** Asks for the product of the link that has opened the client, while its page is still being built. Answers its first picture. */
export async function askAhead(): Promise<string | undefined> {
  const query = new URLSearchParams(location.hash.split('?')[1])
  const page = { ...readEntry(parametersOf(Object.fromEntries(query))), curUserId: store.sidebar.curUserId }
  if (!isProductNamed(page)) return
  const question = questionOf(page)
  const answer = ask(AppCommon.getGWProductList, ...question)
  ahead = { question: JSON.stringify(question), answer }
  // Whoever comes to the product later wants to know how it stands then.
  setTimeout(() => (ahead = undefined), 10_000)
  const { data } = await answer
  return data?.[0]?.photo
}
