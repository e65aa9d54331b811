import { ref, shallowRef } from 'vue'
import type { Visit } from '@/components/frame/visit'
import { orNone, toastFailure } from '@/core/ask'
import { store } from '@/core/store'
import { getMbrInfo } from '@/core/user'
import { readShopMbrCard, type ShopMbrCard } from '@/services/member/memberCard'

/** The user as a member of a shop. A link can leave out his profile: then it is looked for. */
export function useMember({ ask, whileShown }: Visit, profileId: number) {
  const memberId = ref(profileId)
  /** Null when the user has no card. He can get one on `/mbrDetail`. */
  const card = shallowRef<ShopMbrCard | null>()

  async function load(companyId: number) {
    if (memberId.value <= 0) {
      const { data, failure } = await orNone(ask(getMbrInfo, { userId: store.sidebar.curUserId }))
      if (failure) return toastFailure(failure, '获取会员信息失败！')
      if (!data) return void (card.value = null)
      memberId.value = data.id
    }
    const { data, failure } = await whileShown(readShopMbrCard(companyId, memberId.value))
    if (failure) toastFailure(failure, '获取会员信息失败！')
    else card.value = data
  }
  return { memberId, card, load }
}
