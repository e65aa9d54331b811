import { getDateTimeStr } from '@/core/dates'
import { accSub } from '@/core/money'
import { getFullTableNo } from '@/core/tables'
import { levelShare } from '@/services/order/orderMoney'
import { mergeOrderGiftList, type SellerGoods, type SellerOrder, type SellerOrderDetail } from '@/services/merchant/sellerOrder'
import { atTill, eatingWay, GWType, hasArrived, isPaidBack, isWithoutDraw, OrderStatus, OrderType, Way } from '@/services/terms'

type Of<Names extends keyof SellerOrder> = Pick<SellerOrder, Names>

export const pendingTitle = ({ noHXCnt, allCnt }: Of<'noHXCnt' | 'allCnt'>) => `待核销（${noHXCnt}/${allCnt}）`
export const doneTitle = ({ hxCnt, allCnt }: Of<'hxCnt' | 'allCnt'>) => (hxCnt >= allCnt ? '已全部核销' : `已核销（${hxCnt}/${allCnt}）`)
export const expiredTitle = ({ inValidCnt, allCnt }: Of<'inValidCnt' | 'allCnt'>) =>
  inValidCnt >= allCnt ? '核销码已失效，有效期内未核销' : `已失效（${inValidCnt}/${allCnt}）`

/** A single time stands beside the title. Several times stand in their rows. */
const commonTime = (date: Date, hasGoods: boolean, goodsTimes: number, prizeTimes: number) =>
  (hasGoods ? goodsTimes : goodsTimes + prizeTimes) === 1 ? getDateTimeStr(date, '-', true) : ''
export const doneTime = ({ lastHxDate, goodsHX, goodHXTimes, prizeHXTimes }: SellerOrder) =>
  commonTime(lastHxDate, goodsHX.length > 0, goodHXTimes, prizeHXTimes)
export const expiryTime = ({ lastExpireDate, goodsInvalid, goodEPTimes, prizeEPTimes }: SellerOrder) =>
  commonTime(lastExpireDate, goodsInvalid.length > 0, goodEPTimes, prizeEPTimes)

/** How far the draws of a line are. Empty for goods without a draw. */
export function drawText({ spellType, periodsCnt, prizeRecordStr, redPacketAmount, gwCoinAmount }: SellerGoods): string {
  if (isWithoutDraw(spellType)) return ''
  if (periodsCnt <= 0) return '待开奖'
  if (spellType === GWType.coins && prizeRecordStr) return `已开奖${periodsCnt}期${prizeRecordStr}`
  const won = [redPacketAmount > 0 && `红包￥${redPacketAmount}`, gwCoinAmount > 0 && `购物币￥${gwCoinAmount}`]
  return [`已开奖${periodsCnt}期`, ...won].filter(Boolean).join('')
}

/** Sizes for the code of a dish: it has little room, and is read from afar. */
const codeSizes = [
  [4, 14],
  [6, 12],
  [8, 11],
  [10, 10],
  [13, 9],
]
export const codeSize = (code: string) => codeSizes.find(([length]) => code.length <= length)?.[1] ?? 8

type Discount = Of<'levelName' | 'freeOrderCnt' | 'freeOrderAmount' | 'memberDiscountAmount' | 'memberDiscountRate'>
export function memberDiscount(order: Discount): string {
  const { levelName, freeOrderCnt, freeOrderAmount, memberDiscountAmount, memberDiscountRate } = order
  if (freeOrderCnt <= 0) return `${levelShare(levelName, memberDiscountRate)} -￥${memberDiscountAmount}`
  const byLevel = memberDiscountAmount > freeOrderAmount ? `+会员等级折扣${accSub(memberDiscountAmount, freeOrderAmount)}元` : ''
  return `- ¥ ${memberDiscountAmount} （充值免单抵${freeOrderAmount}元${byLevel}）`
}

/** The money and the goods that the buyer has won. */
function prizesWon({ payOrderData, spellGradeList, prizeRealList }: SellerOrderDetail): string {
  const { allRedPacketAmount, allGWBAmount } = payOrderData
  const things = [...spellGradeList, ...prizeRealList].filter(({ productName }) => productName)
  return [
    allRedPacketAmount > 0 && `红包${allRedPacketAmount}元`,
    allGWBAmount > 0 && `购物币${allGWBAmount}枚`,
    ...things.map(({ productName, cnt }) => `${productName}x${cnt}`),
  ]
    .filter(Boolean)
    .join('+')
}

const longWays: Record<number, string> = { [Way.packed]: '打包带走', [Way.eatenIn]: '店内堂食' }
export const longEatingWay = (way: number) => longWays[way] ?? eatingWay(way)

function tableText({ tableNum, few }: Of<'tableNum' | 'few'>): string {
  const parts = [getFullTableNo(tableNum), few > 0 && `${few}人`].filter(Boolean)
  return parts.length ? `(${parts.join()})` : ''
}
const giftText = ({ goodsFreeGift }: SellerOrderDetail) =>
  mergeOrderGiftList(goodsFreeGift.list)
    .map(({ giftName, allCnt, refundCnt }) => `${giftName}x${allCnt - refundCnt}`)
    .join('+')

