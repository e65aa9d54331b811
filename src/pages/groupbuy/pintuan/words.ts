import { sumOf } from '@/core/money'
import { getGWSIDPrizeListDescribe, getUniqueGWSIDPrizeList, type SpellGrade } from '@/services/groupbuy/wonPrizes'
import {
  drawsGoods,
  GWPeriodStatus,
  GWPrizeKind,
  GWType,
  hasArrived,
  inDraw,
  isAmount,
  kindOfMode,
  OrderStatus as state,
  Pickup,
  tableBill,
  Way,
  WriteOffType,
} from '@/services/terms'
import type { GWPayOrderData, GWSubOrder } from './order'
import type { GWResultGroup } from './prizes'

// What the page says of an order. It only reads what was folded.

// ---- The shop hands it over ----

const giftCount = ({ giftList }: GWPayOrderData, countOf: (gift: GWPayOrderData['giftList'][number]) => number) => sumOf(giftList, countOf)

/** Counts the prizes and the free gifts that were handed over, too. */
export const handedText = (order: GWPayOrderData) =>
  `已核销 x ${order.orderHaveWOCnt + order.usedAwardCount + giftCount(order, gift => gift.verNum)}`
export const pendingCount = (order: GWPayOrderData) =>
  order.orderNoWOCnt + order.remainAwardCount + giftCount(order, gift => gift.giftNum - gift.verNum - gift.refundNum)
export function getPOWriteOffStatus(order: GWPayOrderData): string {
  const { orderStatus, isCancelled, refundAmount, realPayAmount } = order
  if (orderStatus === state.done) return handedText(order)
  if (orderStatus === state.refunded) return hasArrived(refundAmount, realPayAmount) ? '已退款' : '退款中'
  if (orderStatus === state.partlyRefunded) return '部分退款'
  if (orderStatus === state.expired) return '已过期'
  if (isCancelled) return '已取消'
  return `待核销 x ${pendingCount(order)}`
}

/** Why nobody can be followed on the map, or nothing while a rider is on his way with the order. */
export function riderlessText({ orderStatus, isCancelled, delivery_status: step }: GWPayOrderData) {
  if (orderStatus === state.refunded) return '商家已退款'
  if (isCancelled) return '订单已取消'
  if (step < 30) return '等待骑手接单中...'
  return step > 70 ? '骑手已送达！' : ''
}

/** What an order says that is handed over without a code. Coins are never prepared or eaten, so they get no promise of that. */
export function getAutoWOStatDescribe(order: GWPayOrderData): string {
  const { deliveryflag, companyName, way, odtype } = order
  const isRealOrder = !order.orderList.some(({ isVirtual }) => isVirtual)
  if (deliveryflag === Pickup.reserved) return isRealOrder ? `您已预约成功。请届时凭手机尾号，准时到${companyName}取货` : '您已预约成功。'
  const next = way !== Way.eatenIn ? '，打包处理中' : odtype === tableBill ? '' : '，坐等开吃'
  return `${companyName}下单成功${isRealOrder ? next : ''}`
}

/** The head of an order that is sent. */
export function orderTitle(order: GWPayOrderData): string {
  if (order.isCancelled) return '已取消'
  const { orderStatus, wxtype, isCanWriteOff, orderList, refundAmount, realPayAmount } = order
  const titles: Record<number, string> = {
    [state.partlyRefunded]: '已部分退款',
    [state.refunded]: hasArrived(refundAmount, realPayAmount) ? '已退款' : '退款中',
    [state.shipped]: '卖家已发货',
    [state.done]: '已完成',
    [state.expired]: '已过期',
  }
  const isInDraw = orderList.some(({ linkNo }) => linkNo === inDraw)
  if (orderStatus !== state.paid || (isInDraw && !isCanWriteOff)) return titles[orderStatus] ?? '下单成功'
  return wxtype === WriteOffType.atShop ? '下单成功，门店核销后取货' : '待发货'
}

export function refundText({ orderStatus, refundAmount, isRefundFail, realPayAmount, orderList }: GWPayOrderData): string {
  const isRefunded = [state.refunded, state.partlyRefunded, state.refundFailed].includes(orderStatus)
  if (!isRefunded && refundAmount <= 0) return ''
  if (!hasArrived(refundAmount, realPayAmount)) return '退款中'
  // What was paid and then cancelled is not always paid back with the others.
  const isWhole =
    orderStatus === state.refunded && (refundAmount >= realPayAmount || !orderList.some(({ ostatus }) => ostatus === state.cancelled))
  const words = isRefundFail ? '退款失败' : isWhole ? '全部退款' : '部分退款'
  return refundAmount > 0 ? `${words}(实付${realPayAmount}元，${isRefundFail ? '' : '已'}退款${refundAmount}元)` : words
}

