import { useRecord } from '@/components/frame/record'
import { ask, takeFrom } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'

/** What the platform says on some subjects, by their type. */
export const useRuleTexts = (types: readonly number[]) =>
  useRecord(() => {
    const wanted = types.map(type => ({ type }))
    return takeFrom(ask(AppCommon.getCommonRuleList, wanted), rules => new Map(types.map(type => [type, AppCommon.ruleText(rules, type)])))
  })