/** Why there is nothing to hand over, for a merchant who would be allowed to. */
export function settledText({ orderStatus, hxCnt, inValidCnt }: Of<'orderStatus' | 'hxCnt' | 'inValidCnt'>): string {
  const { done, expired, partlyRefunded, unpaid } = OrderStatus
  const isPart = orderStatus === partlyRefunded
  if ((orderStatus === done || isPart) && hxCnt > 0) return '已核销'
  if ((orderStatus === expired || isPart) && inValidCnt > 0) return '已过期'
  return orderStatus === unpaid ? '未支付' : ''
}

/** Parcels have the same order type, but are no reservations. */
export const isReservation = ({ orderType, way }: Of<'orderType' | 'way'>) => orderType === OrderType.reserved && way !== Way.sent

type Standing = Of<'orderType' | 'way' | 'orderStatus' | 'payamount' | 'refundAmount' | 'allCnt'>
/** The stamp that tells how an order stands. Deliveries, parcels and orders from the till have none unless they were paid back. */
export function stampOf({ orderType, way, orderStatus, payamount, refundAmount, allCnt }: Standing) {
  const { cancelled, refundFailed, refunded, expired, done } = OrderStatus
  // What became of a delivery stands with its rider.
  if (orderStatus === cancelled) return way === Way.brought ? '' : '已取消'
  if (orderStatus === refundFailed) return '退款失败'
  if (isPaidBack(orderStatus)) return !hasArrived(refundAmount, payamount) ? '退款中' : orderStatus === refunded ? '已退款' : '部分退款'
  const isDone = orderStatus === done
  if (orderType === OrderType.handOver) return orderStatus === expired ? '已失效' : !isDone ? '待核销' : allCnt > 0 ? '已核销' : '已完成'
  if (isReservation({ orderType, way })) return isDone ? '已完成' : '已预约'
  if (orderType === OrderType.atTable || orderType === OrderType.tableBill) return isDone ? '已结账' : '已下单'
  return ''
}

/** How the order of a table stands, and the money that this is about. */
export function tableState({ orderStatus, payamount, refundAmount, amount }: Of<'orderStatus' | 'payamount' | 'refundAmount' | 'amount'>) {
  const states: Record<number, [text: string, yuan: number]> = {
    [OrderStatus.done]: ['已结账，实付', payamount],
    [OrderStatus.refunded]: ['下单成功，已退款', refundAmount],
    [OrderStatus.partlyRefunded]: ['下单成功，已退款', refundAmount],
    [OrderStatus.refundFailed]: ['下单成功，退款失败', 0],
    [OrderStatus.unpaid]: ['下单成功，待支付', amount],
    [OrderStatus.cancelled]: ['已取消', 0],
  }
  return states[orderStatus] ?? ['已下单，实付', payamount]
}

/** What was paid back of an order, or is on its way. Empty without a refund. */
export function refundText({ orderStatus, payamount, refundAmount }: Of<'orderStatus' | 'payamount' | 'refundAmount'>) {
  const hasFailed = orderStatus === OrderStatus.refundFailed
  if (!hasFailed && !isPaidBack(orderStatus) && refundAmount <= 0) return undefined
  const title = hasFailed
    ? '退款失败'
    : !hasArrived(refundAmount, payamount)
      ? '退款中'
      : orderStatus === OrderStatus.refunded
        ? '全部退款'
        : '部分退款'
  return { title, text: refundAmount > 0 ? `(实付${payamount}元，${hasFailed ? '' : '已'}退款${refundAmount}元)` : '' }
}

/** The facts about the payment, each with its name. Empty ones are left out. */
export function factsOf(detail: SellerOrderDetail): [name: string, value: string][] {
  const order = detail.payOrderData
  type Fact = [string, string | number | false]
  const discount: Fact = ['会员优惠', order.memberDiscountAmount > 0 && memberDiscount(order)]
  const paid: Fact[] = [
    ['实付金额', `￥${order.payamount}`],
    ['支付方式', order.pay],
    ['抽中奖品', prizesWon(detail)],
  ]
  const table: Fact = ['桌号人数', tableText(order)]
  const ofBuyer: Fact[] = [
    ['微信昵称', order.contact],
    ['手机号码', order.mobile],
    ['购买数量', order.anum],
    ['订单金额', `￥${order.amount}`],
    ['用券优惠', order.couponAmount > 0 && `￥${order.couponAmount}`],
    discount,
    ...paid,
    ['就餐方式', eatingWay(order.way)],
    table,
    ['取餐时间', order.orderType === OrderType.reserved && order.deliverytime],
  ]
  const ofTill: Fact[] = [
    ['购买数量', order.anum],
    ['就餐方式', eatingWay(order.way)],
    ['备注', order.sellerRemarks],
    ['商品总价', `￥${order.amount}`],
    ['打折优惠', `￥${order.couponAmount}`],
    discount,
    ...paid,
    table,
    ['取餐时间', order.deliverytime],
  ]
  const facts: Fact[] = [['下单时间', order.createDateStr], ...(order.odtype === atTill ? ofTill : ofBuyer), ['赠品', giftText(detail)]]
  return facts.filter(([, value]) => value !== '' && value !== false).map(([name, value]) => [name, String(value)])
}
