import { ask } from '@/core/ask'
import { sumOf } from '@/core/money'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { idOf } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import type { OrderLineRow } from '@/services/order/order'
import { isOnceForEach } from '@/services/order/orderTerms'
import { GWType, OrderStatus, tableBill } from '@/services/terms'

/** What the user has ordered at a shop and not paid yet. */
export interface OwnOrders {
  /** Kept for him until he pays. */
  held: OrderLineRow[]
  /** On the bill of the table where he orders now: the kitchen has it already. */
  onBill: OrderLineRow[]
}
const readUnpaid = (wanted: { companyId?: number } = {}) =>
  ask(AppCommon.getOrderList, { userId: store.sidebar.curUserId, status: OrderStatus.unpaid, ...wanted }, { size: 100, index: 1 })
export async function readOwnOrders(companyId: number, bill: string): Promise<Outcome<OwnOrders>> {
  const { data: unpaid, failure } = await readUnpaid({ companyId })
  if (failure) return { failure }
  const orders = unpaid.filter(({ odtype, payNo }) => odtype !== tableBill || payNo === bill)
  const payNo = [...new Set(orders.map(({ payNo }) => payNo))].join()
  const { data: lines, failure: unknown } = payNo ? await ask(AppCommon.getOrderDetailList, { payNo }) : { data: [] }
  if (unknown) return { failure: unknown }
  // Friends order on the same bill.
  const linesOf = (isOnBill: boolean) =>
    lines.filter(line => orders.some(({ odtype, orderId }) => orderId === line.orderId && (odtype === tableBill) === isOnBill))
  return { data: { held: linesOf(false), onBill: linesOf(true) } }
}
export const piecesIn = (lines: OrderLineRow[]) => sumOf(lines, ({ number }) => number)

/** So many pieces of a dish the user himself may still have, and what keeps him from more. */
export interface Share {
  most: number
  why: string
}
export const unlimited: Share = { most: Infinity, why: '' }

/** Nothing but what he has not paid yet stands against him. */
const byUnpaidAlone = (why: string) => `${why}，您未付款的订单也算在内，请先支付或取消`

/** Some things are for new users, or for the others, and of some everybody gets one in a period. In doubt he may have them. */
export async function readShare(offer: GWProductRow, onBill: OrderLineRow[] = []): Promise<Share> {
  const { id, type, sid, totalNum, receiveUser } = offer
  const { curUserId: userId } = store.sidebar
  if (isOnceForEach(offer) && onBill.some(({ product_id }) => idOf(product_id) === id)) return { most: 0, why: '每人限购1份' }
  if (receiveUser === 1 || receiveUser === 2) {
    const { data: purchases } = await ask(AppCommon.isNewUser, { userId })
    const isKnown = purchases !== undefined && purchases > new Set(onBill.map(({ orderId }) => orderId)).size
    if (receiveUser === 1 && isKnown) {
      const { data: unpaid = [] } = await readUnpaid()
      const why = '仅限新用户购买'
      return { most: 0, why: purchases <= unpaid.length ? byUnpaidAlone(why) : why }
    }
    if (receiveUser === 2 && purchases === 0) return { most: 0, why: '仅限老用户购买' }
  }
  if (type !== GWType.specialAtShop || !totalNum) return unlimited
  const { data: own = [] } = await ask(AppCommon.getPeriodOrderList, { userId, sid })
  const why = '每人每期限购1份'
  const isHeld = own.length > 0 && own.every(({ isPaid, payNo }) => !isPaid && !onBill.some(line => line.payNo === payNo))
  return { most: own.length ? 0 : 1, why: isHeld ? byUnpaidAlone(why) : why }
}
