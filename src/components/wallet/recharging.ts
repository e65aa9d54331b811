import { ref, shallowRef } from 'vue'
import { useVisit, type Visit } from '@/components/frame/visit'
import { coinRecharge, type OrderPayParams, type PayforResult } from '@/components/payment/payment'
import { usePop } from '@/components/pops/pop'
import { notice } from '@/core/question'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { CoinLedgerEntry, PayRankItem } from '@/services/wallet/wallet'

/** How many coins (`amount` where the plan leaves it open), and who gets them. */
export interface WantedRecharge {
  plan: Pick<PayRankItem, 'id' | 'name' | 'price' | 'tries_limit'>
  receiverId: number
  amount: string
}
/** What the page needs to know again when the user comes back from a payment outside. */
type Remembered = Record<string, string | number>

/** The number of a recharge names who gets the coins. */
export const receiverOf = (number: string) => getDBColInt(number.split('-')[1])

/** The recharge as the ledger has it. It comes there some moments after the payment. */
export async function findRecharge(ask: Visit['ask'], partner_trade_no: string, tries = 6): Promise<CoinLedgerEntry | undefined> {
  const userId = receiverOf(partner_trade_no)
  for (let left = tries; left > 0; left--) {
    const { data } = await ask(AppCommon.getRechangePageList, { userId, partner_trade_no }, { size: 1, index: 1 })
    if (data?.length) return data[0]
    if (left > 1) await new Promise(done => setTimeout(done, 1000))
  }
  return undefined
}

/**
 * Buys shopping coins, for the user or for somebody else. Whether they have arrived is known to the ledger alone, also after a payment that
 * went on in another app or in another page. `tag` is that by which a payment provider leads back to the page.
 */
export function useRecharge(tag: 1 | 3, curPagePath: string) {
  const { ask } = useVisit()
  const { Pop: PayforCommonPop, open, ready } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
  const isLooking = ref(false)
  const record = shallowRef<CoinLedgerEntry>()

  /** Written down before the money moves: the payment can go on in another app, or on a page that takes the place of this one. */
  async function recharge({ plan, receiverId }: WantedRecharge, remembered: Remembered, more: Partial<OrderPayParams> = {}) {
    if (plan.tries_limit > 0 && !(await mayBuyAgain(plan.id))) return
    const payment = { ...coinRecharge(plan, receiverId), ...more, curPagePath }
    kept.payforPayNo.write({ tag, orderNo: { ...remembered, oid: payment.orderId } })
    await open(payment)
  }
  async function mayBuyAgain(productId: number): Promise<boolean> {
    const { data, failure } = await ask(AppCommon.getRechargeItemLimit, { userId: store.sidebar.curUserId, productId })
    const isKnown = !failure && getDBColStr(data) !== ''
    if (!isKnown) toast(failure?.message || '充值选项限制判断失败！')
    else if (getDBColInt(data)) void notice('该档位充值你已经达到限充次数了,请选择其他档位充值!')
    return isKnown && !getDBColInt(data)
  }

  async function lookUp(number: string, isPaid: boolean) {
    isLooking.value = true
    record.value = await findRecharge(ask, number)
    isLooking.value = false
    forget()
    if (!record.value && isPaid) void notice('充值未到账，如已付款请稍后在账单中查看，不要重复支付')
  }
  function finish({ tag: outcome, orderId }: Pick<PayforResult, 'tag' | 'orderId'>) {
    if (outcome === 1) void lookUp(orderId, true)
    else forget()
  }

  /** The user is back: from a payment that was begun here, or from WeChat, which now knows him. */
  async function resume(query: Remembered): Promise<Remembered | undefined> {
    if (query.openid) return void (await ready())?.getPagePrePayInfo(query as Record<string, string>)
    const begun = kept.payforPayNo.read()
    if (begun?.tag !== tag) return undefined
    // Who comes by himself may have paid or not.
    void lookUp(getDBColStr(begun.orderNo.oid), Boolean(query.oid))
    return begun.orderNo
  }
  const forget = () => kept.payforPayNo.remove()

  return { PayforCommonPop, isLooking, record, recharge, finish, resume, forget }
}
