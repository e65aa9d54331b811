import type { LocationQuery } from 'vue-router'
import { couponIdsOf } from '@/components/payment/payment'
import { ask } from '@/core/ask'
import { kept } from '@/core/storage'
import { getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { TakenOff } from './load'

/** A payment has a longer number than its orders. */
const longestOrderId = 14

/**
 * The number of the payment. A link names it, or one of its orders; payment providers that lead back here have it in an address of their
 * own. Without any of these the last order counts. Empty when none is known.
 */
export async function findPayNo({ payno, oid }: LocationQuery): Promise<string> {
  const [, returned = ''] = /[?&]out_trade_no=([^&#]+)/.exec(location.href) ?? []
  const named = getDBColStr(payno)
  const orderId = returned || getDBColStr(oid) || (kept.orderId.read() ?? '')
  if (named || orderId.length > longestOrderId) return named || orderId
  if (!orderId) return ''
  const { data: orders } = await ask(AppCommon.getOrderList, { orderId }, { size: 1, index: 1 })
  return orders?.[0]?.payNo ?? ''
}

/** What the buyer had taken off the order when he left for WeChat's authorisation. */
export function findTakenOff(payNo: string): TakenOff | undefined {
  const payment = kept.srcPayOrder.read()
  if (payment?.orderId !== payNo) return undefined
  const order = payment.waiting?.order ?? payment.params
  return { couponIds: couponIdsOf(order), freeOrderId: order.curMbrInfo?.selOrderFreeID ?? 0 }
}
