/*
 * Turns a member's request to top up his card into an amount due, and tells which offers a shop
 * has and whether a payment has come in. memberDue checks the request and hands back a grant, and
 * the ledgers stay untouched until its caller runs that. The number made there ties the steps
 * together: grant books under it as partner_trade_no, and both the check for repeats and
 * getPayResult look for it in state.stored.
 */
import type { PrePayRequest } from '@/services/order/payment'
import { LedgerType, PayKind, PayTag, ShopAccount } from '@/services/terms'
import { longId, matching } from '../lists'
import { rewardMember, ruleOf } from '../merchant/memberProgramme'
import { type Asked, type Operations, refuse } from '../operation'
import type { Due } from '../rows/payments'
import type { State } from '../state'
import { timeText } from '../time'
import { book, cents } from '../wallet/ledger'
import { bookRecharge } from '../wallet/shopLedger'
import { usableCard } from './members'

/** What a member pays onto his card at a shop. */
export function memberDue(
  { companyId = 0, memberRechargeRuleId, payAmount, payTag, attach }: PrePayRequest,
  asked: Asked,
  state: State,
): Due {
  const offer = state.members.offers.find(({ id, delFlag }) => id === memberRechargeRuleId && !delFlag) ?? refuse('充值项不存在')
  const card = usableCard(companyId, asked, state)
  // The offer counts in cents, so a payAmount of 100 has to meet a pay_amount of 10000. What is
  // booked later comes from the offer, not from the request.
  if (offer.companyId !== companyId || offer.pay_amount !== cents(payAmount)) refuse('充值金额有误')
  // The client numbers its recharges, the server makes of it a number of its own.
  const number = `M${/CZMBR-\d+-(\d+)/.exec(attach)?.[1] ?? refuse('充值单号有误')}`
  // An attach with CZMBR-7-123 in it becomes M123, and a second grant under M123 would credit the
  // card twice.
  if (state.stored.some(({ partner_trade_no }) => partner_trade_no === number)) refuse('该充值已完成')
  const grant = () => {
    // 10000 paid with 1000 given puts 110 on the card, of which 10 is noted as given.
    const money = (offer.pay_amount + offer.give_amount) / 100
    const gifts = { given: offer.give_amount / 100, givenOrder: offer.free_order_amount / 100 }
    const recharge = { type: LedgerType.recharged, money, ...gifts, remark: '会员储值', partner_trade_no: number }
    book('stored', { userId: asked.userId, companyId, ...recharge }, state)
    const accountType = payTag === PayTag.purse ? ShopAccount.platform : ShopAccount.yinsheng
    // The shop's side gets what was paid, in cents and without the gift.
    bookRecharge({ companyId, accountType, transactionNo: number, reason: '会员储值' }, offer.pay_amount, state)
    if (offer.free_order_amount) addFreeOrder(card, offer, state)
    rewardMember(card, 'recharged', offer.pay_amount, state)
  }
  return { number, name: '会员储值', companyId, grant }
}
function addFreeOrder(
  { memberId, companyId }: { memberId: number; companyId: number },
  { free_order_amount, pay_amount }: State['members']['offers'][number],
  { members: { freeOrders } }: State,
) {
  // The id follows from the length of the list, so rows have to stay in it; taking one out would
  // make an id come up twice.
  const id = longId(1e6 + freeOrders.length)
  const createDate = timeText(new Date())
  const memberRecordDto = { money: pay_amount }
  const unused = { status: 0, delFlag: 0, payNo: '' }
  freeOrders.push({ id, memberId, companyId, ...unused, freeOrderAmount: free_order_amount, memberRecordDto, createDate })
}

export const memberRechargeOperations: Operations = {
  // A shop sees all that it has laid down, its customers what is in force.
  'GET memberCompany/QueryRuleAmount': {
    answer(asked, { members }) {
      const { companyId } = asked.params
      const isOwn = asked.shopId === Number(companyId) && asked.params.type
      const inForce = ruleOf(companyId, members)?.type
      return matching(members.offers, asked, { companyId: 'companyId', type: 'type' })
        .filter(({ type, delFlag }) => !delFlag && (isOwn || type === inForce))
        .map(({ companyId: _id, delFlag: _flag, ...offer }) => offer)
    },
  },
  'POST app/pay/getPayResult': {
    role: 'personal',
    answer({ body, userId }, { stored }) {
      const { tradeNo, orderType } = body as { tradeNo: string; orderType: PayKind }
      // What a merchant has paid in stands in the records of his shop alone.
      if (orderType === PayKind.shop) refuse('订单不存在')
      // Another user's number gives 0, just as one not yet paid does.
      return { payStatus: Number(stored.some(entry => entry.userId === userId && entry.partner_trade_no === tradeNo)) }
    },
  },
}
