import type { useDeed } from '@/components/frame/deed'
import type { Visit } from '@/components/frame/visit'
import { changed } from '@/components/lists/changes'
import { readPaidOrders } from '@/components/ordering/unpaidOrder'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { getStrLen2 } from '@/core/text'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { RedeemItem } from '@/services/merchant/writeOff'
import type { OrderQueryRow } from '@/services/order/order'
import { HandedItem, OrderStatus as state, Pickup, WriteOffType } from '@/services/terms'
import type { GWPayOrderData } from './order'

/** Whether the order is handed over without a code, by its buyer's visit alone. What goes to a table or is booked for later is not. */
export function isHandedOverNow(order: GWPayOrderData): boolean {
  const { userId, wxtype, wrQRCodeTag, isCanWriteOff, orderStatus, table_num, deliveryflag } = order
  const isHere = (table_num === '' || deliveryflag !== Pickup.now) && deliveryflag !== Pickup.reserved
  return (
    userId === store.sidebar.curUserId &&
    wxtype === WriteOffType.atShop &&
    wrQRCodeTag === 1 &&
    isCanWriteOff &&
    orderStatus === state.paid &&
    isHere
  )
}

/** Everything that is left to hand over: goods and free gifts. */
export function itemsOf({ orderList, giftList, deliveryflag, odtype }: GWPayOrderData): RedeemItem[] {
  const isPrint = deliveryflag === Pickup.reserved || odtype === 1 || odtype === 3 ? -1 : 0
  const goods = orderList.map(({ orderId, orderNoWOCnt: redeemQuantity }) => ({
    redeemQuantity,
    orderId,
    itemType: HandedItem.goods,
    isPrint,
  }))
  const gifts = giftList.map(({ id: giftId, orderId, giftNum, verNum, refundNum }) => {
    const redeemQuantity = giftNum - verNum - refundNum
    return { redeemQuantity, giftRedeemList: [{ giftId, redeemQuantity }], orderId, itemType: HandedItem.gift, isPrint: 0 }
  })
  return [...goods, ...gifts].filter(({ redeemQuantity }) => redeemQuantity > 0)
}

/** Hands over all that is left. Also true when somebody else has done so meanwhile. */
export async function submitWriteOffEvent(
  order: GWPayOrderData,
  { whileShown }: Visit,
  deeds: ReturnType<typeof useDeed>,
): Promise<boolean> {
  const list = itemsOf(order)
  if (!list.length) return false
  const { curUserId, userInfo } = store.sidebar
  const createBy = getStrLen2(`${curUserId},${userInfo?.contact ?? ''}(APP)`, 120)
  const { payNo, companyId } = order
  const isDone = await deeds.carryOut({
    look: () => whileShown(readPaidOrders(payNo)),
    isDone: (rows: OrderQueryRow[]) => rows.every(({ ostatus }) => ostatus === state.done),
    send() {
      const handing = ask(MerchantApi.writeOffOrder, { payNo, companyId, createBy, createName: 'sysApp auto', list })
      // The lists hear of it also when the buyer has left. He himself has asked for nothing, so he is told nothing elsewhere.
      void handing.then(() => changed('orders'))
      return whileShown(handing)
    },
    failed: '核销失败！',
  })
  return Boolean(isDone)
}
