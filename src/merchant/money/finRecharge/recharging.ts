import { ref } from 'vue'
import { type PayforResult, shopRecharge } from '@/components/payment/payment'
import { mostTries, paidWithin } from '@/components/payment/watching'
import { usePop } from '@/components/pops/pop'
import { toastFailure } from '@/core/ask'
import { notice } from '@/core/question'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'
import { getDBColStr } from '@/core/values'
import { useCounter } from '@/merchant/counter'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { PayKind } from '@/services/terms'

/** By this /payResult knows where to lead back to, and the page which recharge its merchant has not heard of yet. */
const ofShops = 4
function untold(): string {
  const last = kept.payforPayNo.read()
  return last?.tag === ofShops ? getDBColStr(last.orderNo.oid) : ''
}

/** A merchant pays into the account of his shop. The payment can go on in another app: whether it has arrived the server knows. */
export function useShopRecharge(arrived: () => unknown) {
  const { userId, visit } = useCounter()
  const { Pop: PayforCommonPop, open, isOpen } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
  const isBusy = ref(false)

  async function isArrived(number: string, tries: number) {
    const { count } = visit
    const isThere = await visit.whileShown(paidWithin(tries, { kind: PayKind.shop, number, isAwaited: () => visit.count === count }))
    if (!isThere) return false
    kept.payforPayNo.remove()
    toast('支付成功！')
    arrived()
    return true
  }
  async function busyWith(work: Promise<unknown>) {
    isBusy.value = true
    await work
    isBusy.value = false
  }

  async function begin(amount: number) {
    // The last one can have been paid outside.
    const last = untold()
    if (last && (await isArrived(last, 1))) return
    const payment = shopRecharge(amount)
    const { orderId } = payment
    const { failure } = await visit.ask(MerchantApi.getRechargePayFlowInfo, { orderId, amount, rechargeType: 0, userId })
    if (failure) return toastFailure(failure, '创建订单失败，请重试')
    kept.payforPayNo.write({ tag: ofShops, orderNo: { oid: orderId } })
    await open(payment)
  }
  async function expect(number: string) {
    if (!(await isArrived(number, mostTries))) void notice('查询超时，请稍后查看订单状态')
  }
  function finish({ tag, orderId }: PayforResult) {
    if (tag === 1) void busyWith(expect(orderId))
    // Where it has failed nobody knows what becomes of it.
    else if (tag !== -1) kept.payforPayNo.remove()
  }

  return {
    PayforCommonPop,
    isOpen,
    isBusy,
    recharge: (amount: number) => busyWith(begin(amount)),
    finish,
    /** He is back from where he could pay. Who was led here by the provider has done so. */
    resume(number: unknown) {
      const last = untold()
      if (last) void busyWith(last === number ? expect(last) : isArrived(last, 3))
    },
  }
}
