import { useDeed } from '@/components/frame/deed'
import type { SellerGoods, SellerOrder } from '@/services/merchant/sellerOrder'
import type { RefundRequest } from '@/services/merchant/sellerOrders'
import { isPaidBack, isWithoutDraw, OrderStatus } from '@/services/terms'

/** One refund at a time, whichever order is on the screen meanwhile: who comes back to it finds it still under way. */
export const refunds = useDeed()

/** An order is paid back once. What has failed may be tried again. */
export const isRefunded = ({ orderStatus, refundAmount }: Pick<SellerOrder, 'orderStatus' | 'refundAmount'>) =>
  orderStatus !== OrderStatus.refundFailed && (isPaidBack(orderStatus) || refundAmount > 0)

type Row = Pick<SellerGoods, 'orderId' | 'productId' | 'name' | 'price' | 'spellType' | 'allCnt'>
type RefundLine = RefundRequest['detailReqVoList'][number]
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
/** What takes part in a draw stays sold. */
export const canBePaidBack = ({ spellType }: Pick<SellerGoods, 'spellType'>) => isWithoutDraw(spellType)

export interface RefundChoice {
  lines: RefundLine[]
  /** 4 for the whole order, 14 for a part of it. */
  stat: number
}
/** What is sent for what the merchant has chosen: so many of each row. */
export function choiceOf(goods: readonly Row[], counts: readonly number[]): RefundChoice {
  const chosen = goods.map((row, at) => ({ row, num: canBePaidBack(row) ? counts[at] : 0 })).filter(({ num }) => num > 0)
  const isWhole = sum(chosen.map(({ num }) => num)) >= sum(goods.map(({ allCnt }) => allCnt))
  return {
    lines: chosen.map(({ row: { orderId, productId, name: productName, price: sellPrice }, num }) => ({
      orderId,
      num,
      productId,
      productName,
      sellPrice,
    })),
    stat: isWhole ? OrderStatus.refunded : OrderStatus.partlyRefunded,
  }
}

type Fetched = Pick<SellerGoods, 'orderId' | 'productId' | 'allCnt' | 'hxCnt'>
/** How much of it still waits for the buyer. */
export const waitingOf = ({ allCnt, hxCnt }: Pick<Fetched, 'allCnt' | 'hxCnt'>) => Math.max(0, allCnt - hxCnt)
/**
 * Whether goods that are to be paid back were handed over since they were chosen, as by the other counter while the code was typed. What was
 * chosen although the buyer had it already doesn't count.
 */
export function isHandedOver(
  lines: readonly Pick<RefundLine, 'orderId' | 'productId' | 'num'>[],
  then: readonly Fetched[],
  now: readonly Fetched[],
) {
  const waitingIn = (goods: readonly Fetched[], { orderId, productId }: Pick<RefundLine, 'orderId' | 'productId'>) =>
    sum(goods.filter(row => row.orderId === orderId && row.productId === productId).map(waitingOf))
  return lines.some(line => waitingIn(now, line) < Math.min(line.num, waitingIn(then, line)))
}
