import type { ShopCarOrder } from '@/core/store'
import { GWType, SaleMode } from '@/services/terms'

type Bought = Pick<ShopCarOrder, 'mark' | 'spellType' | 'detail'>

/** Packages, and coins or coupons for a yuan, are paid by themselves. Answers the message if these orders break that rule. */
export function soldAloneFault(orders: readonly Bought[]): string | undefined {
  const pack = orders.find(({ mark }) => mark === SaleMode.package)
  if (orders.length < 2 || !(pack || orders.some(({ spellType }) => spellType === GWType.coins))) return undefined
  return `优惠套餐/一元购币(券)送抽奖${pack ? `(${pack.detail[0].productName})` : ''}只能单独购买！`
}