// ---- At the table ----

/** (A3桌,2人) */
export function getTableInfo({ table_num, few }: Pick<GWPayOrderData, 'table_num' | 'few'>): string {
  const parts = [table_num, few > 0 && `${few}人`].filter(Boolean)
  return parts.length ? `(${parts.join()})` : ''
}
/** A3桌（2人） */
export function getTableNoPCnt({ table_num, few }: Pick<GWPayOrderData, 'table_num' | 'few'>): string {
  const guests = few > 0 ? `${few}人` : ''
  return table_num && guests ? `${table_num}（${guests}）` : table_num || guests
}

// ---- The draws of one order ----

/** The draw has given the goods to others. */
export const hasLost = ({ spellType, owcnt }: GWSubOrder) => drawsGoods(spellType) && owcnt <= 0

export function getHaveOpenPrizeDescribe({ list }: GWResultGroup, order: GWSubOrder): string {
  const periods = new Set(list.map(({ sid }) => sid)).size
  return `已开奖${periods ? `${periods}期` : ''}${hasLost(order) ? ' 未抽中商品' : ''}`
}

/** Nothing for an order that has left its draw. */
export function getNoOpenPrizeDescribe({ list }: GWResultGroup, { sidDataList, isDrawAwaited }: GWSubOrder): string {
  if (list.some(({ pstatus }) => pstatus === GWPeriodStatus.dissolved)) return '因未达到开奖人数,此期开奖已解散'
  if (!isDrawAwaited) return ''
  return sidDataList.some(({ isOpenPrize }) => isOpenPrize) ? '其余待开奖' : '待开奖'
}

const getGroupGwDescribe = ({ prizeDetailList }: GWResultGroup) => getGWSIDPrizeListDescribe(getUniqueGWSIDPrizeList(prizeDetailList))

const moneyNames: Record<number, string> = { [GWPrizeKind.coins]: '购物币', [GWPrizeKind.coupon]: '优惠券' }
/** What the money of an order or of a grade is called. */
export const getGWPrdTagName = (kind: number) => moneyNames[kind] ?? '红包'
/** ￥8, or 8枚 of shopping coins. */
export const amountWon = (amount: number, kind?: number) => (kind === GWPrizeKind.coins ? `${amount}枚` : `￥${amount}`)

/** What the draws have brought an order, each thing in a line: money has an amount. The grades of a draw of several are told one by one. */
export function outcomesOf(group: GWResultGroup, order: GWSubOrder): { text: string; money?: number; kind?: number }[] {
  const { spellType, prizeType, orderAllCouponMoney: money, mark, owcnt, hasFreeMeal, mealMoney } = order
  if (spellType === GWType.grades) return []
  /** A buyer who has lost gets back what he has paid, even if he doesn't have it yet. */
  const back = hasLost(order) ? order.refundAmount || sumOf([order.payamount, order.coinsAmount, order.otamount]) : mealMoney
  const won = drawsGoods(spellType) ? owcnt : group.list.filter(({ own }) => own?.isBought).length
  const kind = kindOfMode(mark) ?? prizeType
  const prizes = isAmount(prizeType) ? { text: money > 0 ? getGWPrdTagName(kind) : '', money, kind } : { text: getGroupGwDescribe(group) }
  return [
    { text: won > 0 ? `抽中商品${won > 1 ? `x${won}` : ''}` : '' },
    { text: hasFreeMeal ? '抽中大奖' : '' },
    { text: back > 0 ? '退购物费' : '', money: back },
    prizes,
  ].filter(({ text }) => text)
}

/** How the draws of an order have ended, in one line. */
export const endOf = (group: GWResultGroup, order: GWSubOrder) =>
  [
    getHaveOpenPrizeDescribe(group, order),
    ...outcomesOf(group, order).map(({ text, money, kind }) => text + (money ? amountWon(money, kind) : '')),
  ].join(' ')

/** Whether goods that were won have been fetched. */
export function getMSPGStatDescribe({ ostatus, way }: GWSubOrder, { gradeType, gradeHXstat }: SpellGrade, wrQRCodeTag: number): string {
  if (gradeType !== GWPrizeKind.goods) return ''
  if (ostatus === state.expired) return '已失效'
  if (way === Way.brought) return ''
  return gradeHXstat === 1 ? '已核销领取' : wrQRCodeTag === 0 ? '待核销领取' : ''
}
