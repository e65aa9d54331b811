import { useVisit } from '@/components/frame/visit'
import { memberRecharge } from '@/components/payment/payment'
import { answerWithin, useRechargePayment } from '@/components/payment/recharge'
import { saveDBError } from '@/core/errorLog'
import { readdress } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getDBColInt, getDBColStr } from '@/core/values'
import { getMbrRechargeStat, type MemberRechargeItem } from '@/services/member'
import { isOwnWXReturn, payKind } from '@/services/payment'

/** How a recharge ends, as the server numbers it. Any other state is on the way to one of these. */
const endings: Record<number, string> = { 1: '充值成功！', 3: '支付失败！', 5: '支付已关闭！' }

/** By these /payResult and the recharge itself know the way back. */
const backFromPayment = 10
const backFromAuthorisation = 4

/**
 * Stores value on the card of a member (`mid`) at a shop (`cid`). Only the server knows whether it has arrived. `ended` is called once it
 * has said how the recharge has ended, or has not said it in time.
 */
export function useMemberRecharge(card: { mid: number; cid: number }, ended: (isKnown: boolean) => unknown) {
  const { ask } = useVisit()
  const payment = useRechargePayment(2, tradeNo =>
    answerWithin(6, async () => {
      const { data } = await ask(getMbrRechargeStat, { tradeNo, orderType: payKind.member })
      const state = getDBColInt(data?.payStatus)
      return state in endings ? state : undefined
    }),
  )
  const { PayforCommonPop, isLooking, pay, lookUp, finish, begun, forget } = payment

  async function recharge(offer: MemberRechargeItem) {
    kept.mbrRechgOrderId.remove()
    await pay(memberRecharge(offer, card.cid), { ...card, tag: backFromPayment })
  }

  function tell(ending: number | undefined, number: string) {
    forget()
    toast(ending ? endings[ending] : '充值状态获取超时！')
    if (!ending) {
      const { curUserId } = store.sidebar
      saveDBError(`会员充值跳转，获取充值记录状态失败——单号：${number}，用户：${curUserId}`, `用户ID：${curUserId}`)
    }
    ended(Boolean(ending))
  }
  async function payforCompleted(result: Parameters<typeof finish>[0]) {
    const ending = await finish(result)
    if (result.tag === 1) tell(ending, result.orderId)
  }

  /** The user is back from a payment outside, or from WeChat, which now knows him: then he begins the recharge anew. */
  async function resume({ openid, sign, tag, oid }: Record<string, unknown>) {
    const road = getDBColInt(tag)
    // Who loads the page again has not come back a second time.
    if (road > 0) await readdress({ ...card })
    if (road === backFromAuthorisation && openid && isOwnWXReturn(sign)) {
      kept.srcPayOrder.remove()
      return store.tooggleWXPublicOpenId(String(openid))
    }
    const left = begun()
    const isOwn = left && getDBColInt(left.mid) === card.mid && getDBColInt(left.cid) === card.cid
    // The server numbers the recharge itself, as soon as it has prepared the payment.
    const number = (isOwn && kept.mbrRechgOrderId.read()) || (road === backFromPayment ? getDBColStr(oid) : '')
    if (!number) return
    const ending = await lookUp(number)
    // Who comes by himself and has not paid waits for nothing.
    if (ending || road === backFromPayment) tell(ending, number)
    else forget()
  }

  return { PayforCommonPop, isLooking, recharge, payforCompleted, resume }
}
