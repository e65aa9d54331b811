import { findLast } from '@/core/lists'
import type { SettlementConfigEntry } from '@/services/merchant/PlatformFinanceApi'

function ratesOf({ minRate: min, maxRate: max }: SettlementConfigEntry): string {
  if (min > 0 && max > 0) return `${min}%~${max}%`
  return min > 0 || max > 0 ? `${max || min}%` : ''
}
const wordsOf = (entry?: SettlementConfigEntry) =>
  !entry ? '' : entry.settlementMode === 'commission' ? `扣点${ratesOf(entry)}` : '保底价'

/** How a shop shares with the platform, business by business. */
export function settlementText(entries: readonly SettlementConfigEntry[]): string {
  if (!entries.length) return ''
  const [atShop, brought, atTill] = ['instore', 'takeaway', 'cashier'].map(type =>
    wordsOf(findLast(entries, ({ businessType }) => businessType === type)),
  )
  return `合作模式：到店${atShop} 外卖${brought} 收银机${atTill}`
}
