import { clsCall, restCall } from '@/core/answer'
import { accAdd } from '@/core/money'
import { getDBColInt, getDBColIntDecimal, getDBColStr, isNotNull } from '@/core/values'
import { dowithCommonGetGWOrderList } from '../groupbuy/gwOrderRow'
import { fields, firstPicture, type ListBody, listOf, money, type RawRow, rowsOf } from '../rows'
import { OrderStatus, Way } from '../terms'

const texts = [
  'orderId',
  'payNo',
  'synid',
  'sourceId',
  'companyName',
  'productName',
  'contact',
  'headerImg',
  'mobile',
  'table_num',
  'couponids',
  'deliverytime',
  'expectedArriveTime',
  'create_date',
  'update_date',
  'win_date',
  'paymodecode', // How it was paid, see `getOrderPayList`.
  'pay',
  'oug_trade_no',
  'linkman', // Whom it goes to.
  'tele',
  'addr',
  'sellerRemarks',
  'synimage', // The picture of the code that the shop scans.
] as const

const wholes = [
  'linkNo', // Whether it takes part in the draw of the period `periodsid`.
  'periodsid',
  'spellType',
  'type', // The kind of its group buy, as products number it.
  'mark',
  'productAttribute', // 1: shopping coins or a coupon.
  'companyId',
  'userId',
  'receiveUser',
  'odtype',
  'way',
  'wxtype',
  'wxday',
  'combo_num', // How many pieces a package has.
  'hxstatus', // Above 0: all of it was handed over.
  'few', // How many eat.
  'status', // 0 until it is paid, 2 once the buyer has what he bought.
  'ostatus',
  'pstatus', // The state of the period.
  'periods_switch', // 1: the shop itself releases its big prize.
  'checked',
  'isbc',
  'isrd',
  'isrdsm',
  'deliveryflag',
  'deliveryId',
  'deliveryStatus', // How far a delivery has come, see `getDeliveryStatInfo`.
  'anum', // How much was bought, how much of it is used, and how many prizes it has won.
  'hxcnt',
  'owcnt',
  'totalNum',
  'fgfee', // 1: the shop pays the way.
  'gid',
  'isflag', // Why it left its draw: 2 for a free order, 3 for a coupon.
  'freeOrderCnt',
  'memberDiscountRate',
  'refundNum',
  'printed', // 4 is a deposit, 5 what is left to pay after it.
  'wrQRCodeTag', // 1: it is handed over without a code.
  'zpall', // How many gifts its draw brings.
  'allanum', // Of the whole payment, as are `allamt` and `allpay`.
] as const

const amounts = [
  'amount',
  'payamount',
  'coinsAmount',
  'otamount',
  'cmoney',
  'redmoneysm',
  'bgfee', // For the packing and the way.
  'exfee',
  'damount',
  'couponAmount', // Saved by a coupon, by a member's card, by a free order.
  'memberDiscountAmount',
  'freeOrderAmount',
  'shoppingCoinMoney', // Coins that it has won.
  'refundAmount',
  'allamt',
  'allpay',
] as const

/** An order as the order queries answer it. A payment (`payNo`) can cover several. Money is in yuan. */
export type OrderQueryRow = ReturnType<typeof orderOf>
export const orderOf = (row: RawRow) => ({
  ...fields(row, texts, getDBColStr),
  ...fields(row, wholes, getDBColInt),
  ...fields(row, amounts, money),
  /** Whether the row tells of prizes that are no money. */
  hasPrizes: isNotNull(row.prizeAttachInfo) || listOf(row.prizeRecordList).length > 0,
})

export const getOrderList = clsCall('getOrderList', {
  cls: 'product_order',
  action: 'QueryOrdersNew',
  label: '获取订单列表',
  paging: 'pSize?',
  answer: ({ list }: { list: unknown }) => listOf(list).map(orderOf),
})

// ---- Orders in group buys ----

const groupBuyOrders = { label: '获取拼团订单列表', paging: 'pSize?' } as const

/** Who is in a period, or what a user has bought in any. */
export const getGWOrderList = clsCall('getGWOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder',
  ...groupBuyOrders,
  answer: dowithCommonGetGWOrderList,
})

const orderRows = (body: ListBody) => rowsOf(body).map(orderOf)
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

/** How often a user has bought anything. */
export const isNewUser = clsCall('isNewUser', {
  cls: 'product_business',
  action: 'QueryUserOrders',
  label: '获取公众号信息列表',
  answer: (body: ListBody) => getDBColInt(rowsOf(body)[0]?.cnt),
})

// ---- What belongs to an order ----

