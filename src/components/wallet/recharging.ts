import { ref, shallowRef } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { coinRecharge, type PayforResult } from '@/components/payment/payment'
import { usePop } from '@/components/pops/pop'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type CoinLedgerEntry, getRechangePageList } from '@/services/wallet'

const mostTries = 6
const pause = (ms: number) => new Promise(done => setTimeout(done, ms))

/** What the page needs to know again when the user comes back from a payment outside. */
type Remembered = Record<string, string | number>

/**
 * Buys shopping coins, for the user or for somebody else. Whether they have arrived is known to the ledger alone, also after a payment that
 * went on in another app or in another page. `tag` is that by which a payment provider leads back to the page.
 */
export function useRecharge(tag: 1 | 3, curPagePath: string) {
  const { ask } = useVisit()
  const { Pop: PayforCommonPop, open, ready } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
  const isLooking = ref(false)
  /** The recharge as the ledger has it. */
  const record = shallowRef<CoinLedgerEntry>()

  async function recharge(plan: { id: number; name: string; price: number }, receiverId: number, remembered: Remembered) {
    const params = { ...coinRecharge(plan, receiverId), curPagePath }
    kept.payforPayNo.write({ tag, orderNo: { ...remembered, oid: params.orderId } })
    await open(params)
  }
  async function finish({ tag: outcome, orderId }: PayforResult) {
    if (outcome === 1) await lookUp(orderId)
    else kept.payforPayNo.remove()
  }

  /** Its number names who gets the coins. */
  async function lookUp(partner_trade_no: string) {
    const userId = getDBColInt(partner_trade_no.split('-')[1])
    isLooking.value = true
    for (let left = mostTries; left > 0 && !record.value; left--) {
      const { data } = await ask(getRechangePageList, { userId, partner_trade_no }, { size: 1, index: 1 })
      record.value = data?.[0]
      if (!record.value && left > 1) await pause(1000)
    }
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
