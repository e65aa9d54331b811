import { ask, toastFailure } from '@/core/ask'
import type { Outcome, WantedPage } from '@/core/outcome'
import type { Value } from '@/core/query'
import * as AppCommon from '@/services/AppCommon'
import type { OrderQueryRow } from '@/services/order/order'

/** The gifts of an order: the first one names them. */
interface GiftDetail {
  giftName: string
  giftPhoto: string
  allCnt: number
  hxCnt: number
  noCnt: number
}
export type GiftOrderRow = OrderQueryRow & { giftDetail?: GiftDetail }

/** Orders with their gifts. Where the gifts can't be read the orders are shown all the same. */
export async function giftOrdersOf(wanted: Record<string, Value>, page: WantedPage): Promise<Outcome<GiftOrderRow[]>> {
  const { data: orders, failure } = await ask(AppCommon.getGWOrderSingleByNoList, { ...wanted, groupby: 'orderId' }, page)
  if (failure) return { failure }
  if (!orders.length) return { data: [] }
  const orderId = orders.map(order => order.orderId).join()
  const { data: gifts, failure: giftless } = await ask(AppCommon.getOrderGiftByOId, { userId: '', orderId, pSize: 10000, pIndex: 1 })
  // A refusal is also how a server says that there are none.
  if (giftless && !giftless.refused) toastFailure(giftless, '获取订单详情失败！')
  const byOrder = new Map<string, GiftDetail>()
  for (const { order_id, fdepict: giftName, photos: giftPhoto, hx_status } of gifts?.list ?? []) {
    const known = byOrder.get(order_id) ?? { giftName, giftPhoto, allCnt: 0, hxCnt: 0, noCnt: 0 }
    known.allCnt++
    known[hx_status === 1 ? 'hxCnt' : 'noCnt']++
    byOrder.set(order_id, known)
  }
  return { data: orders.map(order => ({ ...order, giftDetail: byOrder.get(order.orderId) })) }
}
