import { broughtData, clsCall, dataOf, notRefused, restCall, sent, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { accMul, shareOf, sharesOf, sumOf } from '@/core/money'
import { getDBColInt, getDBColStr } from '@/core/values'
import { getGMOrderType } from '../order/orderType'
import { fields, firstPicture, listOf, money, type RawRow, switched } from '../rows'
import { atTill, OrderStatus, Way } from '../terms'
import { type SellerGoods, sellerOrderOf, type SellerOrderDetail } from './sellerOrder'

// ---- What a shop has sold ----

const counts = [
  'totalGoodsCountTotal',
  'totalPrizeCountTotal',
  'redeemedGoodsCountTotal',
  'redeemedPrizeCountTotal',
  'expiredGoodsCountTotal',
  'expiredPrizeCountTotal',
] as const
/** How many pieces a shop (`companyId`) has sold, handed over, and kept because nobody came. */
export const getSellerOrderCount = restCall('getSellerOrderCount', {
  path: 'app/seller/order/count',
  label: '获取订单列表',
  answer: ({ data }: { data: RawRow | null }) => data && fields(data, counts, getDBColInt),
})

const wholes = [
  'way',
  'odType',
  'pay',
  'status',
  'spellType',
  'totalGoodsCount',
  'totalPrizeCount',
  'totalGiftNum',
  'invalidCount',
  'redeemedCount',
  'refundNum',
  'usedGiftNum',
  'giftRefundNum',
] as const
/** A payment in the list of a shop. */
export type SellerOrderRow = ReturnType<typeof rowOf>
function rowOf(row: RawRow) {
  const whole = fields(row, wholes, getDBColInt)
  const text = fields(row, ['payNo', 'createTime', 'companyName', 'tableNum', 'orderStatusDesc'], getDBColStr)
  return {
    ...whole,
    ...text,
    ...fields(row, ['payAmount', 'orderAmount'], money),
    /** The merchant has not looked at it yet. */
    hasRedDot: switched(row.hasRedDot) === 1,
    totalAllCount: whole.totalGoodsCount + whole.totalPrizeCount + whole.totalGiftNum,
    orderType: getGMOrderType(whole.odType, whole.way, whole.pay, text.tableNum),
    orderDetailList: listOf(row.orderDetailList).map(({ productName, photos }) => ({
      productName: getDBColStr(productName),
      photos: firstPicture(photos),
    })),
  }
}
/** Those of a shop (`companyId`), by what was searched for (`queryParam`), kind, state, time and order. */
export const getSellerOrderList = restCall('getSellerOrderList', {
  path: 'app/seller/order/list-by-page',
  label: '获取订单列表',
  paging: 'pageNum',
  success: broughtData,
  answer: ({ data }: { data: { list?: unknown } | null }) => listOf(data?.list).map(rowOf),
})

/** One payment (`payNo`) as it is sent. */
const oneOrder = { path: 'order/getByPayNo', label: '获取订单信息', success: notRefused, answer: dataOf<RawRow | null>() } as const
export const getOrderByPayNo = restCall('getOrderByPayNo', oneOrder)
/** The same for the platform's operators. */
export const getAnyOrderByPayNo = restCall('getAnyOrderByPayNo', { ...oneOrder, role: 'platform' })

/** To whom a payment (`orderId`) is brought, and how far it is. */
const receiver = {
  path: 'takeout/delivery/detail',
  method: 'POST',
  label: '获取配送信息',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) =>
    data && {
      deliveryStatus: getDBColInt(data.deliveryStatus),
      ...fields(data, ['receiver', 'receiverPhone'], getDBColStr),
      receiverAddr: getDBColStr(data.toAddress),
    },
} as const
const getOrderReceiver = restCall('getOrderReceiver', receiver)
const getAnyOrderReceiver = restCall('getAnyOrderReceiver', { ...receiver, role: 'platform' })

/** What its shop is shown of it. Mode 0 also asks to whom it is brought: `deliveryFault` says why nobody knows. */
export async function dowithCommonGetSellerOrderInfo(
  mode: number,
  order: RawRow | null | undefined,
  isForPlatform?: boolean,
): Promise<(SellerOrderDetail & { deliveryFault?: string }) | undefined> {
  if (!order) return undefined
  const detail = sellerOrderOf(order)
  const { payNo: orderId, way, odtype, orderStatus } = detail.payOrderData
  // What was rung up at the till to be taken away has no rider, and what was cancelled none any more.
  if (mode !== 0 || way !== Way.brought || odtype === atTill || orderStatus === OrderStatus.cancelled) return detail
  const { data, failure } = await ask(isForPlatform ? getAnyOrderReceiver : getOrderReceiver, { orderId })
  if (!data) return { ...detail, deliveryFault: failure?.message || '获取外卖配送信息失败！' }
  return { ...detail, payOrderData: { ...detail.payOrderData, ...data } }
}

// ---- What a shop does with it ----

export interface RefundRequest {
  payNo: string
  /** The code that the shop's telephone was sent. */
  verifyCode: string
  detailReqVoList: { orderId: string; num: number; productId: string; productName: string; sellPrice: number }[]
}
/**
 * What goes back for so many pieces of each line (`counts`), in yuan, as the server works it out: what was paid in all, after coupons, falls to
 * each line by what it costs, and to its pieces alike.
 */
export function refundAmountOf(payamount: number, goods: readonly SellerGoods[], counts: readonly number[]): number {
  const inCents = (yuan: number) => Math.round(accMul(yuan, 100))
  // The server has the newest line first.
  const lines = goods.map((row, at) => ({ ...row, num: counts[at] })).sort((a, b) => b.orderId.localeCompare(a.orderId))
  const paid = sharesOf(
    inCents(payamount),
    lines.map(({ price, goodsNum }) => inCents(accMul(price, goodsNum))),
  )
  return sumOf(lines.map(({ num, allCnt }, at) => shareOf(paid[at], [0, num, allCnt || 1]))) / 100
}
export const refundOrder = restCall('refundOrder', {
  path: 'app/pay/refund',
  label: '订单退款',
  record: sent<RefundRequest>(),
  success: notRefused,
  answer: wholeBody<object>(),
})

/** Prints the payment `payNo` on the printer `printerId`. */
export const printOrderInfo = restCall('printOrderInfo', {
  path: 'order/pointOrder',
  label: '打印订单信息',
  success: notRefused,
  answer: wholeBody<object>(),
})
/** A printer: in the front of the house 1 prints tickets and 2 stickers for cups. */
export type CloudPrinter = ReturnType<typeof printerOf>
const printerOf = (row: RawRow) => ({ ...fields(row, ['id', 'type'], getDBColInt), name: getDBColStr(row.name) })
export const getShopPrinterList = restCall('getShopPrinterList', {
  path: 'device/printer/printerList',
  label: '获取打印设备列表',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) => ({
    lobby: listOf(data?.lobby).map(printerOf),
    kitchen: listOf(data?.kitchen).map(printerOf),
  }),
})

/** Lets a buyer (`userId`) have the big prize of an order (`orderId`) or a payment (`payNo`), which has waited for that. */
export const updatePersonRedPacketStat = clsCall('updatePersonRedPacketStat', {
  cls: 'product_custservice',
  action: 'UpdateBGRedStatue',
  label: '人工红包审核确认',
  callback: 'dowithConfirmPersonRedPacketStat',
  answer: dataOf<unknown>(),
})
