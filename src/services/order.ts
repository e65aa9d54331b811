import { clsCall, dataOf, restCall, wholeBody } from '@/core/answer'
import type { RawRow } from './rows'

/**
 * An order as the order queries answer it. A payment (`payNo`) can cover several.
 * Money is in yuan; any field can be missing, and numbers can be texts.
 */
export interface OrderQueryRow {
  orderId: string
  payNo: string
  /** 11 for a group buy, whose period is `periodsid`, 0 for a direct purchase. */
  linkNo: number
  periodsid: number
  spellType: number
  synid: string
  sourceId: string
  mark: number

  companyId: number
  companyName: string
  userId: number
  contact: string
  headerImg: string
  receiveUser: number

  /** 7 is the bill of a table. */
  odtype: number
  /** 70 takes the goods along, 71 eats in, 72 has them brought. */
  way: number
  wxtype: number
  wxday: number
  /** How many eat. */
  few: number
  table_num: string

  /** 0 until it is paid, 2 once the buyer has what he bought. */
  status: number
  ostatus: number
  /** The state of the period. */
  pstatus: number
  checked: number
  isbc: number
  isrd: number
  isrdsm: number

  deliveryflag: number
  deliveryId: number
  /** How far a delivery has come, see `getDeliveryStatInfo`. */
  deliveryStatus: number
  deliverytime: string

  /** How much was bought, how much of it is used, and how many prizes it has won. */
  anum: number
  hxcnt: number
  owcnt: number
  totalNum: number

  amount: number
  payamount: number
  coinsAmount: number
  otamount: number
  cmoney: number
  redmoneysm: number
  /** For the packing and the way; with `fgfee` 1 the shop pays the latter. */
  bgfee: number
  exfee: number
  fgfee: number
  /** Of the whole payment. */
  allamt: number
  allanum: number
  allpay: number
  couponids: string

  create_date: string
  update_date: string
  win_date: string
}
/** What `dowithCommonGetGWOrderList` reads as well, for a screen that shows group buys. */
type Rows<Row> = (Partial<Row> & RawRow)[] | null

export const getOrderList = clsCall('getOrderList', {
  cls: 'product_order',
  action: 'QueryOrdersNew',
  label: '获取订单列表',
  paging: 'pSize?',
  answer: wholeBody<{ list: Partial<OrderQueryRow>[] | null }>(),
})

// ---- Orders in group buys ----

/** A part in a group buy, with what its draw brought. */
export interface GWOrderRecord {
  orderId: string
  spellType: number
  /** 1 for who was drawn to get the goods. */
  win: number
  /** Prize money in yuan. */
  redmoney: number
  redmoneysm: number
}

const groupBuyOrders = { label: '获取拼团订单列表', paging: 'pSize?' } as const

/** Who is in a period, or what a user has bought in any. */
export const getGWOrderList = clsCall('getGWOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder',
  ...groupBuyOrders,
  answer: wholeBody<{ data: Rows<GWOrderRecord> }>(),
})

/** The draws of one payment, and how many of them are still to come. */
export interface OrderDraws {
  remainAwardCount: number
  usedAwardCount: number
  list: Rows<GWOrderRecord & { sn: string; oid: number; pstatus: number; isbc: number }>
}
export const getNewGWOrderList = clsCall('getNewGWOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder_new',
  ...groupBuyOrders,
  answer: wholeBody<{ data: OrderDraws | null }>(),
})

const orderRows = wholeBody<{ data: Rows<OrderQueryRow> }>()
export const getGWOrderSingleByNoList = clsCall('getGWOrderSingleByNoList', {
  cls: 'product_goodtype',
  action: 'QueryOnlyOrder',
  ...groupBuyOrders,
  answer: orderRows,
})
export const getNewGWOrderSingleByNoList = clsCall('getNewGWOrderSingleByNoList', {
  cls: 'product_goodtype',
  action: 'QueryOnlyOrder_new',
  ...groupBuyOrders,
  answer: orderRows,
})
export const getGWOrderPayNoList = clsCall('getGWOrderPayNoList', {
  cls: 'product_business',
  action: 'QueryUserOrders',
  ...groupBuyOrders,
  answer: orderRows,
})

