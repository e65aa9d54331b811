import { useVisit, type Visit } from '@/components/frame/visit'
import { coinRecharge } from '@/components/payment/payment'
import { answerWithin, type Remembered, useRechargePayment } from '@/components/payment/recharge'
import { notice } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type CoinLedgerEntry, getRechangePageList, getRechargeItemLimit, type PayRankItem } from '@/services/wallet'

/** How many coins (`amount` where the plan leaves it open), and who gets them. */
export interface WantedRecharge {
  plan: Pick<PayRankItem, 'id' | 'name' | 'price' | 'tries_limit'>
  receiverId: number
  amount: string
}

/** The recharge as the ledger has it. It comes there some moments after the payment. Its number names who gets the coins. */
export function findRecharge(ask: Visit['ask'], partner_trade_no: string, tries = 6): Promise<CoinLedgerEntry | undefined> {
  const userId = getDBColInt(partner_trade_no.split('-')[1])
  return answerWithin(tries, async () => {
    const { data } = await ask(getRechangePageList, { userId, partner_trade_no }, { size: 1, index: 1 })
    return data?.[0]
  })
}

/**
 * Buys shopping coins, for the user or for somebody else. Whether they have arrived is known to the ledger alone, also after a payment that
 * went on in another app or in another page. `tag` is that by which a payment provider leads back to the page.
 */
export function useRecharge(tag: 1 | 3, curPagePath: string) {
  const { ask } = useVisit()
  const payment = useRechargePayment(tag, number => findRecharge(ask, number))
  const { PayforCommonPop, ready, isLooking, found: record, pay, lookUp, finish, begun, forget } = payment

  async function recharge({ plan, receiverId }: WantedRecharge, remembered: Remembered) {
    if (plan.tries_limit > 0 && !(await mayBuyAgain(plan.id))) return
    await pay({ ...coinRecharge(plan, receiverId), curPagePath }, remembered)
  }
  async function mayBuyAgain(productId: number) {
    const { data, failure } = await ask(getRechargeItemLimit, { userId: store.sidebar.curUserId, productId })
    if (failure) toast(failure.message || '充值选项限制判断失败！')
    else if (getDBColInt(data)) void notice('该档位充值你已经达到限充次数了,请选择其他档位充值!')
    return !failure && !getDBColInt(data)
  }

  /** The user is back: from a payment that was begun here, or from WeChat, which now knows him. */
  async function resume(query: Remembered): Promise<Remembered | undefined> {
    if (query.openid) return void (await ready())?.getPagePrePayInfo(query as Record<string, string>)
    const orderNo = begun()
    if (!orderNo) return undefined
    void lookUp(getDBColStr(orderNo.oid)).then(found => {
      forget()
      if (!found && query.oid) toast('充值未到账，如已付款请稍后在账单中查看')
    })
    return orderNo
  }
  function startAnew() {
    record.value = undefined
    forget()
  }

  return { PayforCommonPop, isLooking, record, recharge, finish, resume, startAnew }
}