/** What comes free with a payment (`payNo`). */
export type FreeGift = ReturnType<typeof freeGiftOf>
const freeGiftOf = (row: RawRow) => ({
  orderId: getDBColStr(row.orderId),
  giftName: getDBColStr(row.giftDisplayName) || getDBColStr(row.giftName),
  giftSpec: getDBColStr(row.giftSpec),
  giftImage: firstPicture(row.giftImage),
  giftPrice: money(row.giftPrice),
  giftNum: getDBColInt(row.giftQuantity),
  ...fields(row, ['id', 'verNum', 'refundNum'], getDBColInt), // `verNum` of them were handed out.
})

/** What was bought with an order. `photos` are paths joined by commas. */
export type OrderLineRow = ReturnType<typeof lineOf>
const lineOf = (row: RawRow) => ({
  ...fields(row, ['payNo', 'orderId', 'product_id', 'detail_id', 'productName', 'photos', 'productPhotos'], getDBColStr),
  // The specification, and a label that was chosen with it.
  ...fields(row, ['attributeOne', 'lblname', 'lbl_ids'], getDBColStr),
  /** The group buy, as a text. */
  lblNa: getDBColStr(row.lblNa),
  ...fields(row, ['number', 'periods'], getDBColInt),
  ...fields(row, ['price', 'amount', 'detail_price'], money),
  gifts: listOf(row.giftActivityList).map(freeGiftOf),
})
export const getOrderDetailList = clsCall('getOrderDetailList', {
  cls: 'product_order',
  action: 'QueryOrdersDetailNew',
  label: '获取订单明细列表',
  answer: (body: ListBody) => rowsOf(body).map(lineOf),
})

/** What the buyer pays for the way, what the platform (`subfg` 1) or the shop (0) adds to it, and both together. In yuan. */
export interface DeliveryFee {
  wm: number
  subfee: number
  subfeeAll: number
  subfg: number
  /** Goes back to the server with every change of the order. */
  priceToken: string
}
/** The same on the wire, in cents. */
export interface DeliveryFeeQuote {
  needPayMoney: number
  discountDeliveryFee: number
  discountFrom: number
  priceToken: string
}
/** For the order `orderId`, a pay number, and the address `deliveryId`. */
export const getOrderTawDevliveryFee = restCall('getOrderTawDevliveryFee', {
  path: 'takeout/delivery/fee/get',
  label: '获取外卖配送费',
  answer: ({ data }: { data: RawRow | null }): DeliveryFee | null => {
    if (!data) return null
    const [wm, subfee] = [data.needPayMoney, data.discountDeliveryFee].map(cents => getDBColIntDecimal(cents, 2))
    return { wm, subfee, subfeeAll: accAdd(wm, subfee), subfg: getDBColInt(data.discountFrom), priceToken: getDBColStr(data.priceToken) }
  },
})
export const getGiftListByPayNo = restCall('getGiftListByPayNo', {
  path: 'order/getGiftByPayNo',
  label: '根据支付号获取赠品列表',
  answer: ({ data }: { data: unknown }) => listOf(data).map(freeGiftOf),
})

/** The least that a payment (`payno`) wins. */
export const getOrderSmallRedAmount = restCall('getOrderSmallRedAmount', {
  path: 'spellorderdtl/red',
  label: '获取订单小红包金额',
  answer: ({ data }: { data: RawRow | null }) => money(data?.amtsmall),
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
  [OrderStatus.cancelled]: ['01', '订单异常', '商家处理中...'],
  [OrderStatus.refunded]: ['01', '商家已退款', '商家已退款...'],
  [OrderStatus.partlyRefunded]: ['01', '商家已退款', '商家已退款...'],
}

/** What 0 is the name of the picture, 1 the title, 2 the line below it, 3 a note in brackets. */
export function getDeliveryStatInfo(what: number, orderState: number, deliveryState: number): string {
  const step = deliverySteps[deliveryState] ?? ordered
  if (what === 3) return step[3] ?? ''
  const text = (troubles[orderState] ?? step)[what] ?? ''
  return what === 0 ? `qzv_taw_orderstat${text}.png` : text
}

/** The line below the title, unless it says the same once more. */
export function moreOfDelivery(orderState: number, deliveryState: number): string {
  const [title, subtitle] = [1, 2].map(what => getDeliveryStatInfo(what, orderState, deliveryState))
  return subtitle === `${title}...` ? '' : subtitle
}

/** The delivery state to show: the shop's own steps are known from the order before the delivery service reports any. */
export function getTAWStatDefault(way: number, orderState: number, deliveryState: number): number {
  if (orderState === OrderStatus.done) return 80
  if (way !== Way.brought || deliveryState > 0) return deliveryState
  if (orderState === OrderStatus.shipped) return 30
  return orderState === OrderStatus.underWay && deliveryState === 0 ? 10 : deliveryState
}
