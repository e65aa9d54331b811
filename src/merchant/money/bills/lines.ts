import type { Component } from 'vue'
import type { MerchantWithdrawRecord } from '@/services/merchant/shopPayouts'
import type { TransactionDayRecord, TransactionFeeRecord } from '@/services/merchant/fundBills'
import { FundFeeType } from '@/services/terms'
import { feeSigns, listSigns } from './signs'

/** A bill in the list of an account, or a part of one that was searched for. */
export interface Line {
  key: string
  companyId: number
  transactionNo: string
  amount: number
  /** Of a part alone. */
  feeType?: number
  withdrawal?: MerchantWithdrawRecord | null
  /** How far a withdrawal is. */
  state?: string
  /** What its row shows. */
  shown: { icon?: Component; title: string; reason: string; date: string; amount: number; sign: string }
}

/**
 * What a movement is known by. All parts of a payment can have one id, and two of its dishes one price: two movements are the same one when all
 * that they say is the same. Only how far a withdrawal is can change between two pages.
 */
export const movementKey = ({ status, statusDesc, failReason, ...facts }: Record<string, unknown>) => Object.values(facts).join()

export function billLine({ companyId, transactionNo, direction, totalAmount, ...bill }: TransactionDayRecord): Line {
  const { businessType, businessTypeName, reason, createDate: date } = bill
  const shown = { icon: listSigns[businessType], title: `${businessTypeName}订单结算`, reason, date, amount: totalAmount }
  return {
    companyId,
    transactionNo,
    amount: totalAmount,
    key: movementKey({ transactionNo, direction, totalAmount, ...bill }),
    shown: { ...shown, sign: direction === 2 ? '-' : '+' },
  }
}
export function feeLine({ companyId, transactionNo, feeType, amount, withdrawal, ...fee }: TransactionFeeRecord): Line {
  const { consumeIllustrate: title, reason, createDate: date } = fee
  const shown = { icon: feeSigns[feeType], title, reason, date, amount: Math.abs(amount), sign: amount < 0 ? '-' : '+' }
  const state = feeType === FundFeeType.withdrawal ? (withdrawal?.status === 'fail' && withdrawal.statusDesc) || '银行受理成功' : undefined
  const key = movementKey({ transactionNo, feeType, amount, ...fee })
  return { companyId, transactionNo, feeType, amount, withdrawal, state, key, shown }
}
