import { sumOf } from '@/core/money'
import { LedgerStatus, LedgerType, PaidBy } from '@/services/terms'
import { longId } from '../lists'
import { refuse } from '../operation'
import type { Ledger, LedgerEntry, Purse } from '../rows/ledger'
import type { State } from '../state'
import { timeText } from '../time'

type Owner = Pick<LedgerEntry, 'userId' | 'companyId'>

export const cents = (yuan: number) => Math.round(yuan * 100)

export const entriesOf = (purse: Ledger, { userId, companyId }: Owner, state: State) =>
  state[purse].filter(entry => entry.userId === userId && entry.companyId === companyId)
export const counts = ({ status }: LedgerEntry) => status === LedgerStatus.underWay || status === LedgerStatus.done
export const centsIn = (entries: Pick<LedgerEntry, 'money'>[]) => sumOf(entries, ({ money }) => cents(money))
/** In cents. */
export const balanceOf = (purse: Purse, owner: Owner, state: State) => centsIn(entriesOf(purse, owner, state).filter(counts))

/**
 * Whether money from outside has paid for coins. That is no purchase yet: the coins are spent later. What was paid for them once more has
 * brought none.
 */
export function isRecharge(entry: LedgerEntry, { coins, outside }: State): boolean {
  const { userId, partner_trade_no: number } = entry
  const isOwn = (other: LedgerEntry) => other.userId === userId && other.partner_trade_no === number
  const bought = coins.find(
    ({ type, buserId, partner_trade_no }) => type === LedgerType.recharged && buserId === userId && partner_trade_no === number,
  )
  return bought !== undefined && bought.pay_type !== PaidBy.purse && outside.findLast(isOwn) === entry
}

/** Users who have registered here have got something for it. Everybody else knows the platform for long. */
export const isNewcomer = (userId: number, { purse }: State) =>
  purse.some(entry => entry.type === LedgerType.welcome && entry.userId === userId)

export function book(
  purse: Ledger,
  entry: Omit<LedgerEntry, 'id' | 'status' | 'createDate'> & { status?: number },
  state: State,
  now = new Date(),
) {
  const { purse: cash, coins, stored, outside } = state
  const id = longId(cash.length + coins.length + stored.length + outside.length + 1)
  state[purse].unshift({ status: LedgerStatus.done, ...entry, id, createDate: timeText(now) })
}

/** How the purses are called where one of them is short, and what an entry for an order is. */
const spending: Record<Purse, { type: number; words: string }> = {
  purse: { type: LedgerType.paid, words: '余额不足' },
  coins: { type: LedgerType.paidWithCoins, words: '购物币不足' },
  stored: { type: LedgerType.paidWithStored, words: '储值不足' },
}
/** Takes as many cents out of a purse, or nothing when they are not there. */
export function spend(
  purse: Purse,
  amount: number,
  entry: Pick<LedgerEntry, 'userId' | 'companyId' | 'memberLevelId' | 'partner_trade_no' | 'remark'>,
  state: State,
) {
  const { type, words } = spending[purse]
  if (balanceOf(purse, entry, state) < amount) refuse(`${words}，请选择其他支付方式`)
  if (amount > 0) book(purse, { ...entry, type, money: -amount / 100 }, state)
}
