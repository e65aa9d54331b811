import type { WithdrawalWay } from '@/components/wallet/purse'
import { isWithdrawalWay } from '@/components/wallet/withdrawing'
import { findLast } from '@/core/lists'
import { accSub } from '@/core/money'
import { withdrawTypes } from '@/core/store/state'
import type { DtLimitCashOut, WithdrawMethod } from '@/core/store/types'

/** How much of his cash the user can still withdraw today. */
export const allowanceOf = ({ balance, dayLimit, withdrawnToday }: { balance: number; dayLimit: number; withdrawnToday: number }) =>
  Math.max(0, Math.min(balance, Number(accSub(dayLimit, withdrawnToday))))

/** What the user reads while the platform pays nothing out. A pause whose dates can't be read never holds, nor one without dates: it ends as it begins. */
export function pauseText(pause: DtLimitCashOut | null, now = new Date()): string | undefined {
  if (!pause?.isOpen || !(pause.dtStart < pause.dtEnd && now >= pause.dtStart && now <= pause.dtEnd)) return undefined
  return pause.alert?.trim() || '对不起，提现功能暂停开放！'
}

const minutesOpen = 20
/** Whether the gate is still open to a user who passed it then. It stays open where the phone's clock was set back. */
export const isGateOpen = (passedAt: string | null, now = Date.now()) =>
  passedAt !== null && Math.floor((now - Date.parse(passedAt.replaceAll('-', '/'))) / 60_000) < minutesOpen

type Offer = { way: WithdrawalWay; name: string }
/** The ways that the platform offers, the default two where it says nothing, and the one that is chosen at first. */
export function offeredWays(methods: readonly WithdrawMethod[]) {
  const offered = (methods.length ? methods : withdrawTypes).filter(({ enabled }) => Number(enabled) === 1)
  const ways = offered.filter((method): method is typeof method & Offer => isWithdrawalWay(method.way))
  return { ways, usual: (findLast(ways, method => Number(method.default) === 1) ?? ways.at(0))?.way }
}

const least = 0.3
/** Why this amount can't be withdrawn, the first reason first. */
export function amountFault(amount: number, balance: number, allowance: number): string | undefined {
  if (!(amount > 0)) return '请输入提现金额'
  if (balance <= 0) return '您没有可提现金额'
  if (amount > allowance) return '超过今日可提现金额'
  if (amount < least) return `提现金额需满${least}元`
}
