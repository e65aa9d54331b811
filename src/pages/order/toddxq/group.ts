import { sumOf } from '@/core/money'
import { payableUntil } from '@/components/ordering/unpaidOrder'
import type { OrderLineRow, OrderQueryRow } from '@/services/order/order'
import { GWType, inDraw, isVirtual, isWithoutDraw, OrderStatus, Pickup, SaleMode, Way, WriteOffType } from '@/services/terms'

/** The ways between which a guest chooses. */
export const ways = [
  { value: Way.eatenIn, text: '店内堂食' },
  { value: Way.packed, text: '打包带走' },
]

export interface CheckoutLine extends OrderLineRow {
  photo: string
  specs: string
}
export interface CheckoutOrder extends OrderQueryRow {
  detail: CheckoutLine[]
}

/** The orders of one payment, with what holds for all of them. */
export type PayGroup = NonNullable<ReturnType<typeof payGroupOf>>

/**
 * One payment has one table, one way and one promoter, whatever its orders say. `noTable` is the word for a table that is still to be
 * chosen.
 */
export function payGroupOf(rows: readonly OrderQueryRow[], noTable: string) {
  const unpaid = rows.filter(({ status }) => status === OrderStatus.unpaid)
  const [first] = unpaid
  if (!first) return undefined
  const tables = rows.map(({ table_num }) => table_num).filter(table => !['', '0'].includes(table))
  const tableNo = tables.find(table => table !== noTable) ?? ''
  const isAtShop = first.wxtype === WriteOffType.atShop
  const virtual = unpaid.filter(({ spellType, productAttribute }) => isVirtual(spellType, productAttribute))
  const isReserved = first.deliveryflag === Pickup.fixed && first.deliverytime !== ''
  return {
    payNo: first.payNo,
    companyId: first.companyId,
    isAtShop,
    odtype: first.odtype,
    way: isAtShop && !first.way ? Way.eatenIn : first.way,
    deliveryflag: isAtShop && !tableNo ? Pickup.writtenOff : isReserved ? Pickup.fixed : Pickup.now,
    deliverytime: [Pickup.fixed, Pickup.reserved].includes(first.deliveryflag) ? first.deliverytime : '',
    tableNo,
    mustChooseTable: tables.includes(noTable),
    diners: first.few,
    deliveryId: first.deliveryId,
    sourceId: rows.find(({ sourceId }) => sourceId)?.sourceId ?? '',
    /** For packages the buyer can't choose between now and later. */
    isFixed: rows.some(({ mark }) => mark === SaleMode.package) || unpaid.some(({ spellType }) => spellType === GWType.package),
    /** There is nothing to send or to hand over. */
    isVirtual: virtual.length === unpaid.length,
    /** Nothing is taken off, and coins or stored value don't pay for it. */
    isForMoney: virtual.length > 0,
    hasDraw: unpaid.some(({ linkNo, spellType }) => linkNo === inDraw && !isWithoutDraw(spellType)),
    fgfee: first.fgfee,
    exfee: first.exfee,
    /** What the server reads from the attach of the payment: 1 for a deposit, 2 for what is left after it. */
    orderPayType: { 4: 1, 5: 2 }[first.printed] ?? 0,
    payableUntil: payableUntil(first),
    orders: unpaid.map((order): CheckoutOrder => ({ ...order, detail: [] })),
  }
}

/** Puts the lines into their orders. The sum of the lines counts for more than the amount that the order has. */
export const withDetail = (orders: readonly CheckoutOrder[], lines: readonly CheckoutLine[]) =>
  orders.map(order => {
    const detail = lines.filter(({ orderId }) => orderId === order.orderId)
    return detail.length ? { ...order, detail, amount: sumOf(detail.map(({ amount }) => amount)) } : order
  })

/** Orders of a table's bill that were made together. */
export interface Round {
  key: string
  isFirst: boolean
  way: number
  createDate: string
  lines: CheckoutLine[]
}
export function roundsOf(orders: readonly CheckoutOrder[]): Round[] {
  const first = orders.map(({ create_date }) => create_date).sort()[0]
  const rounds: Round[] = []
  for (const { odtype, way, create_date: createDate, detail } of orders) {
    const key = [odtype, way, createDate].join('-')
    const lines = detail.filter(({ number }) => number > 0)
    const last = rounds.at(-1)
    if (last?.key === key) last.lines.push(...lines)
    else rounds.push({ key, isFirst: createDate <= first, way, createDate, lines })
  }
  return rounds
}
