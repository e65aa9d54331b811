import { useRecord } from '@/components/frame/record'
import { ask, takeFrom } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import type { RuleTextEntry } from '@/services/content/rules'

/** Of two texts on the same subject the later one holds. */
export const ruleText = (rules: readonly RuleTextEntry[], wanted: number) => rules.findLast(({ type }) => type === wanted)?.content ?? ''

/** What the platform says on some subjects, by their type. */
export const useRuleTexts = (types: readonly number[]) =>
  useRecord(() => {
    const wanted = types.map(type => ({ type }))
    return takeFrom(ask(AppCommon.getCommonRuleList, wanted), rules => new Map(types.map(type => [type, ruleText(rules, type)])))
  })
