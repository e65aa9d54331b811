import { sumOf } from '@/core/money'
import type { OrderLineRow } from '@/services/order/order'
import { OrderStatus, tableBill, Way, WriteOffType } from '@/services/terms'
import { timeText } from '../time'

/** An order as it is kept. What a draw has brought is written in its places of the period. */
export type OrderRow = typeof plainOrder
export const plainOrder = {
  payNo: '',
  orderId: '',
  userId: 0,
  /** Who has paid for it, once somebody has. */
  payerId: 0,
  companyId: 0,
  linkNo: 0,
  periodsid: 0,
  spellType: 0,
  odtype: 1,
  way: Way.eatenIn,
  wxtype: WriteOffType.atShop,
  wxday: 14,
  few: 0,
  table_num: '',
  synid: '',
  sourceId: '',
  mark: 0,
  /** 1: shopping coins. */
  productAttribute: 0,
  deliveryId: 0,
  deliveryflag: 1,
  deliverytime: '',
  deliveryStatus: 0,
  /** When its shop or its rider does the next step. 0: it stays as it is. */
  dueAt: 0,
  /** 0 until it is paid, 2 once the buyer has what he bought, 3 when he has cancelled it or was too late. */
  status: 0,
  ostatus: OrderStatus.unpaid,
  hxcnt: 0,
  bgfee: 0,
  exfee: 0,
  fgfee: 0,
  /** By the main means, in coins, and in cash beside it. */
  payamount: 0,
  coinsAmount: 0,
  otamount: 0,
  paymodecode: '',
  pay: '',
  /** 5: what is left to pay after a deposit. */
  printed: 0,
  refundAmount: 0,
  refundNum: 0,
  /** So much could not go back to its payer. The shop may try again. */
  failedRefund: 0,
  couponids: '',
  /** What was saved with the payment: by coupons, and as a member or with a free order. */
  couponAmount: 0,
  memberDiscountAmount: 0,
  memberDiscountRate: 0,
  levelName: '',
  freeOrderAmount: 0,
  freeOrderCnt: 0,
  /** What a member has got for the whole payment; the first of its orders says so. */
  points: 0,
  /** Where it goes. What its buyer does to his address book later doesn't move it. */
  linkman: '',
  tele: '',
  addr: '',
  lon: 0,
  lat: 0,
  /** The picture of the code that the shop scans, and 1 where it needs none. */
  synimage: '',
  wrQRCodeTag: 0,
  /** Why it leaves its draw with the payment: 2 for a free order, 3 for a coupon. */
  isflag: 0,
  create_date: '',
  update_date: '',
  /** When its parcel went out. */
  sent_date: '',
  /** Who has rung it up at the till, and what the shop has noted. */
  createBy: '',
  sellerRemarks: '',
  lines: [] as LineRow[],
}
export type LineRow = Omit<OrderLineRow, 'gifts'>

/** The `number` of all its lines. */
export const numberOf = ({ lines }: Pick<OrderRow, 'lines'>) => sumOf(lines, ({ number }) => number)

/** In yuan, by whatever means. */
export const paidFor = ({ payamount, coinsAmount, otamount }: Pick<OrderRow, 'payamount' | 'coinsAmount' | 'otamount'>) =>
  sumOf([payamount, coinsAmount, otamount])

/** A table has one bill, and one of its guests pays it. What was paid by nobody else was paid by who has ordered it. */
export const payerOf = ({ payerId, userId }: Pick<OrderRow, 'payerId' | 'userId'>) => payerId || userId

export const isCancelled = ({ status }: Pick<OrderRow, 'status'>) => status === OrderStatus.cancelled
/** Also when the buyer has got everything, and when his money went back. */
export const isPaid = ({ status }: Pick<OrderRow, 'status'>) => status !== OrderStatus.unpaid && status !== OrderStatus.cancelled

/** Whole: by its shop, or by a draw that has given the goods to others. */
export const isGivenBack = ({ ostatus }: Pick<OrderRow, 'ostatus'>) => ostatus === OrderStatus.refunded

/** What it has cost in the end, in yuan. */
export const spentOn = (order: Pick<OrderRow, 'payamount' | 'coinsAmount' | 'otamount' | 'refundAmount'>) =>
  sumOf([paidFor(order), -order.refundAmount])

/** Somebody is on his way with it, or was. */
export const hasRider = ({ deliveryStatus }: Pick<OrderRow, 'deliveryStatus'>) => deliveryStatus >= 30

const minutesUntilThere = 45
/** When a rider means to be at the door. */
export const arrivalOf = ({ create_date }: Pick<OrderRow, 'create_date'>) =>
  timeText(new Date(Date.parse(create_date) + minutesUntilThere * 60_000))

const atTable = 5
/** What was brought to a table has been handed over, gifts as well. */
export const isServed = (order: OrderRow) => isPaid(order) && [atTable, tableBill].includes(order.odtype)

/** What was handed over to a customer. */
export interface WriteOffRow {
  id: string
  payNo: string
  orderid: string
  companyId: number
  productName: string
  /** A `HandedItem`. */
  itemType: number
  hxnum: number
  create_date: string
  create_by: string
}

/** What a shop has paid back of an order. */
export interface RefundRow {
  payNo: string
  orderId: string
  /** In pieces, as they are handed over. */
  num: number
  amount: number
  createDate: string
}
