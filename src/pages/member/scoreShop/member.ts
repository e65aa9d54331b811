import { ref, shallowRef } from 'vue'
import type { Visit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getMbrInfo } from '@/core/user'
import { getCurShopMbrInfo } from '@/services/member/memberCard'
import type { ShopMbrCard } from '@/services/member/memberCard'

/** The user as a member of a shop. Links needn't name his profile: then it is looked for. */
export function useMember({ ask, whileShown }: Visit, profileId: number) {
  const memberId = ref(profileId)
  const card = shallowRef<ShopMbrCard | null>()

  /** Answers false when he has no profile yet. */
  async function load(companyId: number): Promise<boolean> {
    if (memberId.value <= 0) {
      const { data, failure } = await ask(getMbrInfo, { userId: store.sidebar.curUserId })
      if (failure) toastFailure(failure, '获取会员信息失败！')
      if (!data) return Boolean(failure)
      memberId.value = data.id
    }
    card.value = await whileShown(getCurShopMbrInfo(companyId, memberId.value))
    if (!card.value) toast('获取会员信息失败！')
    return true
  }
  return { memberId, card, load }
}
