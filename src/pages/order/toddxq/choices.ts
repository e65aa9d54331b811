import { agreed } from '@/core/question'
import { toast } from '@/core/toast'
import type { Id } from '@/core/values'
import { checkCommonStr } from '@/services/system/inputChecks'
import { reCalcuteTmpTeaSiteOrderAmount, reCalcuteTmpTeaSiteOrderCnt } from '@/services/order/teaSite'
import type { Checkout } from './checkout'
import type { CheckoutOrder } from './group'

/** The buyer's choices that change more than one field of his order. */
export function useChoices({ order }: Checkout) {
  /** Remembers which orders have to be saved with their new counts. */
  function recount(orders: CheckoutOrder[]) {
    const countOf = ({ detail }: CheckoutOrder) => detail.map(({ number }) => number).join()
    const changed = orders.filter((now, at) => countOf(now) !== countOf(order.orders[at]))
    order.recounted = [...new Set([...order.recounted, ...changed.map(({ orderId }) => orderId)])]
    order.orders = orders
  }

  /** The shop charges some things by the number of guests. */
  function setDiners(count: number) {
    order.diners = count
    recount(reCalcuteTmpTeaSiteOrderAmount(order.orders, count).list)
  }
  /** Seats (kind 0) or tissues (1) that the order pays for. */
  const setTeaSiteCount = (count: number, kind: 0 | 1) => recount(reCalcuteTmpTeaSiteOrderCnt(order.orders, count, kind).list)

  /** Without a coupon the member's free order is used again, if he has one. */
  function takeCoupons(ids: Id[]) {
    order.couponIds = ids
    order.freeOrderId = ids.length ? 0 : (order.freeOrders[0]?.id ?? 0)
  }
  async function takeFreeOrder(id: Id) {
    const question = '优惠券和免单额度只能二选一使用，使用免单将取消优惠券使用。您确定吗？'
    if (id && order.couponIds.length && !(await agreed(question))) return
    if (id) order.couponIds = []
    order.freeOrderId = id
  }

  function setPromoterCode(field: HTMLInputElement) {
    const code = field.value.trim()
    const { isCheck, msg } = checkCommonStr(code, 20)
    const isOwn = code !== '' && order.ownCodes.includes(code)
    if (!isCheck || isOwn) {
      toast(isOwn ? '不能填写自己的推广码！' : msg)
      field.value = isOwn ? '' : order.sourceId
      if (isOwn) order.sourceId = ''
    } else order.sourceId = code
  }

  return { setDiners, setTeaSiteCount, takeCoupons, takeFreeOrder, setPromoterCode }
}
export type Choices = ReturnType<typeof useChoices>
