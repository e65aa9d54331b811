import { onScopeDispose, ref } from 'vue'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import * as MerchantApi from '@/services/merchant/MerchantApi'

const pause = 3000
/** A server that can't answer is left in peace for a while, and the merchant with its complaints. */
const longPause = 30_000

/**
 * How many orders have come in that the merchant has not looked at, for as long as the page is open and he is logged in. Whenever there are
 * more than before it is told (`arrived`).
 */
export function useUnreadOrders(arrived: () => void) {
  const unreadOrderCount = ref(0)
  let isKnown = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOver = false

  async function look() {
    const companyId = store.sidebar.adminAccountInfo?.companyId
    if (!companyId) return
    const { data, failure } = store.sidebar.isOnLine ? await ask(MerchantApi.getUnreadOrderCount, { companyId }) : {}
    if (isOver) return
    if (data !== undefined) {
      if (isKnown && data > unreadOrderCount.value) arrived()
      isKnown = true
      unreadOrderCount.value = data
    }
    timer = setTimeout(look, failure ? longPause : pause)
  }
  void look()
  onScopeDispose(() => {
    isOver = true
    clearTimeout(timer)
  })
  return unreadOrderCount
}