/** Whether a user has bought anything: `cnt` of the first row says how often. */
export const isNewUser = clsCall('isNewUser', {
  cls: 'product_business',
  action: 'QueryUserOrders',
  label: '获取公众号信息列表',
  answer: dataOf<{ cnt?: number }[] | null>(),
})

// ---- What belongs to an order ----

/** What was bought with an order. */
export interface OrderLineRow {
  payNo: string
  orderId: string
  product_id: string
  detail_id: string
  /** The specification, and a label that was chosen with it. */
  attributeOne: string
  lblname: string
  number: number
  price: number
  amount: number
  productName: string
  /** Both are paths joined by commas; the first may be empty. */
  photos: string
  productPhotos: string
}
export const getOrderDetailList = clsCall('getOrderDetailList', {
  cls: 'product_order',
  action: 'QueryOrdersDetailNew',
  label: '获取订单明细列表',
  answer: dataOf<Partial<OrderLineRow>[] | null>(),
})

/** What the buyer pays for the way, and what somebody else adds to it: the platform (`discountFrom` 1) or the shop. In cents. */
export interface DeliveryFeeQuote {
  needPayMoney: number
  discountDeliveryFee: number
  discountFrom: number
  /** Goes back to the server with every change of the order. */
  priceToken: string
}
/** For the order `orderId`, a pay number, and the address `deliveryId`. */
export const getOrderTawDevliveryFee = restCall('getOrderTawDevliveryFee', {
  path: 'takeout/delivery/fee/get',
  label: '获取外卖配送费',
  answer: wholeBody<{ data: Partial<DeliveryFeeQuote> | null }>(),
})
/** The least that a payment (`payno`) wins. */
export const getOrderSmallRedAmount = restCall('getOrderSmallRedAmount', {
  path: 'spellorderdtl/red',
  label: '获取订单小红包金额',
  answer: dataOf<{ amtsmall?: number } | null>(),
})

// ---- How far a take-away order has come ----

type DeliveryTexts = [picture: string, title: string, subtitle: string, note?: string]
const deliverySteps: Record<number, DeliveryTexts> = {
  10: ['10', '商家已接单', '商家已接单...'],
  20: ['20', '商家正在备货', '制作中，待商家出货...'],
  30: ['30', '骑手已接单', '骑手正在赶往商家...', '商家已出餐'],
  40: ['40', '骑手已到店', '骑手已到店...'],
  50: ['50', '骑手已取件', '骑手已取件...'],
  60: ['60', '骑手到达目的地', '骑手已到达目的地...'],
  70: ['70', '骑手已送达', '收件人已收货...'],
  80: ['80', '完成订单', '订单已完成...'],
  90: ['01', '订单已取消', '订单已取消...'],
}
const ordered: DeliveryTexts = ['01', '下单成功', '已下单，待商家接单...']
/** Orders that went wrong say so, wherever the rider is. */
const troubles: Record<number, DeliveryTexts> = {
  3: ['01', '订单异常', '商家处理中...'],
  4: ['01', '商家已退款', '商家已退款...'],
  14: ['01', '商家已退款', '商家已退款...'],
}

/** What 0 is the name of the picture, 1 the title, 2 the line below it, 3 a note in brackets. */
export function getDeliveryStatInfo(what: number, orderState: number, deliveryState: number): string {
  const step = deliverySteps[deliveryState] ?? ordered
  if (what === 3) return step[3] ?? ''
  const text = (troubles[orderState] ?? step)[what] ?? ''
  return what === 0 ? `qzv_taw_orderstat${text}.png` : text
}

/** The delivery state to show: the shop's own steps are known from the order before the delivery service reports any. */
export function getTAWStatDefault(way: number, orderState: number, deliveryState: number): number {
  if (orderState === 2) return 80
  if (way !== 72 || deliveryState > 0) return deliveryState
  if (orderState === 6) return 30
  return orderState === 5 && deliveryState === 0 ? 10 : deliveryState
}
