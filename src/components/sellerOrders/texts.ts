import { getDateTimeStr2 } from '@/core/dates'
import { accSub } from '@/core/money'
import { getFullTableNo } from '@/core/tables'
import { levelShare } from '@/services/order/orderMoney'
import { mergeOrderGiftList, type SellerGoods, type SellerOrder, type SellerOrderDetail } from '@/services/merchant/sellerOrder'
import { eatingWay, isWithoutDraw, OrderStatus, OrderType } from '@/services/terms'

type Of<Names extends keyof SellerOrder> = Pick<SellerOrder, Names>

export const pendingTitle = ({ noHXCnt, allCnt }: Of<'noHXCnt' | 'allCnt'>) => `待核销（${noHXCnt}/${allCnt}）`
export const doneTitle = ({ hxCnt, allCnt }: Of<'hxCnt' | 'allCnt'>) => (hxCnt >= allCnt ? '已全部核销' : `已核销（${hxCnt}/${allCnt}）`)
export const expiredTitle = ({ inValidCnt, allCnt }: Of<'inValidCnt' | 'allCnt'>) =>
  inValidCnt >= allCnt ? '核销码已失效，有效期内未核销' : `已失效（${inValidCnt}/${allCnt}）`

/** One time for all stands beside the title; several stand with their rows. */
const commonTime = (date: Date, hasGoods: boolean, goodsTimes: number, prizeTimes: number) =>
  (hasGoods ? goodsTimes : goodsTimes + prizeTimes) === 1 ? getDateTimeStr2(date, '-', true) : ''
export const doneTime = ({ lastHxDate, goodsHX, goodHXTimes, prizeHXTimes }: SellerOrder) =>
  commonTime(lastHxDate, goodsHX.length > 0, goodHXTimes, prizeHXTimes)
export const expiryTime = ({ lastExpireDate, goodsInvalid, goodEPTimes, prizeEPTimes }: SellerOrder) =>
  commonTime(lastExpireDate, goodsInvalid.length > 0, goodEPTimes, prizeEPTimes)

/** How far the draws of a line are. What is sold without one has nothing to say. */
export function drawText({ spellType, periodsCnt, redPacketAmount, gwCoinAmount }: SellerGoods): string {
  if (isWithoutDraw(spellType)) return ''
  if (periodsCnt <= 0) return '待开奖'
  const won = [redPacketAmount > 0 && `红包￥${redPacketAmount}`, gwCoinAmount > 0 && `购物币￥${gwCoinAmount}`]
  return [`已开奖${periodsCnt}期`, ...won].filter(Boolean).join('')
}

/** The code of a dish has little room and is read from afar. */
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

/** What the buyer has won, money and things. */
export function prizesWon({ payOrderData, spellGradeList, prizeRealList }: SellerOrderDetail): string {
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

export function tableText({ tableNum, few }: Of<'tableNum' | 'few'>): string {
  const parts = [getFullTableNo(tableNum), few > 0 && `${few}人`].filter(Boolean)
  return parts.length ? `(${parts.join()})` : ''
}
export const giftText = ({ goodsFreeGift }: SellerOrderDetail) =>
  mergeOrderGiftList(goodsFreeGift.list)
    .map(({ giftName, allCnt, refundCnt }) => `${giftName}x${allCnt - refundCnt}`)
    .join('+')

/** Why a merchant who is allowed to has nothing to hand over. */
export function settledText({ orderStatus, hxCnt, inValidCnt }: Of<'orderStatus' | 'hxCnt' | 'inValidCnt'>): string {
  const { done, expired, partlyRefunded, unpaid } = OrderStatus
  const isPart = orderStatus === partlyRefunded
  if ((orderStatus === done || isPart) && hxCnt > 0) return '已核销'
  if ((orderStatus === expired || isPart) && inValidCnt > 0) return '已过期'
  return orderStatus === unpaid ? '未支付' : ''
}

/** What stands below the order in one's own details: a name and a value each, as far as there is something to say. */
export function factsOf(detail: SellerOrderDetail): [name: string, value: string][] {
  const order = detail.payOrderData
  const facts: [string, string | number | false][] = [
    ['下单时间', order.createDateStr],
    ['微信昵称', order.contact],
    ['手机号码', order.mobile],
    ['购买数量', order.anum],
    ['订单金额', `￥${order.amount}`],
    ['用券优惠', order.couponAmount > 0 && `￥${order.couponAmount}`],
    ['会员优惠', order.memberDiscountAmount > 0 && memberDiscount(order)],
    ['实付金额', `￥${order.payamount}`],
    ['支付方式', order.pay],
    ['抽中奖品', prizesWon(detail)],
    ['就餐方式', eatingWay(order.way)],
    ['桌号人数', tableText(order)],
    ['取餐时间', order.orderType === OrderType.reserved && order.deliverytime],
    ['赠品', giftText(detail)],
  ]
  return facts.filter(([, value]) => value !== '' && value !== false).map(([name, value]) => [name, String(value)])
}
