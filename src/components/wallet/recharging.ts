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

/** How many coins are bought (`amount`, where the plan leaves it open), and who gets them. */
export interface WantedRecharge {
  plan: Pick<PayRankItem, 'id' | 'name' | 'price' | 'tries_limit'>
  receiverId: number
  amount: string
}
/** A recharge from the moment its user begins to pay, until he knows that the coins are there. */
interface BegunRecharge {
  userId: number
  oid: string
  /** The plan and the amount that the user had chosen, and when he left to pay, in ms. */
  spkid: number
  camt: string
  begun: number
}
declare module '@/core/store/types' {
  interface KeptRecords {
    begunRecharge: BegunRecharge
  }
}

const longest = 20 * 60_000
/** The recharge that was begun last, whichever page the user comes back to. */
export function begunRecharge(): BegunRecharge | undefined {
  const last = kept.begunRecharge.read()
  return last && last.userId === store.sidebar.curUserId && Date.now() - last.begun < longest ? last : undefined
}

/** The receiver's id, which is a part of the number. */
export const receiverOf = (number: string) => getDBColInt(number.split('-')[1])

/** The recharge in the ledger, where it appears some moments after the payment. Once found it is no longer noted as begun. */
export async function findRecharge(
  { ask, pause }: Pick<Visit, 'ask' | 'pause'>,
  partner_trade_no: string,
  tries = 6,
): Promise<CoinLedgerEntry | undefined> {
  const userId = receiverOf(partner_trade_no)
  for (let left = tries; left > 0; left--) {
    const { data } = await ask(AppCommon.getRechangePageList, { userId, partner_trade_no }, { size: 1, index: 1 })
    if (data?.length) {
      if (kept.begunRecharge.read()?.oid === partner_trade_no) kept.begunRecharge.remove()
      return data[0]
    }
    // A page that was left must not go on asking: the recharge would count as told, and nobody would have seen it.
    if (left > 1) await pause(1000)
  }
  return undefined
}

/**
 * Buys shopping coins, for the user or for a friend. Only the ledger tells whether they have arrived, also after a payment in another app
 * or on another page. `tag` is the number by which a payment provider leads back to this page.
 */
export function useRecharge(tag: 1 | 3, curPagePath: string) {
  const visit = useVisit()
  const { ask } = visit
  const { Pop: PayforCommonPop, open, ready } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
  const isLooking = ref(false)
  const record = shallowRef<CoinLedgerEntry>()

  /** Noted before the money moves: the payment can go on in another app, or on a page that takes the place of this one. */
  async function recharge({ plan, receiverId, amount: camt }: WantedRecharge, more: Partial<OrderPayParams> = {}) {
    // The last recharge may have been paid in another app.
    const last = begunRecharge()
    if (last && (await lookUp(last.oid, 1))) return
    if (plan.tries_limit > 0 && !(await mayBuyAgain(plan.id))) return
    const payment = { ...coinRecharge(plan, receiverId), ...more, curPagePath }
    const { orderId: oid } = payment
    kept.payforPayNo.write({ tag, orderNo: { ptag: 1, spkid: plan.id, camt, oid } })
    kept.begunRecharge.write({ userId: store.sidebar.curUserId, oid, spkid: plan.id, camt, begun: Date.now() })
    await open(payment)
  }
  async function mayBuyAgain(productId: number): Promise<boolean> {
    const { data, failure } = await ask(AppCommon.getRechargeItemLimit, { userId: store.sidebar.curUserId, productId })
    const isKnown = !failure && getDBColStr(data) !== ''
    if (!isKnown) toast(failure?.message || '充值选项限制判断失败！')
    else if (getDBColInt(data)) void notice('该档位充值你已经达到限充次数了,请选择其他档位充值!')
    return isKnown && !getDBColInt(data)
  }

  async function lookUp(number: string, tries?: number) {
    isLooking.value = true
    record.value = await findRecharge(visit, number, tries)
    isLooking.value = false
    return record.value
  }
  async function expect(number: string) {
    if (!(await lookUp(number))) void notice('充值未到账，如已付款请稍后在账单中查看，不要重复支付')
  }
  function finish({ tag: outcome, orderId }: Pick<PayforResult, 'tag' | 'orderId'>) {
    if (outcome === 1) void expect(orderId)
    // A payment that has failed can still arrive, so its recharge stays noted.
    else if (outcome !== -1) kept.begunRecharge.remove()
  }

  /** The user is back: from a payment, from WeChat's authorisation, or from the receipt. */
  async function resume(query: Record<string, string>): Promise<BegunRecharge | undefined> {
    if (query.openid) return void (await ready())?.getPagePrePayInfo(query)
    const last = begunRecharge()
    if (last && last.oid === query.oid) void expect(last.oid)
    // The user has come without an outcome, and may have paid or not.
    else if (last) void lookUp(last.oid)
    else if (query.oid) await lookUp(query.oid, 1)
    return last
  }

  return { PayforCommonPop, isLooking, record, recharge, finish, resume }
}
