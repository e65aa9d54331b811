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
  /** The order that coins were bought with, as goods of a shop. They go back with it: then they are below 0. */
  orderId?: string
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
/** Somebody is about to take money out with WeChat: for himself, or for a shop, where it has a number of its own as soon as it leaves. */
export interface WithdrawalOrder {
  userId: number
  money: number
  companyId?: number
  withdrawalId?: number
}
export type Purse = 'purse' | 'coins' | 'stored'
/** Also what went to WeChat and Alipay. */
export type Ledger = Purse | 'outside'
