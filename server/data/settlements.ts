import { FundBusinessType } from '@/services/terms'
import type { Settlement } from '../rows/shopLedger'

const commission: Settlement = {
  mode: 1,
  percent: { [FundBusinessType.inStore]: 5, [FundBusinessType.takeaway]: 8, [FundBusinessType.till]: 1 },
}
const guaranteed: Settlement = {
  mode: 2,
  percent: { [FundBusinessType.inStore]: 82, [FundBusinessType.takeaway]: 78, [FundBusinessType.till]: 98 },
}
const exceptions: Record<number, Settlement> = { 102: guaranteed, 109: guaranteed }

export const settlementOf = (companyId: number): Settlement => exceptions[companyId] ?? commission
