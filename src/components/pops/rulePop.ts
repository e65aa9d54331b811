/*
 * Fetches the rule text first and opens the pop only with the text in hand, so a failed request
 * ends in a toast without an empty pop.
 */
import { ask, toastFailure } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import { usePop } from './pop'

/** Shows a rule text of the platform. */
export function useRulePop() {
  const { Pop: RulePop, open } = usePop(() => import('./BottomCommonPop.vue'))
  async function viewRule(wanted: number, title?: string) {
    const { data, failure } = await ask(AppCommon.getRuleText, wanted)
    if (failure) return toastFailure(failure, '获取规则失败！')
    void open(null, data, title)
  }
  return { RulePop, viewRule }
}
