import { callBack, clsCall, pagingText } from '@/core/answer'
import { type Extra, wireExtra } from '@/core/query'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { stillServes } from './keptLists'
import { type ListBody, type RawRow, rowsOf } from './rows'

/** A text of the platform or of one shop, as markup: 2 is the privacy policy, 17 the user agreement. */
export type RuleTextEntry = ReturnType<typeof ruleOf>
const ruleOf = (row: RawRow) => ({
  type: getDBColInt(row.type),
  companyId: getDBColInt(row.companyId),
  content: getDBColStr(row.content),
})

const queryRules = clsCall('getRuleList', {
  cls: 'product_custservice',
  action: 'QuerySpellRegulation',
  label: '获取规则列表',
  answer(body: ListBody) {
    const rules = rowsOf(body).map(ruleOf)
    store.toggleSysRuleList(rules)
    return rules
  },
})
type RulePage = Parameters<typeof queryRules>[0]

/** All of them are few: one answer serves every screen for a while. */
export const getRuleList = (page: RulePage, parameters: Extra, tag: number) =>
  queryRules(page, wireExtra(parameters) + pagingText('pSize', 20000, 1), tag)

/** The rules, from the last ten minutes' answer if there is one. */
export function getCommonRuleList(page: RulePage) {
  const kept = store.sidebar.sysRuleList
  if (kept && stillServes(kept.sysRuleList, kept.getTime, 10, 2)) callBack(page, 'dowithGetRuleList', kept.sysRuleList, 1, '', 0)
  else getRuleList(page, '', 0)
}

/** The same, but what was kept has to hold every text that is wanted: an agreement never comes up blank. */
export function getCommonRuleList2(page: RulePage, wanted: { type: number; companyId?: number }[]) {
  const rules = store.sidebar.sysRuleList?.sysRuleList ?? []
  const has = ({ type, companyId }: (typeof wanted)[number]) =>
    rules.some(rule => rule.type === type && (!companyId || rule.companyId === companyId))
  if (wanted.every(has)) getCommonRuleList(page)
  else getRuleList(page, '', 0)
}
