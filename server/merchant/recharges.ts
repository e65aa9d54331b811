/*
 * Lets a shop pay money into its platform account in two steps. `sprecord/set` notes the recharge
 * with status 0 under a number that the client has chosen. `shopRechargeDue` later finds it by
 * that number, compares the amount and returns a `grant` that completes it.
 */
import type { PrePayRequest } from '@/services/order/payment'
import { ShopAccount } from '@/services/terms'
import { longId, matching, paged, sorted } from '../lists'
import { type Asked, type Operations, refuse, shopAtCounter } from '../operation'
import type { Due } from '../rows/payments'
import type { State } from '../state'
import { timeText } from '../time'
import { cents } from '../wallet/ledger'
import { bookRecharge } from '../wallet/shopLedger'

/** What a merchant pays into the account that his shop has with the platform. */
export function shopRechargeDue({ payNo = '', payAmount }: PrePayRequest, _: Asked, state: State): Due {
  const recharge = state.shopRecharges.find(({ orderid }) => orderid === payNo) ?? refuse('充值单不存在')
  const { companyId, money } = recharge
  if (recharge.status === 1) refuse('该充值已完成')
  if (cents(payAmount) !== cents(money)) refuse('充值金额有误')
  // Asking for the due changes nothing. Status and ledger move only when `grant` is called, and
  // from then on the same number is refused as completed.
  const grant = () => {
    recharge.status = 1
    bookRecharge({ companyId, accountType: ShopAccount.platform, transactionNo: payNo, reason: '商家充值' }, cents(money), state)
  }
  return { number: payNo, name: '商家充值', companyId, grant }
}

export const shopRechargeOperations: Operations = {
  // A merchant who sends the same recharge again finds the first one.
  'POST sprecord/set': {
    role: 'personal',
    answer(asked, state) {
      const { orderId: orderid = '', amount, rechargeType } = asked.params
      const companyId = shopAtCounter(asked)
      // Searches the recharges of all shops, so a number belongs to one shop only. A repeat by
      // that shop adds nothing, even with another amount.
      const known = state.shopRecharges.find(recharge => recharge.orderid === orderid)
      if (known) return known.companyId === companyId ? null : refuse('充值单号有误')
      const money = cents(Number(amount)) / 100
      if (!/^CZQZV-/.test(orderid)) refuse('充值单号有误')
      // Put this way round, the test also refuses NaN, which `money <= 0` would let pass.
      if (!(money > 0)) refuse('请输入正确充值金额')
      if (rechargeType !== '0') refuse('店铺保证金暂未开放充值！')
      // Ids follow the length of the list: after two recharges comes 3. This holds only as long as
      // no entry is removed.
      const id = state.shopRecharges.length + 1
      state.shopRecharges.unshift({ id, companyId, orderid, type: 0, money, status: 0, createdate: timeText(new Date()) })
      return null
    },
  },
  'GET sprecord/list': {
    role: 'personal',
    answer(asked, { shopRecharges }) {
      const shopId = shopAtCounter(asked)
      // Unpaid recharges show up only when the request names an order.
      const own = shopRecharges.filter(({ companyId, status }) => companyId === shopId && (status === 1 || asked.params.orderId))
      const found = paged(sorted(matching(own, asked, { orderId: 'orderid' }), asked, 'createdate'), asked)
      return found.map(({ id, companyId: _, ...recharge }) => ({ id: longId(id), ...recharge }))
    },
  },
}
