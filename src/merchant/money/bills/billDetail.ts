import { findLast } from '@/core/lists'
import { accAdd, roundToDecimals } from '@/core/money'
import type { TransactionBillDetail } from '@/services/merchant/fundBills'
import { FundBusinessType, FundFeeType } from '@/services/terms'

type Fee = TransactionBillDetail['fees'][number]
/** Red packets, the service fee and the delivery stand above all others. */
const first: number[] = [FundFeeType.prizes, FundFeeType.service, FundFeeType.delivery]
const rankOf = ({ feeType }: Fee) => (first.includes(feeType) ? first.indexOf(feeType) : first.length)

/** What the shop has got of a payment, and what has become of the rest. Of several amounts of a kind the last one counts. */
export function breakdownOf({ fees }: Pick<TransactionBillDetail, 'fees'>) {
  const amountOf = (type: number) => findLast(fees, ({ feeType }) => feeType === type)?.amount ?? 0
  const [basePrice, giftAmount] = [amountOf(FundFeeType.order), amountOf(FundFeeType.gift)]
  return {
    basePrice,
    giftAmount,
    realAmount: roundToDecimals(accAdd(basePrice, giftAmount), 2),
    incomes: findLast(fees, ({ feeType }) => feeType === FundFeeType.order)?.incomes ?? [],
    lines: fees.filter(({ feeType }) => feeType !== FundFeeType.order).sort((a, b) => rankOf(a) - rankOf(b)),
  }
}

/** At the till it is the cashier who is known. */
export function payerOf({ businessType, payeeName, contact, mobile, userId }: TransactionBillDetail): string {
  const parts = businessType === FundBusinessType.till ? [payeeName || contact, mobile] : [contact, userId]
  return parts.filter(Boolean).join(' | ')
}

/** How far the money is. */
export function stateOf({ status, updateDate }: Pick<TransactionBillDetail, 'status' | 'updateDate'>): { text: string; isOpen: boolean } {
  if (status === 1 || status === 4) return { text: '冻结中...', isOpen: true }
  if (status === 2) return { text: `交易成功${updateDate && ` (${updateDate})`}`, isOpen: false }
  return status === 5 ? { text: '无需分账', isOpen: false } : { text: '分账中...', isOpen: true }
}
