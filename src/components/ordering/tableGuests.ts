import type { SMOrderInfo } from '@/core/store'
import { getCurrentShopInvCode, getTableNoOrder } from '@/core/tables'
import { fillTmpTeaSiteOrder } from '@/services/order/teaSite'
import { Way } from '@/services/terms'

/**
 * Takes the number of guests from the last order of the table. The first order of a table also gets the shop's charges for tea and
 * tissues. So does that of a guest who was invited by a promoter and has no table.
 */
export function withGuests(orders: SMOrderInfo[]): SMOrderInfo[] {
  const [{ companyId, table_num, way, sourceId }] = orders
  // A dish can have lain in the cart before the guest was invited.
  const isInvited = sourceId || getCurrentShopInvCode(companyId)
  if ((!table_num && !isInvited) || Number(way) === Way.brought) return orders
  const { haveCache, personCnt } = getTableNoOrder(companyId, table_num)
  return haveCache && personCnt > 0 ? orders.map(order => ({ ...order, few: personCnt })) : fillTmpTeaSiteOrder(orders)
}
