import { useRecord } from '@/components/frame/record'
import { ask, toastFailure } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'

/** What a shop offers its promoters: its terms, and its own words about the rewards (`remark`, markup). They wait until they are asked for. */
export const useShopTerms = (shopId: () => number) =>
  useRecord(async () => {
    const companyId = shopId()
    const [{ data: terms, failure }, rules] = await Promise.all([
      ask(AppCommon.getShopPublicizeInfo, { companyId }),
      ask(AppCommon.getCommonRuleList, [{ type: 24, companyId }]),
    ])
    if (failure) return { failure }
    if (rules.failure) toastFailure(rules.failure, '获取规则失败！')
    const remark = rules.data?.find(rule => rule.type === 24 && rule.companyId === companyId)?.content ?? ''
    return { data: terms && { ...terms, remark } }
  }, 'later')
