import { Business, type Settlement } from '../rows/shopLedger'

const commission: Settlement = { mode: 1, percent: { [Business.inStore]: 5, [Business.takeaway]: 8, [Business.till]: 1 } }
const guaranteed: Settlement = { mode: 2, percent: { [Business.inStore]: 82, [Business.takeaway]: 78, [Business.till]: 98 } }
const exceptions: Record<number, Settlement> = { 102: guaranteed, 109: guaranteed }

export const settlementOf = (companyId: number): Settlement => exceptions[companyId] ?? commission
