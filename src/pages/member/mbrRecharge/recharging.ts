import { memberRecharge, type PayforResult } from '@/components/payment/payment'
import { usePop } from '@/components/pops/pop'
import { readdress } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { MemberRechargeItem } from '@/services/member/member'
import { type CardKey, complete, forget, remember, useRechargeEnd } from './untold'

/** By these /payResult and WeChat's authorisation say why they lead to the page. */
const backFromPayment = 10
const backFromAuthorisation = 4

/** Which card the page is about. WeChat's authorisation does not know it: it is that of the recharge that has waited for it. */
export function cardOf(query: Record<string, unknown>): CardKey {
  const payment = kept.payforPayNo.read()
  const { mid, cid } = !query.cid && payment?.tag === 2 ? payment.orderNo : query
  return { mid: getDBColInt(mid), cid: getDBColInt(cid) }
}

/** Stores value on the card of a member. Only the server knows whether it has arrived: `ended` is called as `useRechargeEnd` says. */
export function useMemberRecharge(card: CardKey, ended: (isKnown: boolean) => unknown) {
  const { Pop: PayforCommonPop, open } = usePop(() => import('@/components/payment/PayforCommonPop.vue'))
  const { follow, expect, newest, isLooking, isLate } = useRechargeEnd(() => card, ended)
  /** The recharge that the user is about to pay. */
  let own = ''

  async function recharge(offer: MemberRechargeItem) {
    const params = memberRecharge(offer, card.cid)
    own = params.orderId
    kept.mbrRechgOrderId.remove()
    // The payment can go on in another app, or on a page that takes the place of this one.
    kept.payforPayNo.write({ tag: 2, orderNo: { ...card, tag: backFromPayment, oid: own } })
    // Of two in a mini program nobody could say which one has arrived.
    forget(({ tradeNo }) => !tradeNo)
    remember({ ...card, oid: own, begun: Date.now() })
    void newest().then(last => complete(params.orderId, { last }))
    await open(params)
  }
  /** The payment is prepared, or left to a mini program. */
  function released() {
    complete(own, { tradeNo: kept.mbrRechgOrderId.read() ?? undefined })
    void follow()
  }
  function payforCompleted({ tag }: PayforResult) {
    if (tag === 1) return expect()
    kept.payforPayNo.remove()
    forget(({ oid }) => oid === own)
  }

  /** The user is back from a payment outside, or from WeChat, which now knows him: then he begins the recharge anew. */
  async function resume({ openid, sign, tag, oid }: Record<string, unknown>) {
    const road = getDBColInt(tag)
    // Who loads the page again has not come back a second time.
    if (road > 0) await readdress({ ...card })
    if (road === backFromAuthorisation) {
      forget(({ tradeNo }) => !tradeNo)
      if (openid && AppCommon.isOwnWXReturn(sign)) store.tooggleWXPublicOpenId(String(openid))
      kept.srcPayOrder.remove()
    }
    if (road !== backFromPayment) return void follow()
    const number = getDBColStr(oid)
    const payment = kept.payforPayNo.read()
    // Of his own one the user has been told, unless it is still remembered.
    const isOwn = payment?.tag === 2 && payment.orderNo.oid === number
    if (number && !isOwn) remember({ ...card, oid: number, tradeNo: number, begun: Date.now() })
    expect()
  }

  return { PayforCommonPop, isLooking, isLate, recharge, released, payforCompleted, resume }
}
