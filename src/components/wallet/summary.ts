import { computed, watch } from 'vue'
import { useRecord } from '@/components/frame/record'
import { ask, toastFailure } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

/** What the user has, and the sums of what came and went. When they can't be loaded he is told why, and `load` asks again. */
export function useWalletSummary() {
  const { data: summary, failure, load } = useRecord(() => ask(AppCommon.getCZJMyBalance, store.sidebar.curUserId))
  watch(failure, now => now && toastFailure(now, '钱包信息获取失败！'))
  return { summary, isMissing: computed(() => Boolean(failure.value) && !summary.value), load }
}
