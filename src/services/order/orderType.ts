import { atTill, OrderType, tableBill, Way } from '../terms'

/** 1x sent, 2x eaten in the shop, 3x taken out, 4x rung up at its till. `odtype` 5 is an order of a table, too. */
export function getGMOrderType(odtype: number, way: number, payType: number, tableNum: string | number | null | undefined): number {
  const isPlain = odtype === 1 || odtype === 2
  if (odtype === atTill) return payType === 32 ? 41 : 42
  if (way === Way.brought) return isPlain ? 31 : 32
  if (odtype === tableBill) return OrderType.tableBill
  if (odtype === 5 || (isPlain && tableNum)) return OrderType.atTable
  return odtype === 1 || odtype === 3 ? OrderType.reserved : OrderType.handOver
}
