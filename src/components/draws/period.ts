import { sumOf } from '@/core/money'
import type { PeriodDraw, PeriodEntry } from '@/services/groupbuy/drawDetails'
import { GWPeriodStatus, GWPrizeKind, GWType, isDrawn, isDrawnAtOnce, PrizePicture } from '@/services/terms'

/** Who looks at a period: his order, if he comes from one, with its places that still wait for their draw. */
export interface Viewer {
  userId: number
  spellType: number
  orderId?: string
  noRBagOrderIdList?: readonly number[]
}

/** A result that the page of the viewer's order doesn't show yet must not be given away here. */
export const isHeldBack = ({ groupOrderId }: PeriodEntry, { noRBagOrderIdList = [] }: Viewer) => noRBagOrderIdList.includes(groupOrderId)

/** What stands beside the words of a prize. `secret` are goods that only their winner may see before the period is full. */
export type PrizeFace = 'hidden' | 'secret' | 'goods' | 'coins' | 'money'
export function prizeFace(
  { prizeType, prizeInfo, prizeFlag, userId }: PeriodEntry,
  { isFull }: Pick<PeriodDraw, 'isFull'>,
  viewer: Viewer,
): PrizeFace {
  if (viewer.spellType === GWType.grades && prizeType === GWPrizeKind.goods) return isFull || userId === viewer.userId ? 'goods' : 'secret'
  if (prizeInfo === '****') return 'hidden'
  if (prizeFlag > PrizePicture.coins) return 'goods'
  return isInCoins({ prizeFlag, prizeType }) ? 'coins' : 'money'
}
const isInCoins = ({ prizeFlag, prizeType }: Pick<PeriodEntry, 'prizeFlag' | 'prizeType'>) =>
  prizeFlag === PrizePicture.coins || prizeType === GWPrizeKind.coins

/** How far the period is. */
export function periodSummary(entries: readonly PeriodEntry[], spellType: number): string {
  const [{ pstatus, totalNum }, count] = [entries[0] ?? { pstatus: -1, totalNum: 0 }, entries.length]
  const open = totalNum > count ? '未达到开奖人数' : '此期暂未开奖'
  const texts: Record<number, string> = {
    [GWPeriodStatus.open]: isDrawnAtOnce(spellType) ? `已开奖${count}份` : `当前${count}份参与抽奖，${open}`,
    [GWPeriodStatus.drawn]: `当前${count}份已抽奖`,
    [GWPeriodStatus.dissolved]: `当前${count}份，此期已解散`,
    [GWPeriodStatus.closed]: `当前${count}份已抽奖`,
    [GWPeriodStatus.drawing]: `当前${count}份，此期开奖中`,
  }
  return texts[pstatus] ?? ''
}

/** What the period has brought the viewer in all, and what this one order of his. */
export function viewerTotals({ status, entries }: PeriodDraw, viewer: Viewer) {
  const sum = (list: PeriodEntry[]) => sumOf(list, ({ redmoneysm }) => redmoneysm)
  const own = entries.filter(entry => isDrawn(status) && entry.userId === viewer.userId && !isHeldBack(entry, viewer))
  return {
    curUserCouponMoney: sum(own.filter(entry => !isInCoins(entry))),
    curUserCoins: sum(own.filter(isInCoins)),
    curUserCnt: own.length,
    couponAmount: sum(entries.filter(({ orderId }) => orderId && orderId === viewer.orderId)),
  }
}
export type ViewerTotals = ReturnType<typeof viewerTotals>
