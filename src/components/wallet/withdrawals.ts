import { usePagedList } from '@/components/lists/pagedList'
import { ask } from '@/core/ask'
import { notice } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import { LedgerStatus, LedgerType, PaidBy } from '@/services/terms'
import type { SmallChangeEntry } from '@/services/wallet/wallet'
import type { Purse } from './purse'
import { isTaken } from './payouts'
import { courseNames, finishHere } from './withdrawing'

/** The user takes the money that WeChat still keeps for him, and is told how that went. */
export async function takeWaiting(number: string, purse?: Purse) {
  const { course, fault } = await finishHere(number, purse)
  if (course === 'done') toast(courseNames.done)
  else void notice(fault)
}

/** The user's withdrawals. He can take money from here that WeChat still keeps for him, however long ago it was. */
export function useWithdrawals(options: { refusalEnds?: boolean } = {}) {
  const wanted = () => ({ userId: store.sidebar.curUserId, type: LedgerType.withdrawn, status: LedgerStatus.done })
  const list = usePagedList(page => ask(AppCommon.getSmallChangePageList, wanted(), page), { key: 'id', size: 15, ...options })
  const isWaiting = ({ status, pay_type, partner_trade_no }: SmallChangeEntry) =>
    status === LedgerStatus.underWay && pay_type !== PaidBy.alipay && partner_trade_no !== '' && !isTaken(partner_trade_no)
  async function take({ partner_trade_no }: SmallChangeEntry) {
    await takeWaiting(partner_trade_no)
    await list.refresh(list.rows.length)
  }
  return { list, isWaiting, take }
}

const states = {
  ok: { badge: '提现成功', now: '已成功', told: (channel: string) => `资金已到账至 ${channel}` },
  warn: { badge: '提现处理中', now: '处理中', told: () => '请耐心等待，预计 24 小时内到账' },
  bad: { badge: '提现失败', now: '已失败', told: () => '资金已原路退回账户' },
}
/** What has become of a withdrawal. */
export function stateOf({ status, hasFailed }: SmallChangeEntry) {
  const tone = hasFailed ? 'bad' : status === LedgerStatus.underWay ? 'warn' : 'ok'
  return { tone, ...states[tone] } as const
}
