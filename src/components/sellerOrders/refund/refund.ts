import { sumOf } from '@/core/money'
import { useDeed } from '@/components/frame/deed'
import type { SellerGoods, SellerOrder } from '@/services/merchant/sellerOrder'
import type { RefundRequest } from '@/services/merchant/sellerOrders'
import { isPaidBack, isWithoutDraw, OrderStatus } from '@/services/terms'

/** One refund at a time for the whole app: a merchant who comes back to the order finds it still under way. */
export const refunds = useDeed()

/** An order is paid back once. A refund that has failed may be tried again. */
export const isRefunded = ({ orderStatus, refundAmount }: Pick<SellerOrder, 'orderStatus' | 'refundAmount'>) =>
  orderStatus !== OrderStatus.refundFailed && (isPaidBack(orderStatus) || refundAmount > 0)

type Row = Pick<SellerGoods, 'orderId' | 'productId' | 'name' | 'price' | 'spellType' | 'allCnt'>
type RefundLine = RefundRequest['detailReqVoList'][number]
/** Goods that take part in a draw can't be paid back. */
export const canBePaidBack = ({ spellType }: Pick<SellerGoods, 'spellType'>) => isWithoutDraw(spellType)

export interface RefundChoice {
  lines: RefundLine[]
  /** 4 for the whole order, 14 for a part of it. */
  stat: number
}
/** The request for what the merchant has chosen, with a count for each row. */
export function choiceOf(goods: readonly Row[], counts: readonly number[]): RefundChoice {
  const chosen = goods.map((row, at) => ({ row, num: canBePaidBack(row) ? counts[at] : 0 })).filter(({ num }) => num > 0)
  const isWhole = sumOf(chosen, ({ num }) => num) >= sumOf(goods, ({ allCnt }) => allCnt)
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
/** How many pieces the buyer has not fetched yet. */
export const waitingOf = ({ allCnt, hxCnt }: Pick<Fetched, 'allCnt' | 'hxCnt'>) => Math.max(0, allCnt - hxCnt)
/**
 * Whether goods were handed over since the merchant chose to pay them back, for example at the other counter while he typed the code.
 * Pieces that the buyer had before that don't count.
 */
export function isHandedOver(
  lines: readonly Pick<RefundLine, 'orderId' | 'productId' | 'num'>[],
  then: readonly Fetched[],
  now: readonly Fetched[],
) {
  const waitingIn = (goods: readonly Fetched[], { orderId, productId }: Pick<RefundLine, 'orderId' | 'productId'>) =>
    sumOf(
      goods.filter(row => row.orderId === orderId && row.productId === productId),
      waitingOf,
    )
  return lines.some(line => waitingIn(now, line) < Math.min(line.num, waitingIn(then, line)))
}
