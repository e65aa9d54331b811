import { clsCall, ownCall } from '@/core/answer'
import { ask, takeFrom } from '@/core/ask'
import { findLast } from '@/core/lists'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { stillServes } from '../system/keptLists'
import { type ListBody, type RawRow, rowsOf } from '../rows'

/** A text of the platform or of one shop, as markup. Its `type` is a `RuleType`. */
export type RuleTextEntry = ReturnType<typeof ruleOf>
declare module '@/core/store/types' {
  interface KeptRecords {
    rule: RuleTextEntry
  }
}
const ruleOf = (row: RawRow) => ({
  type: getDBColInt(row.type),
  companyId: getDBColInt(row.companyId),
  content: getDBColStr(row.content),
})

const queryRules = clsCall('getRuleList', {
  cls: 'product_custservice',
  action: 'QuerySpellRegulation',
  label: '获取规则列表',
  paging: 'pSize',
  answer(body: ListBody) {
    const rules = rowsOf(body).map(ruleOf)
    store.toggleSysRuleList(rules)
    return rules
  },
})
/** All of them are few: one answer serves every screen for a while. */
export const getRuleList = ownCall('getRuleList', () => ask(queryRules, {}, { size: 20000, index: 1 }))

/**
 * The rules, from the last ten minutes' answer if there is one. What was kept has to hold every text that is `wanted`: an agreement never
 * comes up blank.
 */
export const getCommonRuleList = ownCall(
  'getRuleList',
  async (wanted: { type: number; companyId?: number }[] = []): Promise<Outcome<RuleTextEntry[]>> => {
    const kept = store.sidebar.sysRuleList
    const has = ({ type, companyId }: (typeof wanted)[number]) =>
      kept?.sysRuleList.some(rule => rule.type === type && (!companyId || rule.companyId === companyId))
    const serves = kept && stillServes(kept.sysRuleList, kept.getTime, 10, 2) && wanted.every(has)
    return serves ? { data: kept.sysRuleList } : ask(getRuleList)
  },
)

export const getCommonRuleList2 = getCommonRuleList

/** Of two texts on the same subject the later one holds. Without a shop it is the text of any. */
export const ruleText = (rules: readonly RuleTextEntry[], wanted: number, shop = 0) =>
  findLast(rules, ({ type, companyId }) => type === wanted && (!shop || companyId === shop))?.content.trim() ?? ''

/** What holds on one subject, for everybody or in one shop. Empty, if nothing has been written about it. */
export const getRuleText = ownCall('getRuleText', (type: number, companyId?: number) =>
  takeFrom(ask(getCommonRuleList, [{ type, companyId }]), rules => ruleText(rules, type, companyId)),
)
