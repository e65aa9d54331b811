import { usePagedList } from '@/components/lists/pagedList'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { SmallChangeEntry } from '@/services/wallet/wallet'

/** What the user has withdrawn. */
export const useWithdrawals = () =>
  usePagedList(page => ask(AppCommon.getSmallChangePageList, { userId: store.sidebar.curUserId, type: 4, status: 1 }, page), {
    key: 'id',
    size: 15,
    // Pages that are not full come in between.
    read: rows => ({ rows, isLast: !rows.length }),
  })

const states = {
  ok: { badge: '提现成功', now: '已成功', told: (channel: string) => `资金已到账至 ${channel}` },
  warn: { badge: '提现处理中', now: '处理中', told: () => '请耐心等待，预计 24 小时内到账' },
  bad: { badge: '提现失败', now: '已失败', told: () => '资金已原路退回账户' },
}
/** What has become of it. */
export function stateOf({ status, hasFailed }: SmallChangeEntry) {
  const tone = hasFailed ? 'bad' : status === 0 ? 'warn' : 'ok'
  return { tone, ...states[tone] } as const
}
