import type { SellerOrderRow } from '@/services/merchant/sellerOrders'
import { GWType, OrderType, Way } from '@/services/terms'

type Counts = Pick<
  SellerOrderRow,
  | 'spellType'
  | 'totalPrizeCount'
  | 'totalAllCount'
  | 'redeemedCount'
  | 'invalidCount'
  | 'refundNum'
  | 'usedGiftNum'
  | 'giftRefundNum'
  | 'orderType'
  | 'totalGoodsCount'
>

/** Pieces that still wait for their customer. Of a purchase of coins only the prizes are there to be fetched. */
function waitingIn({ spellType, totalPrizeCount, totalAllCount, ...gone }: Counts): number {
  const fetched = spellType === GWType.coins ? totalPrizeCount : totalAllCount
  return Math.max(0, fetched - gone.redeemedCount - gone.invalidCount - gone.refundNum - gone.usedGiftNum - gone.giftRefundNum)
}

/** How far an order was handed over, as far as that says something of it. */
export function countsOf(row: Counts): string {
  const { orderType, spellType, totalPrizeCount, totalAllCount, totalGoodsCount, redeemedCount, usedGiftNum, invalidCount } = row
  const back = row.refundNum + row.giftRefundNum
  const isFetched = (orderType === OrderType.handOver || row.refundNum > 0) && (spellType !== GWType.coins || totalPrizeCount > 0)
  return [
    `总计${totalAllCount}份${totalAllCount > totalGoodsCount ? '（含奖品/赠品）' : ''}`,
    ...(isFetched && orderType === OrderType.handOver
      ? [`已核销${redeemedCount + usedGiftNum}份`, `待核销${waitingIn(row)}份`, `已失效${invalidCount}份`]
      : []),
    ...(isFetched && back > 0 ? [`已退款${back}份`] : []),
  ].join(' ')
}

/** What a shop sells over its counter can be handed over there, reserved or not. What was paid back can't, nor parcels: they have the type of reservations. */
export const isHandedOver = ({ orderType, way, orderStatusDesc }: Pick<SellerOrderRow, 'orderType' | 'way' | 'orderStatusDesc'>) =>
  orderStatusDesc !== '已退款' && !(orderType === OrderType.reserved && way === Way.sent)
