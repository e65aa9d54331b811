import { ref, shallowRef } from 'vue'
import { useVisit, type Visit } from '@/components/frame/visit'
import { coinRecharge, type PayforResult } from '@/components/payment/payment'
import { usePop } from '@/components/pops/pop'
import { notice } from '@/core/question'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type CoinLedgerEntry, getRechangePageList, getRechargeItemLimit, type PayRankItem } from '@/services/wallet'
import { store } from '@/core/store'

const pause = (ms: number) => new Promise(done => setTimeout(done, ms))

/** What the page needs to know again when the user comes back from a payment outside. */
type Remembered = Record<string, string | number>

/** How many coins (`amount` where the plan leaves it open), and who gets them. */
export interface WantedRecharge {
  plan: Pick<PayRankItem, 'id' | 'name' | 'price' | 'tries_limit'>
  receiverId: number
  amount: string
}

/** The recharge as the ledger has it. It comes there some moments after the payment. Its number names who gets the coins. */
export async function findRecharge(ask: Visit['ask'], partner_trade_no: string, tries = 6): Promise<CoinLedgerEntry | undefined> {
  const userId = getDBColInt(partner_trade_no.split('-')[1])
  for (let left = tries; left > 0; left--) {
    const { data } = await ask(getRechangePageList, { userId, partner_trade_no }, { size: 1, index: 1 })
    if (data?.[0]) return data[0]
    if (left > 1) await pause(1000)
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

  async function recharge({ plan, receiverId }: WantedRecharge, remembered: Remembered) {
    if (plan.tries_limit > 0 && !(await mayBuyAgain(plan.id))) return
    const params = { ...coinRecharge(plan, receiverId), curPagePath }
    kept.payforPayNo.write({ tag, orderNo: { ...remembered, oid: params.orderId } })
    await open(params)
  }
  async function mayBuyAgain(productId: number) {
    const { data, failure } = await ask(getRechargeItemLimit, { userId: store.sidebar.curUserId, productId })
    if (failure) toast(failure.message || '充值选项限制判断失败！')
    else if (getDBColInt(data)) void notice('该档位充值你已经达到限充次数了,请选择其他档位充值!')
    return !failure && !getDBColInt(data)
  }
  async function finish({ tag: outcome, orderId }: PayforResult) {
    if (outcome === 1) await lookUp(orderId)
    else kept.payforPayNo.remove()
  }
  async function lookUp(number: string) {
    isLooking.value = true
    record.value = await findRecharge(ask, number)
    isLooking.value = false
    if (record.value) kept.payforPayNo.remove()
    return record.value
  }

  /** The user is back: from a payment that was begun here, or from WeChat, which now knows him. */
  async function resume(query: Remembered): Promise<Remembered | undefined> {
    if (query.openid) return void (await ready())?.getPagePrePayInfo(query as Record<string, string>)
    const begun = kept.payforPayNo.read()
    if (begun?.tag !== tag) return undefined
    const { orderNo } = begun
    void lookUp(getDBColStr(orderNo.oid)).then(found => {
      kept.payforPayNo.remove()
      if (!found && query.oid) toast('充值未到账，如已付款请稍后在账单中查看')
    })
    return orderNo
  }
  function startAnew() {
    record.value = undefined
    kept.payforPayNo.remove()
  }

  return { PayforCommonPop, isLooking, record, recharge, finish, resume, startAnew }
}
