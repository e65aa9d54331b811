import { ref } from 'vue'
import { type OrderPayParams, type PayforResult, shopRecharge } from '@/components/payment/payment'
import { usePop } from '@/components/pops/pop'
import { toastFailure } from '@/core/ask'
import { notice } from '@/core/question'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'
import { getDBColStr } from '@/core/values'
import { useCounter } from '@/merchant/counter'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'

/** The tag under which a recharge is noted: for /payResult, which leads back here, and for the page, until the merchant knows how it has ended. */
const ofShops = 4
function untoldOf(shop: number): string {
  const last = kept.payforPayNo.read()
  return last?.tag === ofShops && last.orderNo.cid === shop ? getDBColStr(last.orderNo.oid) : ''
}

/** So often, a second apart, the server is asked for a recharge that was paid. */
const mostTries = 60

/** How a recharge ends, as the server numbers it. Any other state is on the way to one of these. */
const endings: Record<number, string> = { 1: '支付成功！', 3: '支付失败！', 5: '支付已关闭！' }

/** A merchant pays into the account of his shop. The payment can go on in another app: whether it has arrived the server knows. */
export function useShopRecharge(arrived: () => unknown) {
  const { companyId: cid, userId, visit } = useCounter()
  const { Pop: PayforCommonPop, open, isOpen } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
  const isBusy = ref(false)
  let payment: OrderPayParams | undefined
  let hasFailed = false

  /** Asks up to so often, a second apart. The merchant hears of the end once. */
  async function endOf(tradeNo: string, tries: number): Promise<number | undefined> {
    const { data: state = 0 } = await visit.ask(AppCommon.getShopRechargeStat, tradeNo)
    if (state in endings) {
      kept.payforPayNo.remove()
      toast(endings[state])
      if (state === 1) arrived()
      return state
    }
    if (tries <= 1) return undefined
    await visit.pause(1000)
    return endOf(tradeNo, tries - 1)
  }
  async function busyWith(work: Promise<unknown>) {
    isBusy.value = true
    await work
    isBusy.value = false
  }

  async function begin(amount: number) {
    // The last one can have been paid outside.
    const last = untoldOf(cid)
    if (last && (await endOf(last, 1)) === 1) return
    payment = shopRecharge(amount)
    hasFailed = false
    const { orderId } = payment
    const { failure } = await visit.ask(MerchantApi.getRechargePayFlowInfo, { orderId, amount, rechargeType: 0, userId })
    if (failure) return toastFailure(failure, '创建订单失败，请重试')
    kept.payforPayNo.write({ tag: ofShops, orderNo: { oid: orderId, cid } })
    await open(payment)
  }
  async function expect(number: string) {
    if (!(await endOf(number, mostTries))) void notice('查询超时，请稍后查看订单状态')
  }
  function finish({ tag, orderId }: PayforResult) {
    if (tag === 1) return void busyWith(expect(orderId))
    // A payment that has failed can still arrive: it stays noted.
    hasFailed ||= tag === -1
    if (tag !== -9) void busyWith(offerAgain(orderId))
    else if (!hasFailed) kept.payforPayNo.remove()
  }
  /** A merchant who comes back from the payment app without having paid can choose the other one. */
  async function offerAgain(number: string) {
    if (payment && !(await endOf(number, 1))) await open(payment)
  }

  return {
    PayforCommonPop,
    isOpen,
    isBusy,
    recharge: (amount: number) => busyWith(begin(amount)),
    finish,
    /** The merchant is back from where he could pay. If the provider has led him here (`number`), he has paid. */
    resume(number: unknown) {
      const last = untoldOf(cid)
      if (last) void busyWith(last === number ? expect(last) : endOf(last, 3))
    },
  }
}
