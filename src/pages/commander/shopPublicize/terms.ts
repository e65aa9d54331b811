import { ref, shallowRef } from 'vue'
import { toastFailure } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import type { ShopPublicizeInfo } from '@/services/commander/shopPromoters'
import type { Visit } from '@/components/frame/visit'

/** What a shop offers its promoters: its terms, and its own words about the rewards. */
export function useShopTerms(visit: Visit) {
  const terms = shallowRef<ShopPublicizeInfo>()
  /** Markup. */
  const remark = ref('')
  const isLoading = ref(false)

  async function getRemark(companyId: number) {
    const { data, failure } = await visit.ask(AppCommon.getCommonRuleList, [{ type: 24, companyId }])
    if (failure) return toastFailure(failure, '获取规则失败！')
    remark.value = data.find(rule => rule.type === 24 && rule.companyId === companyId)?.content ?? ''
  }

  /** Answers whether the shop has any. */
  async function load(companyId: number): Promise<boolean> {
    terms.value = undefined
    remark.value = ''
    isLoading.value = true
    void getRemark(companyId)
    const { data, failure } = await visit.ask(AppCommon.getShopPublicizeInfo, { companyId })
    if (failure) toastFailure(failure, '获取申请推广信息失败！')
    terms.value = data
    isLoading.value = false
    return !failure
  }
  return { terms, remark, isLoading, load }
}
