import { checkMoney, checkPayNo } from '@/core/checks'
import type { BillSearchCondition } from '@/services/merchant/fundBills'
import { checkCommonStr } from '@/services/system/inputChecks'
import { FundBusinessType, FundFeeType } from '@/services/terms'

/** What a merchant looks for: parts of bills that fit all of it. */
export type BillConditions = Pick<
  BillSearchCondition,
  'direction' | 'businessType' | 'feeType' | 'transactionNo' | 'minTotalAmount' | 'maxTotalAmount'
>
interface BillSearch {
  flows: number[]
  business: number
  fees: number[]
  lowest: string
  highest: string
  payNo: string
}
export const noSearch = (): BillSearch => ({ flows: [], business: 0, fees: [], lowest: '', highest: '', payNo: '' })

export const flows = [
  { value: 1, text: '收入' },
  { value: 2, text: '支出' },
]
export const businesses = [
  { value: FundBusinessType.inStore, text: '到店' },
  { value: FundBusinessType.takeaway, text: '外卖' },
  { value: FundBusinessType.till, text: '收银机' },
]
/** Each belongs to one way of the money, or to both (0). */
const fees = [
  { value: FundFeeType.service, text: '平台服务费', flow: 2 },
  { value: FundFeeType.delivery, text: '配送费', flow: 2 },
  { value: FundFeeType.packaging, text: '打包费', flow: 1 },
  { value: FundFeeType.prizes, text: '红包发放', flow: 2 },
  { value: FundFeeType.withdrawal, text: '提现', flow: 1 },
  { value: FundFeeType.refund, text: '退款', flow: 2 },
  { value: FundFeeType.recharge, text: '充值', flow: 1 },
  { value: FundFeeType.other, text: '其他', flow: 0 },
]
export const feesFor = (chosen: readonly number[]) => fees.filter(({ flow }) => !chosen.length || !flow || chosen.includes(flow))

/** What has to be mended first, or nothing. */
export function searchFault({ lowest, highest, payNo }: BillSearch): string | undefined {
  if ([lowest, highest].some(amount => amount && !checkMoney(amount, 0))) return '金额格式不正确！'
  if (lowest && highest && Number(lowest) > Number(highest)) return '最低金额不能超过最高金额！'
  const { isCheck, msg } = checkCommonStr(payNo, 20)
  if (!isCheck) return msg
  if (payNo && !checkPayNo(payNo)) return '订单号格式不正确！'
}

/** What was chosen and typed, and nothing else. Without any of it there is nothing to look for. */
export function conditionsOf({ flows, business, fees, lowest, highest, payNo }: BillSearch): BillConditions | undefined {
  const conditions: BillConditions = {
    ...(flows.length && { direction: [...flows].sort() }),
    ...(business && { businessType: [business] }),
    ...(fees.length && { feeType: [...fees].sort() }),
    ...(payNo && { transactionNo: payNo }),
    ...(lowest && { minTotalAmount: Number(lowest) }),
    ...(highest && { maxTotalAmount: Number(highest) }),
  }
  return Object.keys(conditions).length ? conditions : undefined
}
