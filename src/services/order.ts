import { clsCall, dataOf, wholeBody } from '@/core/answer'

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

export const getGWOrderList = clsCall('getGWOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder',
  label: '获取拼团订单列表',
  paging: 'pSize?',
  answer: wholeBody<{ data: Partial<GWOrderRecord>[] | null }>(),
})

/** An order as the order queries answer it. A payment (`payNo`) can cover several. */
export interface OrderQueryRow {
  orderId: string
  payNo: string
  ostatus: number
  /** 70 takes the goods along, 71 eats in, 72 has them brought. */
  way: number
  /** How far a delivery has come, see `getDeliveryStatInfo`. */
  deliveryStatus: number
  create_date: string
}
export const getNewGWOrderSingleByNoList = clsCall('getNewGWOrderSingleByNoList', {
  cls: 'product_goodtype',
  action: 'QueryOnlyOrder_new',
  label: '获取拼团订单列表',
  paging: 'pSize?',
  answer: wholeBody<{ data: Partial<OrderQueryRow>[] | null }>(),
})

/** What was bought with an order. */
export interface OrderLineRow {
  payNo: string
  orderId: string
  product_id: string
  detail_id: string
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
