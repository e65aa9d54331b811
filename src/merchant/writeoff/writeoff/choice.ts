import { sumOf } from '@/core/money'
import { agreed } from '@/core/question'
import { store } from '@/core/store'
import { getStrLen2 } from '@/core/text'
import { merged } from '@/services/groupbuy/wonPrizes'
import type { SellerLine, SellerOrderDetail } from '@/services/merchant/sellerOrder'
import type { RedeemItem } from '@/services/merchant/writeOff'
import { HandedItem, WinType } from '@/services/terms'

/** All that waits, in the order in which it is handed over. */
export const pendingOf = ({ payOrderData, goodsFreeGift }: SellerOrderDetail) => ({
  goods: payOrderData.goodsNoHX,
  gifts: goodsFreeGift.noHXList,
  prizes: [...payOrderData.prizesMulitiNoHX, ...payOrderData.prizesRealNoHX],
})
const allOf = (detail: SellerOrderDetail): SellerLine[] => Object.values(pendingOf(detail)).flat()

/** Gifts have a choice of their own. */
const chosenTogether = (detail: SellerOrderDetail) => [...pendingOf(detail).goods, ...pendingOf(detail).prizes]
export const isAllSel = (detail: SellerOrderDetail) =>
  chosenTogether(detail).length > 0 && chosenTogether(detail).every(({ isSel }) => isSel)
export function selAllOrderDetailItem(detail: SellerOrderDetail) {
  const isSel = !isAllSel(detail)
  for (const line of chosenTogether(detail)) line.isSel = isSel
}

/** Before the last piece of a line is taken away the merchant is asked: nothing of it is handed over then. */
export async function changeWOCntItem(line: SellerLine, count: number, kind: string) {
  if (count === 0) {
    if (!(await agreed(`您确定不核销该${kind}吗？`, '提示', { confirm: '不核销' }))) return
    line.isSel = false
  }
  line.woRealCnt = count
}

const lineKey = (line: SellerLine) =>
  JSON.stringify(
    'giftName' in line
      ? ['gift', line.orderId, line.id]
      : 'winType' in line
        ? [line.winType, line.orderId, line.spellGradeId, line.type, line.bigType, line.productName]
        : [line.orderId, line.productId, line.attributeOne],
  )
/** What the merchant has chosen `before` stays chosen when the order is read anew, as far as there is still so much of it. */
export function keepChoice(detail: SellerOrderDetail, before: SellerOrderDetail) {
  const chosen = new Map(allOf(before).map(line => [lineKey(line), line]))
  for (const line of allOf(detail)) {
    const own = chosen.get(lineKey(line))
    if (own) Object.assign(line, { isSel: own.isSel, woRealCnt: Math.min(own.woRealCnt, line.noHXCnt) })
  }
}

export const countsOf = (detail: SellerOrderDetail) => ({
  pending: sumOf(allOf(detail), ({ noHXCnt }) => noHXCnt),
  chosen: sumOf(allOf(detail), ({ isSel, woRealCnt }) => (isSel ? woRealCnt : 0)),
})

/** What keeps the choice from being handed over. */
export function faultOf(detail: SellerOrderDetail): string | undefined {
  if (!allOf(detail).some(({ isSel }) => isSel)) return '请选择核销记录！'
  if (countsOf(detail).chosen <= 0) return '核销数量不能为0！'
}

export function itemsOf(detail: SellerOrderDetail): RedeemItem[] {
  const { goods, gifts, prizes } = pendingOf(detail)
  const chosen = <Line extends SellerLine>(lines: Line[]) => lines.filter(({ isSel, woRealCnt }) => isSel && woRealCnt > 0)
  const common = ({ woRealCnt: redeemQuantity, orderId }: SellerLine) => ({ redeemQuantity, orderId, isPrint: 0 })
  // An order is known by its number alone: what stands in two lines of it, with different specifications, is handed over together.
  const ofOrders = merged(
    chosen(goods),
    ({ orderId }) => [orderId],
    (one, other) => ({ woRealCnt: one.woRealCnt + other.woRealCnt }),
  )
  return [
    ...ofOrders.map(line => ({ ...common(line), itemType: HandedItem.goods })),
    ...chosen(gifts).map(line => {
      const giftRedeemList = [{ giftId: line.id, redeemQuantity: line.woRealCnt }]
      return { ...common(line), itemType: HandedItem.gift, giftRedeemList }
    }),
    ...chosen(prizes).map(line => {
      const spellGradeIdList = line.noHXPrizeRIDList.slice(0, line.woRealCnt)
      return { ...common(line), itemType: line.winType === WinType.grade ? HandedItem.grade : line.type, spellGradeIdList }
    }),
  ]
}

/** Who hands it over: the user, and the shop's account. */
export function handOf() {
  const { curUserId, userInfo, adminAccountInfo } = store.sidebar
  return {
    createBy: getStrLen2(`${curUserId},${userInfo?.contact ?? ''}(APP)`, 120),
    createName: getStrLen2(adminAccountInfo?.username, 40),
  }
}
