import { memberRecharge, type PayforResult } from '@/components/payment/payment'
import { usePop } from '@/components/pops/pop'
import { readdress } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { MemberRechargeItem } from '@/services/member/member'
import { type CardKey, complete, forget, remember, useRechargeEnd } from './untold'

/** With these numbers /payResult and WeChat's authorisation say why they lead back to the page. */
const backFromPayment = 10
const backFromAuthorisation = 4

/** The card that the page is about. WeChat's authorisation doesn't name it: then it is the card of the recharge that has waited. */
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
    // Of two recharges in a mini program nobody could say which one has arrived, so the older one is forgotten.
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

  /** The user is back from a payment outside, or from WeChat's authorisation: after that he begins the recharge anew. */
  async function resume({ openid, sign, tag, oid }: Record<string, unknown>) {
    const road = getDBColInt(tag)
    // The link says where the user came from. Without that a reload doesn't count as a second return.
    if (road > 0) await readdress({ ...card })
    if (road === backFromAuthorisation) {
      forget(({ tradeNo }) => !tradeNo)
      if (openid && AppCommon.isOwnWXReturn(sign)) store.tooggleWXPublicOpenId(String(openid))
      kept.srcPayOrder.remove()
    }
    if (road !== backFromPayment) return void follow()
    const number = getDBColStr(oid)
    const payment = kept.payforPayNo.read()
    // A recharge of this phone is remembered until its user was told. Any other one is followed from here on.
    const isOwn = payment?.tag === 2 && payment.orderNo.oid === number
    if (number && !isOwn) remember({ ...card, oid: number, tradeNo: number, begun: Date.now() })
    expect()
  }

  return { PayforCommonPop, isLooking, isLate, recharge, released, payforCompleted, resume }
}
