import { ref, shallowRef } from 'vue'
import type { Visit } from '@/components/frame/visit'
import * as AppCommon from '@/services/AppCommon'
import type { MemberLevel, ShopMember } from '@/services/member/member'

/** A member of a shop, with his level. */
export function useShopMember(companyId: number, memberId: number, { ask }: Visit) {
  const member = shallowRef<ShopMember>()
  const level = shallowRef<MemberLevel | null>(null)
  const fault = ref('')

  async function load() {
    fault.value = ''
    const { data, failure } = await ask(AppCommon.getMbrInfoList, { companyId, memberId }, { size: 1, index: 1 })
    if (!data?.length) return void (fault.value = failure?.message || '获取会员信息失败！')
    member.value = data[0]
    const levelId = data[0].memberLevelId
    level.value = levelId > 0 ? ((await ask(AppCommon.getMbrLevel, { levelId })).data ?? null) : null
  }
  return { member, level, fault, load }
}
