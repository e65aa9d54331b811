import { useRecord } from '@/components/frame/record'
import { ask, toastFailure } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import { RuleType } from '@/services/terms'

/** What a shop offers its promoters: its terms, and its own words about the rewards (`remark`, markup). They wait until they are asked for. */
export const useShopTerms = (shopId: () => number) =>
  useRecord(async () => {
    const companyId = shopId()
    const [{ data: terms, failure }, remark] = await Promise.all([
      ask(AppCommon.getShopPublicizeInfo, { companyId }),
      ask(AppCommon.getRuleText, RuleType.promoters, companyId),
    ])
    if (failure) return { failure }
    if (remark.failure) toastFailure(remark.failure, '获取规则失败！')
    return { data: terms && { ...terms, remark: remark.data ?? '' } }
  }, 'later')
