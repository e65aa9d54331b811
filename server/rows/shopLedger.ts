import type { ShopAccount } from '@/services/terms'

/** Money that came into an account of a shop or left it, all of it at one moment. */
export interface ShopEntry {
  id: number
  companyId: number
  accountType: ShopAccount
  /** A `FundBusinessType`. */
  businessType: number
  /** A pay number, or that of a withdrawal or a recharge. */
  transactionNo: string
  createDate: string
  reason: string
  /** What a customer has paid by it, or got back: below 0. In yuan. */
  paid: number
  /** Yuan by `FundFeeType`, below 0 for what left it. Without any the shop has no part in it. */
  fees: { feeType: number; amount: number }[]
  /** What the platform bears of it, so that nothing left the shop. */
  borne: ShopEntry['fees']
}

/** How a shop shares with the platform: by a percentage of what its customers pay, or with a price that is guaranteed. */
export interface Settlement {
  mode: 1 | 2
  /** By the kind of business: what the platform keeps of it, or what the shop gets. */
  percent: Record<number, number>
  /** Where a range was agreed: the least that the platform can keep. */
  lowest?: Record<number, number>
}

/** Money that a shop has taken out of an account. */
export interface ShopWithdrawal {
  id: number
  companyId: number
  accountType: ShopAccount
  transactionNo: string
  /** Yuan, with what the bank keeps of it. */
  amount: number
  serviceCharge: number
  way: 'bank' | 'wx' | 'zfb'
  createDate: string
  updateDate: string
  /** 0 waits for the merchant to take it, 1 is there, 2 has come back. */
  status: 0 | 1 | 2
  /** When the merchant has taken it at WeChat, in ms: its `status` says so only some time later. */
  takenAt?: number
  failReason: string
}
