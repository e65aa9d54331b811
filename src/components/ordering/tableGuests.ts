import type { SMOrderInfo } from '@/core/store'
import { getTableNoOrder } from '@/core/tables'
import { fillTmpTeaSiteOrder } from '@/services/order/teaSite'
import { Way } from '@/services/terms'

/** How many eat is known from the last order of the table. Its first one brings the shop's charges for tea and tissues along. */
export function withGuests(orders: SMOrderInfo[]): SMOrderInfo[] {
  const [{ companyId, table_num, way }] = orders
  if (!table_num || Number(way) === Way.brought) return orders
  const { haveCache, personCnt } = getTableNoOrder(companyId, table_num)
  return haveCache && personCnt > 0 ? orders.map(order => ({ ...order, few: personCnt })) : fillTmpTeaSiteOrder(orders)
}
