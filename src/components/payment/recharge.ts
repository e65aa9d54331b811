import { ref, shallowRef } from 'vue'
import { usePop } from '@/components/pops/pop'
import { kept } from '@/core/storage'
import type { OrderPayParams, PayforPayNo, PayforResult } from './payment'

/** What the page needs to know again when the user comes back from a payment outside. */
export type Remembered = Record<string, string | number>

const pause = (ms: number) => new Promise(done => setTimeout(done, ms))

/** Asks up to so often, a second apart, until there is an answer. */
export async function answerWithin<Answer>(tries: number, question: () => Promise<Answer | undefined>): Promise<Answer | undefined> {
  for (let left = tries; left > 0; left--) {
    const answer = await question()
    if (answer !== undefined) return answer
    if (left > 1) await pause(1000)
  }
  return undefined
}

/**
 * A recharge from its payment to its arrival, which only the server knows of (`find`). It is written down before the money moves: the
 * payment can go on in another app, or on a page that takes the place of this one. `tag` is that by which /payResult leads back.
 */
export function useRechargePayment<Found>(tag: Exclude<PayforPayNo['tag'], 0>, find: (number: string) => Promise<Found | undefined>) {
  const { Pop: PayforCommonPop, open, ready } = usePop(() => import('./PayforCommonPop.vue'))
  const isLooking = ref(false)
  const found = shallowRef<Found>()

  const forget = () => kept.payforPayNo.remove()
  async function pay(params: OrderPayParams, remembered: Remembered) {
    kept.payforPayNo.write({ tag, orderNo: { ...remembered, oid: params.orderId } })
    await open(params)
  }
  async function lookUp(number: string) {
    isLooking.value = true
    found.value = await find(number)
    isLooking.value = false
    if (found.value !== undefined) forget()
    return found.value
  }
  async function finish({ tag: outcome, orderId }: Pick<PayforResult, 'tag' | 'orderId'>) {
    if (outcome === 1) return lookUp(orderId)
    forget()
  }
  /** What was remembered of a recharge that the user has left to pay. */
  function begun(): Remembered | undefined {
    const payment = kept.payforPayNo.read()
    return payment?.tag === tag ? payment.orderNo : undefined
  }

  return { PayforCommonPop, ready, isLooking, found, pay, lookUp, finish, begun, forget }
}
