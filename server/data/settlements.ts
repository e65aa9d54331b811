/*
 * Finds the settlement terms of a shop by its number: `settlementOf` looks in `exceptions` first
 * and otherwise hands out the one shared `commission` object, so 103 gets 5, 8 and 1.
 */
import { FundBusinessType, SettlementMode } from '@/services/terms'
import type { Settlement } from '../rows/shopLedger'

const commission: Settlement = {
  mode: SettlementMode.percentage,
  percent: { [FundBusinessType.inStore]: 5, [FundBusinessType.takeaway]: 8, [FundBusinessType.till]: 1 },
}
const guaranteed: Settlement = {
  mode: SettlementMode.guaranteed,
  percent: { [FundBusinessType.inStore]: 82, [FundBusinessType.takeaway]: 78, [FundBusinessType.till]: 98 },
}
/**
 * Shop 101 keeps the percentages of `commission` and adds a `lowest` of 3 in the shop.
 */
const exceptions: Record<number, Settlement> = {
  101: { ...commission, lowest: { [FundBusinessType.inStore]: 3 } },
  102: guaranteed,
  109: guaranteed,
}

export const settlementOf = (companyId: number): Settlement => exceptions[companyId] ?? commission
