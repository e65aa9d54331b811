/** Money, shopping coins or a member's stored value, as it came or went. What somebody has is the sum of his entries. */
export interface LedgerEntry {
  id: string
  userId: number
  /** A `LedgerType`. */
  type: number
  /** A `LedgerStatus`. */
  status: number
  money: number
  remark: string
  createDate: string
  /** The shop where the value is stored. */
  companyId?: number
  /** What it was paid for: a pay number, or that of a recharge. */
  partner_trade_no?: string
  /** The order that was reviewed, or that coins were bought with, as goods of a shop. They go back with it: then they are below 0. */
  orderId?: string
  /** The case that a share is from. */
  periodsid?: number
  /** A `PaidBy`; for a withdrawal where it went. */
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
  /** When the user has taken a withdrawal in WeChat, in ms: its `status` says so only some time later. */
  takenAt?: number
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
