import { refuse } from '../operation'
import type { State } from '../state'

/** Money, shopping coins or a member's stored value, as it came or went. What somebody has is the sum of his entries. */
export interface LedgerEntry {
  id: number
  userId: number
  /** 4 withdrawn, 22 a prize, 23 the rebate for a friend's first order, 29 the share of a commander in one of his cases, 31 the bonus for registering, 32 money back, 33 coins in exchange for what was bought in a day, 34 bought; spent on an order: 18 outside, 27 cash, 35 coins, 37 stored value. */
  type: number
  /** 1: it counts, as does 0, a withdrawal that WeChat still holds for the user. 201: it waits, a prize for the shop to release it, a share until the buyers can't return the goods any more. 2: it has lapsed, or was not taken. */
  status: number
  money: number
  remark: string
  createDate: string
  /** The shop where the value is stored. */
  companyId?: number
  /** What it was paid for: a pay number, or that of a recharge. */
  partner_trade_no?: string
  /** The case that a share is from. */
  periodsid?: number
  /** 1 to WeChat or by it, 2 likewise Alipay. */
  pay_type?: number
  /** Who has paid for what somebody else got. */
  buserId?: number
  bmoney?: number
  /** What a shop gave for a recharge: money that is in it, or an order up to an amount. */
  given?: number
  givenOrder?: number
  /** The level of the member who has paid with what he has stored. */
  memberLevelId?: number
  /** 1 once the user has been told. */
  isRead?: number
}
export type Purse = 'purse' | 'coins' | 'stored'
/** Also what went to WeChat and Alipay. */
type Ledger = Purse | 'outside'
type Owner = Pick<LedgerEntry, 'userId' | 'companyId'>

export const cents = (yuan: number) => Math.round(yuan * 100)

export const entriesOf = (purse: Ledger, { userId, companyId }: Owner, state: State) =>
  state[purse].filter(entry => entry.userId === userId && entry.companyId === companyId)
export const counts = ({ status }: LedgerEntry) => status === 0 || status === 1
/** In cents. */
export const balanceOf = (purse: Purse, owner: Owner, state: State) =>
  entriesOf(purse, owner, state)
    .filter(counts)
    .reduce((sum, { money }) => sum + cents(money), 0)

/** Who buys coins spends them later: only that is a purchase. */
export const isRecharge = ({ userId, partner_trade_no }: LedgerEntry, { coins }: State) =>
  coins.some(coin => coin.type === 34 && coin.buserId === userId && coin.partner_trade_no === partner_trade_no)

export function book(
  purse: Ledger,
  entry: Omit<LedgerEntry, 'id' | 'status' | 'createDate'> & { status?: number },
  state: State,
  now = new Date(),
) {
  state[purse].unshift({ status: 1, ...entry, id: state[purse].length + 1, createDate: now.toLocaleString('sv-SE') })
}

/** How the purses are called where one of them is short, and what an entry for an order is. */
const spending: Record<Purse, { type: number; words: string }> = {
  purse: { type: 27, words: '余额不足' },
  coins: { type: 35, words: '购物币不足' },
  stored: { type: 37, words: '储值不足' },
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
