import { fetchableUntil } from '@/services/order/fetching'
import { inDraw, OrderStatus, restOfDeposit } from '@/services/terms'
import { periodAt, termsOf, winsGoods } from '../groupbuy/offers'
import { numberOf, type OrderRow } from '../rows/orders'
import type { State } from '../state'

// What an order holds, as its buyer gets it over the counter, and until when.

/** In draws. */
export const placesIn = ({ orderId }: Pick<OrderRow, 'orderId'>, { periodOrders }: State) =>
  periodOrders.filter(place => place.orderId === orderId)

export const piecesIn = ({ synid }: OrderRow, number: number) => number * Math.max(1, Number(synid) || 1)
export const piecesBought = (order: OrderRow) => piecesIn(order, numberOf(order))
const termsFor = ({ periodsid }: OrderRow, state: State) => termsOf(periodAt(periodsid, state), state).setup
/** How many pieces of an order there are to hand over: none to a buyer who hasn't won them. */
export const piecesOf = (order: OrderRow, state: State): number =>
  order.periodsid && !winsGoods(termsFor(order, state).type)
    ? piecesIn(order, placesIn(order, state).filter(({ win }) => win === 1).length)
    : piecesBought(order)

/** Who has won what he had paid a deposit for gets it once he has paid the rest. */
export const owesRest = (order: OrderRow, state: State) =>
  placesIn(order, state).some(({ restOrderId, printed }) => restOrderId && printed !== restOfDeposit)

/** How many of these were paid back. What a draw has given to others was never among them. */
export function piecesReturned(order: OrderRow, state: State): number {
  const lost = placesIn(order, state).filter(({ ostatus }) => ostatus === OrderStatus.refunded)
  return order.refundNum - piecesIn(order, lost.length)
}

/** What is handed over to the buyer in the end. */
export const piecesKept = (order: OrderRow, state: State) => piecesOf(order, state) - piecesReturned(order, state)

/** Whether its period was over before anybody had paid: then its places in the draw went to others. */
export const isTooLate = (order: OrderRow, state: State) => order.linkNo === inDraw && !placesIn(order, state).length

/** Until when it is handed over. Without an end, for ever. */
export function lastDayOf(order: OrderRow, state: State): Date | undefined {
  const places = placesIn(order, state)
  const type = order.periodsid ? termsFor(order, state).type : order.spellType
  const owcnt = places.filter(({ win }) => win === 1).length
  return fetchableUntil({ ...order, type, owcnt, win_date: places[0]?.win_date ?? '' })
}
